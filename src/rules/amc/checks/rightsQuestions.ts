/*
 * Builds the message boxes for closed rights of the complementary and for third paying that single
 * management forbids; it neither shows them nor changes the invoice. The same `DialogResult` means
 * different things from one question to the next: No ignores the complementary in
 * `forcingQuestion` but takes the invoice's date in `uncoveredActQuestion`. An answer must
 * therefore be read against the question that was asked. The two questions about rights share
 * their opening, advice and warning, and their texts contain HTML tags.
 */
import * as Dates from "../../../foundation/dates/Dates.js";
import type { IDialogResultTextButton } from "../../../foundation/messages/ButtonInfo.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { MessageBoxDefaultButton } from "../../../foundation/messages/MessageBoxDefaultButton.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import type { RightsPeriod } from "../../../records/amc/rights/RightsPeriod.js";
import type { AmcSupportBase } from "../../../records/amc/support/AmcSupportBase.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { giveUpButton, goOnButton } from "../../amo/loop/answerButtons.js";

const { Yes, No, Ok, Cancel } = DialogResult;
const { getDefaultDateText: dateText } = Dates;

const closedRights = "Les droits de la complémentaire ne sont <strong>pas ouverts</strong>";
const checkAdvice = "Veuillez vérifier, auprès du patient, si ses droits ont été étendus";
const forcingWarning =
  "Si vous forcez les droits sans vérifier et que le patient a changé de complémentaire, vous ne serez <strong>pas payé</strong> par la complémentaire actuellement enregistrée.";

/**
 * Starts with a space and is empty without a period, so it can be appended directly to a date or a
 * closing tag.
 */
const openedText = (period: RightsPeriod | null) => (period ? ` (ouvert ${period.toText()})` : "");

/** Yes leaves AMC third paying, No stops. */
export const singleManagementQuestion = (invoice: Invoice): MessageBoxInfo =>
  new MessageBoxInfo(
    invoice.getForbiddenAmcThirdPayingInSigleManagementMessageHtml(),
    invoice.getForbiddenAmcThirdPayingInSigleManagementTitle(),
    [goOnButton("Ne pas pratiquer le TP AMC", Yes), giveUpButton("Arrêter", No)],
    MessageBoxIcon.Information,
    null,
    MessageBoxDefaultButton.Button2,
  );

/** Yes forces the rights, No ignores the complementary, Cancel stops. */
export function forcingQuestion(invoice: Invoice, support: AmcSupportBase): MessageBoxInfo {
  const date = invoice.getAmcRightsReferenceDate();
  const name = nameReferenceDate(invoice, date);
  // The rights are closed at this date, so the nearest period is only there to inform the user;
  // with none, the sentence ends after the date.
  const period = openedText(support.getNearestRightsPeriod(date));
  return new MessageBoxInfo(
    `${closedRights} à la <strong>date de ${name} du ${dateText(date)}</strong>${period}.\n\n${checkAdvice}.\n${forcingWarning}`,
    "Pas de droits ouverts pour la complémentaire",
    [
      goOnButton(`Forcer les droits à la date de ${name} au vu d'une attestation`, Yes),
      goOnButton("Ignorer la complémentaire", No),
      giveUpButton("Arrêter", Cancel),
    ],
    MessageBoxIcon.Question,
  );
}

/** Follows "date de". */
function nameReferenceDate(invoice: Invoice, date: Date): string {
  const isAt = (other: Date | null | undefined) => Dates.compare(date, other) === 0;
  // Several dates may fall together, so the order of these tests chooses the name. If the period's
  // beginning, the prescription and the invoice share one date, an invoice with `IsolatedItems`
  // gives "l'acte" and another gives "prescription".
  if (invoice.IsolatedItems && isAt(invoice.PeriodBegin)) return "l'acte";
  if (isAt(invoice.PrescriptionDate)) return "prescription";
  // A date that matches none of them is also named as that of the act.
  return isAt(invoice.InvoiceDate) ? "facture" : "l'acte";
}

/** The first act of a series at which the rights are closed. */
export interface UncoveredAct {
  readonly day: Date;
  /** That of the line before it, if there is one. */
  readonly previousDate: Date | undefined;
}

/** Yes takes the prescription's date, No the invoice's, each only offered if the rights are open then. Ok forces. */
export function uncoveredActQuestion(invoice: Invoice, support: AmcSupportBase, act: UncoveredAct): MessageBoxInfo {
  // Null stands both for a missing date and for one at which the rights are closed, so a single
  // test further down settles whether the date can be offered.
  const openPeriodAt = (date: Date | null | undefined) =>
    date && support.isRightsOpened(date) ? support.getNearestRightsPeriod(date) : null;
  // The act's period is looked up without that test, because the rights are known to be closed on
  // its day: it is merely the nearest one.
  const periods = {
    act: support.getNearestRightsPeriod(act.day),
    prescription: openPeriodAt(invoice.PrescriptionDate),
    invoice: openPeriodAt(invoice.InvoiceDate),
  };
  // Splitting needs an earlier line at which the first invoice can end, so the advice is left out
  // when the uncovered act has none before it.
  const split = act.previousDate
    ? ` <strong>ou bien fractionnez la facture jusqu'au ${dateText(act.previousDate)}</strong>`
    : "";
  const message = [
    `${closedRights} à la date de l'<strong>acte du ${dateText(act.day)}</strong>${openedText(periods.act)}.`,
    `${checkAdvice}${split}.\n${forcingWarning}\n${describeOtherDates(invoice, periods)}.`,
    "Que désirez-vous faire ?",
  ].join("\n\n");
  const buttons: IDialogResultTextButton[] = [];
  // Between two and four buttons result: forcing and stopping are added in any case, these two
  // depend on the dates. With rights open at the invoice's date but not at the prescription's, the
  // user sees No, Ok and Cancel.
  if (periods.prescription) buttons.push(goOnButton("Choisir la date de prescription comme date de référence", Yes));
  if (periods.invoice) buttons.push(goOnButton("Choisir la date de facture comme date de référence", No));
  buttons.push(goOnButton("Forcer les droits au vu d'une attestation", Ok), giveUpButton("Arrêter", Cancel));
  return new MessageBoxInfo(message, "Droits de la complémentaire fermés", buttons, MessageBoxIcon.Question);
}

/** A period is only repeated where it isn't the one already named for the act. */
function describeOtherDates(
  { PrescriptionDate, InvoiceDate }: Invoice,
  { act, prescription, invoice }: Record<"act" | "prescription" | "invoice", RightsPeriod | null>,
): string {
  // Just one date is described, the prescription's first, even when the buttons offer both.
  if (prescription) {
    const period = prescription.isSamePeriod(act) ? "" : `${openedText(prescription)}.`;
    return `Pour information, les droits sont ouverts à la date de prescription du ${dateText(PrescriptionDate)}${period}`;
  }
  if (invoice) {
    const period = invoice.isSamePeriod(act) ? "" : ` (droits ouverts ${invoice.toText()})`;
    return `Pour information, les droits sont ouverts à la date de facture du ${dateText(InvoiceDate)}${period}`;
  }
  // Reached when neither date can be offered, which includes an invoice that has no prescription
  // date.
  return "Pour information, les droits ne sont ouverts ni à la date de prescription, ni à la date de facture";
}
