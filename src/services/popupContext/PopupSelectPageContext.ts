import type { Constructor } from "../../foundation/building/CtorMapping.js";
import type { ClosePopup } from "../../foundation/classes/clickHandlers.js";
import { formatDate } from "../../foundation/dates/formatDate.js";
import { engine, globals } from "../../shared.js";
import { AbsPopupPageContext } from "./AbsPopupPageContext.js";

/** Lets the user choose an item of a list; `model` is then the chosen one. */
export class PopupSelectPageContext extends AbsPopupPageContext {
  override isDefaultCancelVisible = true;
  /** The title asks for a choice; otherwise it only names the list. */
  displaySelectionTitle = true;
  /** Loads the chosen item anew, because the list's rows hold only a part of it. */
  loadFullObject = false;
  /** Further arguments of the list's page. */
  jsListControllerArguments: readonly (Date | string | number | boolean)[] = [];
  /** Null when the page loads its list from the server. */
  items: readonly object[] | null = null;

  /** The controller's name is also the name of the items' class. */
  override init(controllerName: string, items: readonly object[] | null = null): void {
    super.init(controllerName);
    this.items = items;
    const values = this.jsListControllerArguments.map((value) =>
      value instanceof Date ? formatDate(value, "yyyyMMddTHH-mm") : encodeURIComponent(value),
    );
    const parameters = [`popup=true`, `isSelection=${this.displaySelectionTitle}`, ...values.map((v) => `_jsa=${v}`)];
    this.url = `${controllerName}?${parameters.join("&")}`;
  }

  /** What the selecting button does. */
  _onSelected(close: ClosePopup): void {
    if (!this.loadFullObject) {
      this.onSelected?.(close);
      return;
    }
    const { controllerName } = this;
    const dataClass = (engine as unknown as Record<string, Constructor>)[controllerName];
    const params = { id: (this.model as { Id?: string } | null)?.Id };
    globals.KelmTools.Ajax.getItemResult({ url: `${controllerName}/GetItem`, params, dataClass }, (result) => {
      if (!result.isSuccess()) return result.showError();
      this.model = result.Data as object;
      this.onSelected?.(close);
    });
  }
}
