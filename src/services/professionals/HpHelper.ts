import { globals } from "../../shared.js";
import { hpPageComponents } from "./HpPageComponents.js";

/** Makes a combo of the civilities. It is no required field, so a failed request isn't shown. */
export function createHpKindTypeDDl(selector: string): void {
  globals.KelmTools.Ajax.getItemResult({ url: "Hp/GetKindTypes" }, (result) => {
    if (!result.isSuccess()) return;
    hpPageComponents().createComboBox(selector, {
      items: Array.isArray(result.Data) ? result.Data : [],
      textField: "Label",
      valueField: "Id",
      noDataText: "Aucune civilité à afficher.",
    });
  });
}
