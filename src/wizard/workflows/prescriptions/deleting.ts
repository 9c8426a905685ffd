import { DeleteResult } from "../../../foundation/requests/DeleteResult.js";
import { ResultStatus } from "../../../foundation/requests/ResultStatus.js";
import { globals } from "../../../shared.js";

/** Deletes one after another, and calls back with the first refusal, or else with a success. */
export function deletePrescriptions(
  [id, ...others]: readonly string[],
  waitPopupMessage: string,
  callback: (result: DeleteResult) => void,
): void {
  if (id === undefined) {
    callback(new DeleteResult());
    return;
  }
  globals.KelmTools.Ajax.deleteItem({ url: "Prescription/DeleteItem", params: { id }, waitPopupMessage }, (result) => {
    // A second attempt meets those that the first one did delete.
    const isGone = result.isSuccess() || result._getStatus() === ResultStatus.ConcurrencyAccessDeleted;
    if (isGone) deletePrescriptions(others, waitPopupMessage, callback);
    else callback(result);
  });
}
