/*
 * Removes from the server the prescription that a run has stored, and asks the user after each
 * failure whether to try again. The functions build on one another and share
 * `context.serverPrescriptions`, where null means that nothing is stored. The callback gets false
 * only once the user has given up.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { InvalidOperationException } from "../../foundation/exceptions/InvalidOperationException.js";
import { clear } from "../../foundation/lists/editing.js";
import { DialogResult } from "../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxDefaultButton } from "../../foundation/messages/MessageBoxDefaultButton.js";
import { MessageBoxIcon } from "../../foundation/messages/MessageBoxIcon.js";
import type { InvoiceStepContext } from "../../invoicing/contexts/wizardRun/InvoiceStepContext.js";
import { globals } from "../../shared.js";

type Callback = (success: boolean) => void;

/** One try. A failure is shown before the callback; after a success the run's next save is a first one again. */
export function deleteOnServer(context: InvoiceStepContext, id: string | null, callback: Callback): void {
  const waitPopupMessage = "Suppression de la prescription enregistrée...";
  globals.KelmTools.Ajax.deleteItem({ url: "Prescription/DeleteItem", params: { id }, waitPopupMessage }, (result) => {
    if (!result.isSuccess()) return result.showError(() => callback(false));
    // Cleared before the callback, so that whatever it starts already finds nothing left to
    // delete.
    context.serverPrescriptions = null;
    callback(true);
  });
}

/** Deletes the prescription that the run has saved, with as many tries as the user wants. */
export function deleteSavedPrescriptions(context: InvoiceStepContext, callback: Callback): void {
  // Nothing stored counts as success, without a request.
  if (!context.serverPrescriptions) {
    callback(true);
    return;
  }
  const [saved, another] = context.serverPrescriptions;
  // An empty list is refused just like one of two: only null stands for nothing stored.
  if (!saved || another)
    throw new InvalidOperationException("context.serverPrescriptions doit contenir 1 seul élément");
  deleteOnServer(context, saved.Id, (success) => {
    if (success) return callback(true);
    showAndCallback(
      "La prescription saisie n'a pas pu être supprimée du serveur.\n\nDésirez-vous recommencer la suppression (recommandé) ?",
      "Recommencer la suppression ?",
      MessageBoxButtons.YesNo,
      MessageBoxIcon.Warning,
      chooseBy<DialogResult, void>("KelmEnums.DialogResult", {
        // The failed try has left the list as it was, so the next one sends the same identifier.
        [DialogResult.Yes]: () => deleteSavedPrescriptions(context, callback),
        [DialogResult.No]: () => callback(false),
      }),
      MessageBoxDefaultButton.Button2,
    );
  });
}

export function deleteTreatments(context: InvoiceStepContext, callback: Callback): void {
  deleteSavedPrescriptions(context, (success) => {
    // After a failure the entered treatments stay, as does the stored prescription that they
    // belong to.
    if (success) clear(context.currentTreatment.Treatments);
    callback(success);
  });
}
