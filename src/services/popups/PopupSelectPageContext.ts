import { formatDate } from "../../foundation/dates/formatDate.js";
import { type ClosePopup, untilClosed } from "../../foundation/messages/clickHandlers.js";
import type { Constructor } from "../../foundation/model/CtorMapping.js";
import { engine, globals } from "../../shared.js";
import { AbsPopupPageContext } from "./AbsPopupPageContext.js";
import { watchCancellation } from "./inputsValidation.js";
import type { ListDataLoader } from "./ListDataLoader.js";
import { ListLocalDataLoader } from "./ListLocalDataLoader.js";
import { ListRemoteDataLoader } from "./ListRemoteDataLoader.js";

/** Lets the user choose an item of a list; `model` is then the chosen one. */
export class PopupSelectPageContext extends AbsPopupPageContext {
  override isDefaultCancelVisible = true;
  /** The title asks for a choice; otherwise it only names the list. */
  displaySelectionTitle = true;
  /** Loads the chosen item anew, because the list's rows hold only a part of it. */
  loadFullObject = false;
  /** Further arguments of the list's page. */
  jsListControllerArguments: readonly (Date | string | number | boolean)[] = [];
  private loader: ListDataLoader | null = null;

  /**
   * Without a list, its items come from the server. The controller's name is also the name of their class.
   * `allItems` also holds those that a filter has left out.
   */
  override init(
    controllerName: string,
    list: readonly object[] | ListDataLoader | null = null,
    allItems: readonly object[] | null = null,
  ): void {
    super.init(controllerName);
    this.loader = list && "length" in list ? new ListLocalDataLoader(list, allItems) : list;
    const values = this.jsListControllerArguments.map((value) =>
      value instanceof Date ? formatDate(value, "yyyyMMddTHH-mm") : encodeURIComponent(value),
    );
    const parameters = [`popup=true`, `isSelection=${this.displaySelectionTitle}`, ...values.map((v) => `_jsa=${v}`)];
    this.url = `${controllerName}?${parameters.join("&")}`;
  }

  getDataLoader(): ListDataLoader {
    return this.loader ?? new ListRemoteDataLoader(this.controllerName, this.itemClass);
  }

  override _onSelected(close: ClosePopup): void {
    // Of a double click, both may get as far as this, also while the list closes.
    const select = () => untilClosed((closeOnce) => super._onSelected(closeOnce), this.showing)(close);
    if (!this.loadFullObject) {
      select();
      return;
    }
    const { model: chosen } = this;
    const isCanceled = watchCancellation(this);
    const params = { id: (chosen as { Id?: string } | null)?.Id };
    const request = { url: `${this.controllerName}/GetItem`, params, dataClass: this.itemClass };
    globals.KelmTools.Ajax.getItemResult(request, (result) => {
      // A second click has asked for the item again, or the user has chosen another or none.
      if (this.model !== chosen || isCanceled()) return;
      if (!result.isSuccess()) return result.showError();
      this.model = result.Data as object;
      select();
    });
  }

  private get itemClass(): Constructor | undefined {
    return Reflect.get(engine, this.controllerName);
  }
}
