/*
 * Asks the server for Hp and HpExecute records and saves an Hp, through globals.KelmTools.Ajax,
 * with answers handed to callbacks. The lists go through getList, which turns a failure into a
 * message box for the caller. The other requests treat a failure in their own way: the save and
 * getById pass on the raw result, while getByInvoicingNumber shows it first and then reports it.
 * No state is kept here, but a save updates the record that it was given.
 */
import type { MessageBoxInfo } from "../../foundation/messages/MessageBoxInfo.js";
import type { Constructor } from "../../foundation/model/CtorMapping.js";
import type { ServerRequest } from "../../foundation/requests/AjaxBase.js";
import type { ResultBase } from "../../foundation/requests/ResultBase.js";
import { Hp } from "../../records/people/professionals/Hp.js";
import { HpExecute } from "../../records/people/professionals/HpExecute.js";
import type { HpSmartcardContext } from "../../records/people/professionals/HpSmartcardContext.js";
import { globals } from "../../shared.js";
import { failureBox } from "../pageControllers/failureBox.js";

/** Receives the list, or the box that describes the failure, which is the caller's to show. */
export type ListCallback<T> = (error: MessageBoxInfo | null, items: T[] | null) => void;

/** The record takes back its saved identity, or its next save would conflict with this one. */
export function saveHpInDB(hp: Hp, onSuccess: () => void, onError: (result: ResultBase) => void): void {
  globals.KelmTools.Ajax.saveItem({ url: "Hp/SaveItem", params: { _toSave: hp }, dataClass: Hp }, (result) => {
    // An answer without TimeStampDatas can't refresh the record, so it is refused before the test
    // below decides which callback runs.
    if (result.isSuccess() && !result.Item?.TimeStampDatas) result.refuse();
    if (!result.isSuccess() || !result.Item) return onError(result);
    // The Id falls back on the one that the record has already. The stamp needs no such fallback,
    // since its absence was dealt with above.
    hp.Id = result.Item.Id ?? hp.Id;
    hp.TimeStampDatas = result.Item.TimeStampDatas;
    onSuccess();
  });
}

export function getById(
  id: string,
  callback: (success: boolean, hp: Hp | null, failure: ResultBase | null) => void,
): void {
  globals.KelmTools.Ajax.getItemResult({ url: "Hp/GetHpDetail", params: { id }, dataClass: Hp }, (result) => {
    if (result.isSuccess()) callback(true, result.Data, null);
    else callback(false, null, result);
  });
}

/** Shows a failure itself. */
export function getByInvoicingNumber(
  source: string | HpSmartcardContext,
  callback: (success: boolean, hp: Hp | null) => void,
): void {
  const params = { _invoicingNumber: typeof source === "string" ? source : source.getInvoicingNumber() };
  globals.KelmTools.Ajax.getItemResult({ url: "Hp/GetHpByInvoicingNumber", params, dataClass: Hp }, (result) => {
    // The callback runs from showError, so the caller must not expect it before the error has been
    // shown.
    if (result.isSuccess()) callback(true, result.Data);
    else result.showError(() => callback(false, null));
  });
}

export function getAllHp(
  withInactive: boolean | null,
  withSmartcard: boolean | null,
  callback: ListCallback<Hp>,
): void {
  // Null counts as false here: getAllHp(null, true, callback) leaves out the inactive ones and
  // asks for the smartcard.
  const params = { _withInactif: withInactive ?? false, _withSmartcard: withSmartcard ?? false };
  getList({ url: "Hp/GetAllHp", params }, Hp, callback);
}

export function getAllHpExecute(withInactive: boolean | null, callback: ListCallback<HpExecute>): void {
  getList({ url: "Hp/GetAllHpExecute", params: { _withInactif: withInactive ?? false } }, HpExecute, callback);
}

/** `wait` is the text of the wait popup, or true for the usual one. */
export function getHps(
  ids: readonly string[],
  withSmartcard: boolean,
  ...rest: [callback: ListCallback<Hp>] | [wait: boolean | string, callback: ListCallback<Hp>]
): void {
  // With three arguments, rest holds the callback alone and wait is false. With four, it holds
  // both in that order.
  const [wait, callback] = rest.length === 1 ? [false, rest[0]] : rest;
  const profession = globals.KelmConfig.getProfessionName(false, true, true);
  // False and an empty text both end as null, and any other text is passed on as it is.
  const waitPopupMessage = wait === true ? `Récupération des informations des ${profession}...` : wait || null;
  const params = { _hpIds: ids, _withSmartcard: withSmartcard };
  getList({ url: "Hp/GetHps", params, waitPopupMessage }, Hp, callback);
}

/**
 * The class is wrapped in an array because the answer is a list, where the requests for one record
 * pass it bare.
 */
function getList<T extends object>(request: ServerRequest, Class: Constructor<T>, callback: ListCallback<T>): void {
  globals.KelmTools.Ajax.getItemResult({ ...request, dataClass: [Class] }, (result) => {
    if (result.isSuccess()) callback(null, result.Data);
    else callback(failureBox(result), null);
  });
}
