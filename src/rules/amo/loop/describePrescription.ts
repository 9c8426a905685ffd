/*
 * Builds the French HTML fragment that names a prescription by its mode, date, prescriber and
 * patient.
 */
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { toLongText } from "../../../codes/secureTypes/secureTypeTexts.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";

/** Tells the user which prescription to correct. Each fact that is known begins with a blank. */
export function describePrescription(invoice: Invoice): string {
  // An invoice without a mode counts as None, which is then left unsaid.
  const mode = invoice.SecureType ?? SecureType.None;
  // An empty or missing fact drops its words too: without a prescriber, "établie par" does not
  // appear.
  return [
    ["en mode", mode === SecureType.None ? "" : toLongText(mode)],
    ["du", Dates.getDefaultDateText(invoice.PrescriptionDate)],
    ["établie par", invoice.Prescriber?.getFullName()],
    ["du patient", invoice.Patient?.getFullName()],
  ]
    .map(([words, fact]) => (fact ? ` ${words} <strong>${escapeText(fact)}</strong>` : ""))
    .join("");
}
