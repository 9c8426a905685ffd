import { InvoiceStepMode } from "../../codes/prescriptions/InvoiceStepMode.js";
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { DialogResult } from "../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../foundation/messages/MessageBoxIcon.js";
import { globals } from "../../shared.js";
import { deletePrescriptions } from "../workflows/prescriptions/deleting.js";
import type { InvoiceStepJumperUiManager } from "./InvoiceStepJumperUiManager.js";

const cancelNotices: Partial<Record<InvoiceStepMode, string>> = {
  [InvoiceStepMode.CreatingPrescription]: "La saisie de la prescription a été annulée.",
  [InvoiceStepMode.InvoicingNewPrescription]: "La facturation a été annulée.",
  [InvoiceStepMode.InvoicingExistingPrescription]: "La facturation a été annulée.",
};

const failureNotice = "L'annulation de la saisie de la prescription a échoué.";

export function cancelRun(wizard: InvoiceStepJumperUiManager): void {
  const { invoiceStepMode: mode, serverPrescriptions } = wizard._invoiceStepContext;
  const end = () => wizard.endRun(false, null, cancelNotices[mode]);
  const saved = mode === InvoiceStepMode.InvoicingNewPrescription ? (serverPrescriptions ?? []) : [];
  const ids = saved.flatMap(({ Id }) => Id ?? []);
  if (ids.length) deleteSaved(wizard, ids, end);
  else end();
}

function deleteSaved(wizard: InvoiceStepJumperUiManager, ids: string[], onDeleted: () => void): void {
  const waitText = `Annulation ${ids.length > 1 ? "des prescriptions saisies" : "de la prescription saisie"}...`;
  wizard.suspendMoves();
  deletePrescriptions(ids, waitText, (result) => {
    if (result.isSuccess()) return onDeleted();
    showAndCallback(
      `L'erreur ci-dessous s'est produite lors de l'annulation de la prescription.\n\n${result.Error}\n\nDésirez-vous ré-essayer (conseillé) ?`,
      "Erreur lors de l'annulation de la prescription",
      MessageBoxButtons.YesNoCancel,
      MessageBoxIcon.Warning,
      chooseBy<DialogResult, void>("KelmEnums.DialogResult", {
        [DialogResult.Yes]: () => deleteSaved(wizard, ids, onDeleted),
        [DialogResult.No]: () => endWithoutDeletion(wizard),
        [DialogResult.Cancel]: () => {
          wizard.resumeMoves();
          globals.TheNotifier.warning(failureNotice);
        },
      }),
    );
  });
}

function endWithoutDeletion(wizard: InvoiceStepJumperUiManager): void {
  showAndCallback(
    "La prescription saisie n'ayant pas pu être annulée, elle apparait dans la liste des prescriptions.",
    "Prescription non annulée",
    MessageBoxButtons.Ok,
    MessageBoxIcon.Warning,
    () => wizard.endRun(false, null, failureNotice),
  );
}
