/*
 * Ends a run that the user cancels, after deleting the prescriptions that the run itself has
 * stored. The deletion reports one of three outcomes, which decides whether the run ends and with
 * which notice. A failed deletion can be retried, given up or postponed. If the server never
 * confirmed a save, a warning takes the place of the closing notice.
 */
import { InvoiceStepMode } from "../../codes/prescriptions/InvoiceStepMode.js";
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { DialogResult } from "../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../foundation/messages/MessageBoxIcon.js";
import { globals } from "../../shared.js";
import { deletePrescriptions } from "../workflows/prescriptions/deleting.js";
import type { InvoiceStepJumperUiManager } from "./InvoiceStepJumperUiManager.js";

/**
 * A mode that isn't listed ends without a notice.
 */
const cancelNotices: Partial<Record<InvoiceStepMode, string>> = {
  [InvoiceStepMode.CreatingPrescription]: "La saisie de la prescription a été annulée.",
  [InvoiceStepMode.InvoicingNewPrescription]: "La facturation a été annulée.",
  [InvoiceStepMode.InvoicingExistingPrescription]: "La facturation a été annulée.",
};

const failureNotice = "L'annulation de la saisie de la prescription a échoué.";

/** "kept": the run ends, and its prescription stays stored. "postponed": the run goes on. */
type Deletion = "deleted" | "kept" | "postponed";

/**
 * Without stored prescriptions to delete, the run ends directly.
 */
export function cancelRun(wizard: InvoiceStepJumperUiManager): void {
  const { invoiceStepMode: mode, serverPrescriptions, isSaveUnconfirmed } = wizard._invoiceStepContext;
  const end = (notice?: string) => {
    if (isSaveUnconfirmed) wizard.whileStoring(() => wizard.endRun(false), [], tellUnconfirmed);
    else wizard.endRun(false, null, notice);
  };
  // Only a run that invoices a new prescription deletes anything. When an existing one is
  // invoiced, it must outlive the cancel.
  const saved = mode === InvoiceStepMode.InvoicingNewPrescription ? (serverPrescriptions ?? []) : [];
  const ids = saved.flatMap(({ Id }) => Id ?? []);
  // Two outcomes end the run, "deleted" with the notice of its mode and "kept" with the failure
  // notice. "postponed" just warns, so the user stays on the step and can cancel again later.
  const conclude = (outcome: Deletion) => {
    if (outcome === "postponed") globals.TheNotifier.warning(failureNotice);
    else end(outcome === "deleted" ? cancelNotices[mode] : failureNotice);
  };
  if (ids.length) wizard.whileStoring<[Deletion]>(conclude, ["postponed"], (done) => deleteSaved(ids, done));
  else end(cancelNotices[mode]);
}

/**
 * Calls `done` once the user's choices have led to an outcome, not after each attempt.
 */
function deleteSaved(ids: string[], done: (outcome: Deletion) => void): void {
  const waitText = `Annulation ${ids.length > 1 ? "des prescriptions saisies" : "de la prescription saisie"}...`;
  deletePrescriptions(ids, waitText, (result) => {
    if (result.isSuccess()) return done("deleted");
    showAndCallback(
      `L'erreur ci-dessous s'est produite lors de l'annulation de la prescription.\n\n${result.Error}\n\nDésirez-vous ré-essayer (conseillé) ?`,
      "Erreur lors de l'annulation de la prescription",
      MessageBoxButtons.YesNoCancel,
      MessageBoxIcon.Warning,
      chooseBy<DialogResult, void>("KelmEnums.DialogResult", {
        // A retry sends the same ids again and hands on the same `done`, so it can be repeated as
        // often as the user wishes.
        [DialogResult.Yes]: () => deleteSaved(ids, done),
        // The user first reads that the prescription stays in the list, and the run ends after
        // that.
        [DialogResult.No]: () => tellNotDeleted(() => done("kept")),
        [DialogResult.Cancel]: () => done("postponed"),
      }),
    );
  });
}

function tellNotDeleted(then: () => void): void {
  showAndCallback(
    "La prescription saisie n'ayant pas pu être annulée, elle apparait dans la liste des prescriptions.",
    "Prescription non annulée",
    MessageBoxButtons.Ok,
    MessageBoxIcon.Warning,
    then,
  );
}

/** She may enter it again, and its care would be billed twice. */
function tellUnconfirmed(then: () => void): void {
  // The pressed button isn't passed on, because `then` takes no arguments.
  showAndCallback(
    "Le serveur n'a pas confirmé l'enregistrement de la prescription.\n\nElle est peut-être enregistrée : vérifiez la liste des prescriptions avant de la saisir à nouveau, sinon ses soins seraient facturés deux fois.",
    "Enregistrement non vérifié",
    MessageBoxButtons.Ok,
    MessageBoxIcon.Warning,
    () => then(),
  );
}
