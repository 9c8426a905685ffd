/*
 * Builds the question that is put to the user before a wizard run is abandoned. The mode of the
 * run selects the texts, and for the two creation modes they also depend on whether the treatment
 * is new. Of the two buttons, only the confirming one leads to the caller's callback.
 */
import { InvoiceStepMode } from "../../../codes/prescriptions/InvoiceStepMode.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { ButtonInfo } from "../../../foundation/messages/ButtonInfo.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { iconHtml } from "../../../foundation/messages/iconHtml.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import type { InvoiceStepContext } from "../../../invoicing/contexts/wizardRun/InvoiceStepContext.js";

/**
 * Shared with the steps, which find the button by this value when they rename it, so the button
 * and its answer below must both keep using it.
 */
export const confirmingResult = DialogResult.Yes;

type Texts = [abandon: string, consequence: string, goBack?: string];

const allIsLost = "Toutes les données saisies seront perdues.";

const ofPrescription = ({ currentTreatment }: InvoiceStepContext): Texts =>
  currentTreatment.isNew()
    ? ["Abandonner la prescription", allIsLost]
    : ["Abandonner la modification de la prescription", "Les données modifiées seront perdues."];

/**
 * ConsultingPrescription has no entry, because askCancelConfirmation cancels at once in that mode
 * without building a box.
 */
const textsOf = chooseBy<InvoiceStepMode, Texts, [InvoiceStepContext]>("KelmEnums.InvoiceStepMode", {
  [InvoiceStepMode.CreatingPrescription]: ofPrescription,
  [InvoiceStepMode.CreatingPrescriptionWithValidation]: ofPrescription,
  [InvoiceStepMode.EditingAmcSupport]: ["Abandonner la saisie", "Les données saisies seront perdues."],
  [InvoiceStepMode.InvoicingNewPrescription]: ["Abandonner la facture", allIsLost],
  [InvoiceStepMode.InvoicingExistingPrescription]: [
    "Abandonner la facturation",
    "Vous pourrez recommencer la facturation ultérieurement.",
    "Revenir à la facturation",
  ],
});

export function buildCancelConfirmation(context: InvoiceStepContext, onConfirmCancel: () => void): MessageBoxInfo {
  // Only InvoicingExistingPrescription brings its own third text. A new prescription in
  // CreatingPrescription gives "Abandonner la prescription ?" with "Revenir à la saisie" on the
  // second button.
  const [abandon, consequence, goBack = "Revenir à la saisie"] = textsOf(context.invoiceStepMode, context);
  return new MessageBoxInfo(
    `${consequence}\n\nQue désirez-vous faire ?`,
    `${abandon} ?`,
    [
      { buttonText: abandon, dialogResult: confirmingResult, htmlImage: iconHtml("close") },
      { buttonText: goBack, dialogResult: DialogResult.No, htmlImage: ButtonInfo.getUndoIconHtml() },
    ],
    MessageBoxIcon.Question,
    chooseBy<DialogResult, void>("KelmEnums.DialogResult", {
      [confirmingResult]: onConfirmCancel,
      [DialogResult.No]: () => {},
    }),
  );
}
