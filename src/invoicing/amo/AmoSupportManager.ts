/*
 * Loads AMO supports and funds from the server and hands them to callbacks as `AmoSupport` and
 * `Amo` objects. Plain reads leave the rebuilding to the request's `dataClass`, while the
 * get-or-create calls rebuild the list from the result's `Item`. The form for a single code is
 * built on the one for several.
 */
import { guarded } from "../../foundation/exceptions/guarded.js";
import { single } from "../../foundation/lists/elements.js";
import { rebuildDatas } from "../../foundation/requests/rebuildDatas.js";
import { SaveResult } from "../../foundation/requests/SaveResult.js";
import { Amo } from "../../records/amo/Amo.js";
import { AmoSupport } from "../../records/amo/support/AmoSupport.js";
import { globals } from "../../shared.js";

/** Fetches AMO supports and funds. Each operation shows its failure before it calls back. */

type AmoCallback = (success: boolean, amo: Amo | null) => void;

/**
 * The callback has no success flag, so a failed load reaches it as a plain null.
 */
export function getAmoSupport(id: string, callback: (support: AmoSupport | null) => void): void {
  const request = { url: "AmoSupport/GetItem", params: { id }, dataClass: AmoSupport };
  globals.KelmTools.Ajax.getItemResult(request, (result) => {
    if (result.isSuccess()) callback(result.Data);
    else result.showError(() => callback(null));
  });
}

/** A code that the server doesn't know is a success without a fund. */
export function getAmoByAmoCode(amoCode: string, callback: AmoCallback): void {
  const request = { url: "Amo/GetByAmoCode", params: { _amoCode: amoCode }, dataClass: Amo };
  globals.KelmTools.Ajax.getItemResult(request, (result) => {
    if (result.isSuccess()) callback(true, result.Data);
    else result.showError(() => callback(false, null));
  });
}

/** The server's records of some funds, which it creates where it has none. */
export function getOrCreateAmoByAmoCodes(
  amoCodes: readonly string[],
  callback: (success: boolean, amoes: Amo[] | null) => void,
): void {
  const request = {
    url: "Amo/GetOrCreateItems",
    params: { _amoCodes: amoCodes },
    resultClass: SaveResult,
    waitPopupMessage: `Chargement ${amoCodes.length > 1 ? "des " : "de l'"}AMO...`,
  };
  globals.KelmTools.Ajax.getResultBase(request, (result) => {
    if (!result.isSuccess()) return result.showError(() => callback(false, null));
    // The rebuilding runs under `guarded`, so an exception in it still answers with `false` and
    // null. A reply that yields no list counts as an empty one.
    guarded(callback, [false, null], (done) => done(true, rebuildDatas(result.Item, [Amo]) ?? []));
  });
}

export function getOrCreateAmoByAmoCode(amoCode: string, callback: AmoCallback): void {
  // A null list is a failure that was already shown, so it is passed on without a second box.
  // `single` refuses a list of none or of two funds, and `guarded` turns that into `false` and
  // null.
  getOrCreateAmoByAmoCodes([amoCode], (_, amoes) =>
    guarded(callback, [false, null], (done) => (amoes ? done(true, single(amoes)) : done(false, null))),
  );
}
