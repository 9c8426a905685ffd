/*
 * Turns a request for a page of a list into one call to the controller's `GetItems` and hands the
 * outcome to the caller's callback; on failure the error is shown first, and null follows through
 * the function given to `showError`.
 */
import type { Constructor } from "../../foundation/model/CtorMapping.js";
import { globals } from "../../shared.js";
import type { ListDataLoader } from "./ListDataLoader.js";

/** Asks the server's controller for the items. */
export class ListRemoteDataLoader implements ListDataLoader {
  constructor(
    readonly controllerName: string,
    readonly itemClass?: Constructor,
  ) {}

  load(start: number, count: number, callback: (items: readonly object[] | null) => void): void {
    const dataClass = this.itemClass && ([this.itemClass] as const);
    const request = { url: `${this.controllerName}/GetItems`, params: { skip: start, take: count }, dataClass };
    globals.KelmTools.Ajax.getItemResult(request, (result) => {
      if (result.isSuccess()) callback(result.Data as object[]);
      else result.showError(() => callback(null));
    });
  }
}
