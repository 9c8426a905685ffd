import { datePart } from "../../../foundation/dates/arithmetic.js";
import { getHourText } from "../../../foundation/dates/DateHelper.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { first } from "../../../foundation/lists/elements.js";
import { groupBy } from "../../../foundation/lists/groupBy.js";
import { orderBy } from "../../../foundation/lists/ordering.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";
import type { NgapRules } from "../NgapRules.js";
import type { NgapCareSession } from "../sessions/NgapCareSession.js";
import { bsxLinesByPatient, bsxLinesOf } from "./bsxLines.js";
import { patientDay } from "./patientDay.js";
import { stopInvoicing } from "./stopInvoicing.js";

// The nursing packages BSA, BSB and BSC pay for a patient's whole day.

/** It must come before the removal, which leaves no second package to find. */
export function checkDailyDifferentBsxActs(this: NgapRules): void {
  for (const { patientName, lines } of bsxLinesByPatient(this.getInvoices())) {
    const days = groupBy(lines, ({ RdvDate }) => datePart(RdvDate));
    for (const { items } of orderBy(days, ({ key }) => key)) refuseDifferentCodes(items, patientName);
  }
}

/** Two packages that are both invoiced already can no longer be corrected here. */
function refuseDifferentCodes(lines: readonly InvoiceItem[], patientName: string): void {
  const reference = lines.find((line) => line.isAlreadyInvoiced()) ?? first(lines);
  const other = lines.find((line) => !line.isAlreadyInvoiced() && line.AllowanceCode !== reference.AllowanceCode);
  if (other) stopInvoicing(null, { message: describeDifferentCodes(reference, other, patientName) });
}

function describeDifferentCodes(reference: InvoiceItem, other: InvoiceItem, patientName: string): string {
  const isInvoiced = reference.isAlreadyInvoiced();
  const otherHour = getHourText(other.RdvDate);
  return [
    `<br/>Un acte <strong>${reference.AllowanceCode}</strong> est ${isInvoiced ? "facturé" : "planifié"} à <strong>${getHourText(reference.RdvDate)}</strong> et un acte <strong>${other.AllowanceCode}</strong> est planifié à <strong>${otherHour}</strong> le <strong>${Dates.getDefaultDateText(other.RdvDate)}</strong> pour le patient <strong>${patientName}</strong>.`,
    `Il est <strong>interdit</strong> de réaliser un acte <strong>${reference.AllowanceCode}</strong> et un acte <strong>${other.AllowanceCode}</strong> pour le <strong>même patient</strong> dans la <strong>même journée</strong>.`,
    isInvoiced
      ? `Supprimez l'acte ${other.AllowanceCode} planifié à ${otherHour} pour continuer la facturation.`
      : "Supprimez un des actes pour continuer la facturation.",
  ].join("<br/><br/>");
}

/** Leaves each patient one package a day: the invoiced one, or else the first that is to be invoiced. */
export function removeBsxNgapIfDailyInvoiced(this: NgapRules): void {
  const dayOf = (invoice: Invoice, line: InvoiceItem) => patientDay(invoice.Patient, line.RdvDate);
  const stored = this.getInvoices().filter((invoice) => invoice.isAlreadyInvoiced());
  const paidDays = new Set(stored.flatMap((invoice) => bsxLinesOf(invoice).map((line) => dayOf(invoice, line))));
  // A new line may have no `Id` to find it by.
  const sessions = new Map(
    this.getCareSessions().flatMap((session) =>
      session.careSessionItems.map((act) => [act.invoiceItem, session] as const),
    ),
  );
  for (const invoice of this.getInvoices().filter((invoice) => !invoice.isAlreadyInvoiced())) {
    for (const line of bsxLinesOf(invoice)) {
      const day = dayOf(invoice, line);
      if (paidDays.has(day) || line.isBsxToNotInvoice()) removeLine(line, sessions.get(line));
      else paidDays.add(day);
    }
  }
}

/** Through its session, so that its secondary lines go too. */
function removeLine(line: InvoiceItem, session: NgapCareSession | undefined): void {
  if (!session) throw new InvalidOperationException("L'acte n'appartient à aucune séance de soins.");
  session.removeCareSessionItems(session.careSessionItems.filter((act) => act.invoiceItem === line));
}

/** The travel of a BSx or a BSI is an IFI, never an IFA. */
export function checkNgapIncreasesBSX(this: NgapRules): void {
  for (const session of this.getCareSessions()) session.validateBSXWithNoIFA();
}
