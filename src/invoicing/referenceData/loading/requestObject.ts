import { ItemResult } from "../../../foundation/requests/ItemResult.js";
import { failedResult } from "../../../foundation/requests/replies.js";
import { globals } from "../../../shared.js";
import type { ILoadableObjectByUrl } from "./ILoadableObjectByUrl.js";

/** Asks the server for the instance of a class. The result has `Data` if, and only if, it is a success. */
export function requestObject<T extends object>(
  dataClass: ILoadableObjectByUrl<T>,
  waitPopupMessage: string | null,
  callback: (result: ItemResult<T>) => void,
): void {
  const url = dataClass.getLoadingUrl();
  const params = dataClass.getLoadingUrlParams?.();
  globals.KelmTools.Ajax.getItemResult({ url, params, dataClass, waitPopupMessage }, (result: ItemResult) => {
    // A failure may bring data too, which nothing has rebuilt.
    if (!result.isSuccess()) result.Data = null;
    const isEmptySuccess = result.isSuccess() && !result.Data;
    callback(isEmptySuccess ? failedResult(ItemResult<T>, null) : (result as ItemResult<T>));
  });
}
