import { query } from "../../platform/elements.js";
import { globals } from "../../shared.js";
import { DropDownList } from "../widgets/inputs/DropDownList.js";

/** Makes a combo of the civilities. It is no required field, so a failed request isn't shown. */
export function createHpKindTypeDDl(selector: string): void {
  globals.KelmTools.Ajax.getItemResult({ url: "Hp/GetKindTypes" }, (result) => {
    const element = query(selector);
    if (!result.isSuccess() || !element) return;
    const kinds: { Id: unknown; Label: string }[] = Array.isArray(result.Data) ? result.Data : [];
    const noChoice = { value: null, text: kinds.length ? "" : "Aucune civilité à afficher." };
    DropDownList.of(element).setItems([noChoice, ...kinds.map(({ Id, Label }) => ({ value: Id, text: Label }))]);
  });
}
