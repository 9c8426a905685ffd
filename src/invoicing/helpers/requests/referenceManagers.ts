/*
 * Loads two sets of reference data for invoicing, each rebuilt as an instance of its manager
 * class. Both functions only describe their request, and a shared loader sorts the replies.
 * Nothing is kept between calls, so each call sends a new request.
 */
import type { Constructor } from "../../../foundation/model/CtorMapping.js";
import type { DataRequest } from "../../../foundation/requests/AjaxBase.js";
import { ItemResult } from "../../../foundation/requests/ItemResult.js";
import type { Rebuilt } from "../../../foundation/requests/rebuildDatas.js";
import { failedResult } from "../../../foundation/requests/replies.js";
import { globals } from "../../../shared.js";
import { AmcNormedTablesManager } from "../../amc/normedTables/AmcNormedTablesManager.js";
import { AmoCodificationManager } from "../../referenceData/AmoCodificationManager.js";

type OnError = (result: ItemResult) => void;

export function getAmcNormedTablesManager(
  onSuccess: (manager: AmcNormedTablesManager) => void,
  onError: OnError,
): void {
  const request = {
    url: "Invoice/GetAmcNormedTablesManager",
    dataClass: AmcNormedTablesManager,
    waitPopupMessage: "Chargement des conventions AMC...",
  };
  load(request, onSuccess, onError);
}

export function getAmoCodificationManager(
  onSuccess: (manager: AmoCodificationManager) => void,
  onError: OnError,
): void {
  load({ url: "Invoice/GetAmoCodificationManager", dataClass: AmoCodificationManager }, onSuccess, onError);
}

/**
 * A success without data is turned into a failure, so `onSuccess` can rely on having a manager.
 * Each reply leads to exactly one of the two callbacks. The type parameter ties the class in the
 * request to what `onSuccess` receives.
 */
function load<C extends Constructor>(request: DataRequest<C>, onSuccess: (data: Rebuilt<C>) => void, onError: OnError) {
  globals.KelmTools.Ajax.getItemResult(request, (result) => {
    if (!result.isSuccess()) onError(result);
    else if (result.Data) onSuccess(result.Data);
    else onError(failedResult(ItemResult, null));
  });
}
