import { eSuccess } from "../../../codes/runtime/eSuccess.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { firstCharUp } from "../../../foundation/texts/casing.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import { globals } from "../../../shared.js";
import { goOnButton } from "../../amo/loop/answerButtons.js";
import type { ADRiCase } from "./ADRiValidatingCaseChecker.js";
import { adriQuestion, detailsIcon, ofTheService, prescriptionInfos, theService } from "./questionParts.js";

// These cases only ask. What follows an answer may have to wait, and is their caller's to do.

const { Yes, No } = DialogResult;
const nothing = () => {};
const goOnWithoutService = () => goOnButton(`Poursuivre sans ${theService()}`, Yes);

/** The service is off in the settings, but the prescription was entered with its rights. "No" calls it all the same. */
export const callingExceptionally: ADRiCase<Invoice> = {
  concerns: (invoice) => invoice.isAmoSupportFromADRiUsable(),
  question: (invoice) =>
    adriQuestion(
      `${firstCharUp(globals.KelmConfig.adriServiceName)} désactivé`,
      `La ${prescriptionInfos(invoice)} a été <strong>saisie</strong> sur la base des droits obtenues <strong>par ${theService()}</strong>.
Mais, ce <strong>service</strong> est <strong>actuellement désactivé</strong> dans les Réglages/Facturation.`,
      [goOnWithoutService(), goOnButton(`Poursuivre en appelant ${theService()}`, No)],
    ),
  answers: { [Yes]: nothing, [No]: nothing },
};

export interface FailedCall {
  record: Prescription | Invoice;
  status: eSuccess;
}

const describeFailure = chooseBy<eSuccess, { title: string; reason: string }>("kelm.enums.eSuccess", {
  [eSuccess.Canceled]: () => ({ title: `Appel ${ofTheService()} annulé`, reason: "Suite à une annulation" }),
  [eSuccess.Error]: () => ({ title: `Erreur ${ofTheService()}`, reason: "Suite à une erreur" }),
});

/** A call has failed or was cancelled. */
export const ignoringFailedCall: ADRiCase<FailedCall> = {
  concerns: () => true,
  question({ record, status }) {
    const { title, reason } = describeFailure(status);
    const message = `${reason}, les <strong>droits ${ofTheService()}</strong> n'ont <strong>pas</strong> pu être <strong>obtenus</strong>${forWhom(record)}.`;
    return adriQuestion(title, message, [goOnWithoutService()]);
  },
  answers: { [Yes]: nothing },
};

/** The service may be called for a prescription that has no patient yet. */
function forWhom(record: Prescription | Invoice): string {
  const name = escapeText(record.Patient?.getFullName());
  if (record instanceof Invoice) return ` pour les actes ${detailsIcon(record)} du <strong>patient ${name}</strong>`;
  return record.Patient ? ` pour le patient ${name}` : "";
}
