/*
 * Checks a session's acts against the period of their codes and against an IFA billed beside a
 * package or an assessment, and looks up the TLS code. Each exported function takes the session as
 * `this`. Two of them return nothing and throw a message for the user, while the other two answer
 * with a value. Both IFA checks share the predicates `isIfa` and `forbidsIfa` but differ in reach:
 * one reads just the lines not yet invoiced, the other all lines.
 */
import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { isBsiName } from "../../../codes/acts/isBsiName.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { getDatePickerInformation } from "../../../foundation/dates/getDatePickerInformation.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { distinct } from "../../../foundation/lists/querying.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import type { Allowance } from "../../../records/acts/allowances/Allowance.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";
import * as CdcSvRuleExceptionBuilder from "../../../records/ruleFailures/CdcSvRuleExceptionBuilder.js";
import { CdcSvRuleAllowanceOutOfApplicationDateException } from "../../../records/ruleFailures/ruleFailureKinds.js";
import type { NgapCareSession } from "./NgapCareSession.js";
import type { NgapCareSessionItem } from "./NgapCareSessionItem.js";

/** Refuses the first act, stored or not, that lies outside the period of its code. */
export function controlUtilisationOfAllowance(this: NgapCareSession): void {
  // `find` stops at the first offender in session order, so a second one is reported only on a run
  // after the first is corrected.
  const act = this.careSessionItems.find(isOutsidePeriod);
  if (!act) return;
  const period = getDatePickerInformation(act.allowance.StartApplicationDate, act.allowance.EndApplicationDate);
  throw CdcSvRuleExceptionBuilder.build(
    CdcSvRuleAllowanceOutOfApplicationDateException,
    act.invoice,
    null,
    `Vous ne pouvez pas facturer la prestation (Table SV 1) « <strong>${escapeText(act.allowanceCode)}</strong> » en dehors de sa période d'application <strong>${period}</strong>.<br/> Vous devez modifier la prescription et recommencer le processus de facturation. `,
  );
}

/** Stricter than `isAllowanceApplicable`: both bounds are midnights, so the last day is outside. */
function isOutsidePeriod({ allowance, invoiceItem: { RdvDate } }: NgapCareSessionItem): boolean {
  // A null or empty bound leaves its side open. With an end of 31/12/2021 00:00, a visit on
  // 31/12/2021 at 08:00 gives `end <= RdvDate` and is refused.
  const { StartApplicationDate: start, EndApplicationDate: end } = allowance;
  return (!Dates.isNullOrEmpty(start) && start >= RdvDate) || (!Dates.isNullOrEmpty(end) && end <= RdvDate);
}

/** Whether the acts that are still to be invoiced couldn't be: the travel of a package (BSx) or an assessment (BSI) is an IFI. */
export function isIfaRefused(this: NgapCareSession): boolean {
  // A stored IFA beside a new package doesn't count here, since both sides of the conflict must be
  // among the new lines.
  const toInvoice = this.careSessionItems.filter((act) => !act.isAlreadyInvoiced());
  const lines = toInvoice.map(({ invoiceItem }) => invoiceItem);
  return lines.some(isIfa) && lines.some(forbidsIfa);
}

/**
 * Throws when the session holds both kinds of line, stored ones included, and otherwise returns
 * silently.
 */
export function validateBSXWithNoIFA(this: NgapCareSession): void {
  const lines = this.careSessionItems.map(({ invoiceItem }) => invoiceItem);
  const names = lines.filter(forbidsIfa).map((line) => line.ngapName ?? line.AllowanceCode);
  // The visits listed in the message are those of the IFA lines, not those of the acts that
  // exclude them.
  const times = lines.filter(isIfa).map(({ RdvDate }) => RdvDate);
  if (!names.length || !times.length) return;
  throw new InvalidOperationException(
    [
      `Un acte <strong>IFA</strong> est incompatible avec un acte <strong>${escapeText(distinct(names).join(" ou "))}</strong>`,
      "Vérifier le ou les rendez-vous suivants :",
      ...distinct(times).map((time) => `du ${Dates.getFullLittleDateTimeText(time)}`),
      ` du patient ${escapeText(this.patient.getFriendlyFullName())}`,
    ].join("\n"),
  ).asMarkup();
}

const isIfa = (line: InvoiceItem): boolean => AllowanceCode.isIfa(line.AllowanceCode);

/**
 * The code is renamed because `AllowanceCode` would otherwise hide the imported object whose tests
 * are called here. An assessment is recognised by its name, the other two by their code.
 */
const forbidsIfa = ({ AllowanceCode: code, ngapName }: InvoiceItem): boolean =>
  AllowanceCode.isBsxCode(code) || AllowanceCode.isIfiCode(code) || isBsiName(ngapName);

/** The TLS code, where it may be invoiced on the session's day. */
export function getTlsControlApplicable(this: NgapCareSession): Allowance | null {
  return this.findApplicableAllowance(AllowanceCode.TLS);
}
