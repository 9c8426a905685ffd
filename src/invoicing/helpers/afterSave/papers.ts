/*
 * Offers the papers that go with stored invoices: care sheets, receipts and claims to
 * complementary insurers. Each offer takes the rest of the run as `then` and calls it at once when
 * there is nothing to offer or no printing service. Receipts and claims share one yes-or-no box,
 * while care sheets have their own dialog in the printing service.
 */
import { eMedicalType } from "../../../codes/runtime/eMedicalType.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { ButtonInfo, type IDialogResultTextButton } from "../../../foundation/messages/ButtonInfo.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { spell } from "../../../foundation/texts/spell.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { globals } from "../../../shared.js";
import { attemptAndGoOn } from "./attempt.js";
import type { Ids } from "./pageServices.js";
import { describeCareSheets } from "./patientTexts.js";

/** Who invoices for others in the partner service prints no care sheets. */
export function offerCareSheets(invoices: readonly Invoice[], modeHAD: boolean, then: () => void): void {
  const printing = globals.kelm?.printing;
  if (!printing || globals.KelmConfig.isSketInvoicer()) {
    then();
    return;
  }
  const ids = invoices.map(({ Id }) => Id);
  // A single degraded invoice sets the flag for the whole list.
  const isAnyDegraded = invoices.some((invoice) => invoice.SecureType === SecureType.SV_Degraded);
  const message = describeCareSheets(invoices);
  // `then` is given twice because the run goes on in the same way whether the sheets were printed
  // or the dialog was closed.
  printing.PrintHelper.showAskPrintFspOptions(ids, false, then, then, isAnyDegraded, modeHAD, message);
}

/** The receipts of what patients pay. */
export function askQuittance(ids: Ids, messageInfo: string, then: () => void): void {
  const printing = globals.kelm?.printing;
  if (!printing) {
    then();
    return;
  }
  const buttons = [
    { buttonText: "Oui, imprimer", dialogResult: DialogResult.Yes },
    { buttonText: "Non", dialogResult: DialogResult.No },
  ];
  // The result isn't used: the buttons are completed in place, so this must come before they are
  // shown.
  ButtonInfo.initDefaultHtmlImages(buttons);
  const print = () =>
    printing.PrintManager.quittance(new printing.QuittancePrintOptions(ids, eMedicalType.Invoice), true);
  // The space belongs to `messageInfo`, so an empty one doesn't leave two spaces before the
  // question mark.
  offer(
    `Désirez-vous imprimer les quittances ${messageInfo && `${messageInfo} `}?`,
    "Quittances",
    buttons,
    print,
    then,
  );
}

/** The claims on paper to complementary insurers. */
export function askDrp(invoices: readonly Invoice[], then: () => void): void {
  const printing = globals.kelm?.printing;
  // Without the service `ids` is undefined, and the test below covers both that and an empty list.
  const ids = printing?.PrintManager.getDrpNeededIds(invoices);
  if (!printing || !ids?.length) {
    then();
    return;
  }
  // Agreement follows the number of claims, not of invoices: five invoices with one claim give a
  // singular.
  const inflect = (text: string) => spell(text, `f${ids.length}`);
  const claims = inflect("Demande#s0 de remboursement#s0");
  const question = `Désirez-vous <strong>imprimer</strong> ${inflect("#le0")} ${claims.toLowerCase()} AMC ?`;
  const print = () => printing.PrintManager.drp(new printing.DrpPrintOptions(ids, false));
  offer(question, `${claims} AMC`, MessageBoxButtons.YesNo, print, then);
}

/**
 * The prints given here have no callback, so `then` runs as soon as the print call returns, or
 * after its error is logged.
 */
function offer(
  question: string,
  title: string,
  buttons: MessageBoxButtons | IDialogResultTextButton[],
  print: () => void,
  then: () => void,
): void {
  // Anything but Yes counts as a refusal and goes straight on.
  showAndCallback(question, title, buttons, MessageBoxIcon.Question, (answer) =>
    answer === DialogResult.Yes ? attemptAndGoOn(print, then) : then(),
  );
}
