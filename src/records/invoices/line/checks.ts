/*
 * Stops an invoice line by throwing an InvalidOperationException whose French message names the
 * act and its date. Each exported check takes the line as its this and simply returns when the
 * value passes. The numeric checks share two tests, one that accepts zero and one that doesn't,
 * and their failures end in one message builder. Only a missing ratio has its own text, which can
 * also name the prescription. The checks share no state and need no order among themselves.
 */
import { QualifierCode } from "../../../codes/acts/QualifierCode.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import type { Invoice } from "../invoice/Invoice.js";
import type { InvoiceItem } from "./InvoiceItem.js";

// These stop a value that no FSE may carry. They change nothing.

export function assertCountingValue(this: InvoiceItem): void {
  assertAboveZero(this, "Counting");
}

export function assertQuantityValue(this: InvoiceItem): void {
  assertAboveZero(this, "InvoiceQuantity");
}

export function assertAllowancePrice(this: InvoiceItem): void {
  assertAboveZero(this, "AllowancePrice");
}

export function assertCoefficientValue(this: InvoiceItem): void {
  assertNotNegative(this, "InvoiceCoefficient");
}

export function assertAmoRate(this: InvoiceItem): void {
  assertNotNegative(this, "AmoRate");
}

export function assertReimbursableBasis(this: InvoiceItem): void {
  assertNotNegative(this, "ReimbursableBasis");
}

export function assertTotalAmo(this: InvoiceItem): void {
  assertNotNegative(this, "TotalAmo");
}

export function assertTotalAmc(this: InvoiceItem): void {
  assertNotNegative(this, "TotalAmc");
}

export function assertTotalPatient(this: InvoiceItem): void {
  assertNotNegative(this, "TotalPatient");
}

export function assertAllowanceCode(this: InvoiceItem): void {
  if (!this.AllowanceCode) throw forbiddenValue(this, "AllowanceCode");
}

/** Under basic AME the mandatory insurer pays nothing. */
export function assertQualifierCode(this: InvoiceItem, isAmeB: boolean): void {
  const allowed: readonly string[] = [QualifierCode.NonRemboursableAMO, QualifierCode.ActeGratuit];
  if (!isAmeB || allowed.includes(this.QualifierCode)) return;
  // Ends in "et non" because refusal appends the value it found, so the sentence closes on the
  // wrong qualifier.
  const demand = `doit être ${allowed.join(" ou ")} et non`;
  throw refusal(this, "Dans le cas d'une AME de base, la", "QualifierCode", demand);
}

export function assertInvoiceRatio(this: InvoiceItem, invoice: Invoice | null, nullRatioAllowed: boolean): void {
  // The loose comparison counts undefined as null, so a ratio that was never set is refused too.
  if (this.Ratio != null || nullRatioAllowed) return;
  const origin = invoice ? describeOrigin(invoice) : "";
  throw new InvalidOperationException(
    `Ratio ne peut pas être null pour l'acte ${asEntered(this)} du ${timeOf(this)}${origin}.`,
  );
}

type NumberName =
  | "Counting"
  | "InvoiceQuantity"
  | "InvoiceCoefficient"
  | "AllowancePrice"
  | "AmoRate"
  | "ReimbursableBasis"
  | "TotalAmo"
  | "TotalAmc"
  | "TotalPatient";

function assertNotNegative(line: InvoiceItem, name: NumberName): void {
  // Number.isFinite converts nothing, so null, undefined, infinities and a string such as "3" are
  // refused as well. The sign test alone would let NaN through, because NaN < 0 is false.
  if (!Number.isFinite(line[name]) || line[name] < 0) throw forbiddenValue(line, name);
}

function assertAboveZero(line: InvoiceItem, name: NumberName): void {
  assertNotNegative(line, name);
  // Only zero is left to refuse here: -1 and NaN have already thrown above, while 0.01 passes.
  if (line[name] === 0) throw forbiddenValue(line, name);
}

const forbiddenValue = (line: InvoiceItem, name: keyof InvoiceItem) => refusal(line, "La", name, "ne peut pas être");

function refusal(
  line: InvoiceItem,
  opening: string,
  name: keyof InvoiceItem,
  demand: string,
): InvalidOperationException {
  // An empty string is shown as a pair of quotes, or the sentence would end on nothing. Null and
  // undefined both read "null", and 0 stays "0".
  const value = line[name] === "" ? '""' : String(line[name] ?? null);
  return new InvalidOperationException(
    `${opening} valeur de InvoiceItem.${name} ${demand} ${value}.\n\n` +
      `Ce problème apparait sur l'acte ${line.ngapName ?? ""} (${asEntered(line)}) du ${timeOf(line)}\n\n` +
      "Contactez l'assistance.",
  );
}

const asEntered = (line: InvoiceItem) => `${line.OriginalQuantity} ${line.AllowanceCode} ${line.OriginalCoefficient}`;

const timeOf = (line: InvoiceItem) => Dates.getFullLittleDateTimeText(line.RdvDate);

function describeOrigin({ PrescriptionDate, Prescriber, Patient }: Invoice): string {
  const prescriber = Prescriber ? ` établie par ${Prescriber.getFullName()}` : "";
  const patient = Patient ? ` du Patient ${Patient.getFullName()}` : "";
  return ` de la prescription du ${Dates.getDefaultShortDateText(PrescriptionDate) || "//"}${prescriber}${patient}`;
}
