/*
 * Turns a received work accident into the invoice's risk, with a new accident that holds the date,
 * the number and the insurer's code. The number is the two fields joined, and a wrong one stops
 * the import.
 */
import { RiskType } from "../../../codes/amo/RiskType.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { checkWorkAccidentNumber } from "../../../foundation/identifiers/Checker.js";
import { engine } from "../../../shared.js";
import type { Invoice } from "../../invoices/invoice/Invoice.js";
import { FSVGroup } from "../core/FSVGroup.js";
import { fsvDateToDate } from "../formats/fsvFields.js";

/** The risk of an invoice is a work accident. */
export class Group1513 extends FSVGroup {
  // The accident's date, its number and the key.
  P01: string | null = null;
  P02: string | null = null;
  P03: string | null = null;

  completeInvoice(invoice: Invoice): void {
    const accident = new engine.TreatmentWorkAccident();
    const number = `${this.P02 ?? ""}${this.P03 ?? ""}`;
    invoice.RiskType = RiskType.WorkAccident;
    invoice.TreatmentWorkAccident = accident;
    accident.AccidentDate = fsvDateToDate(this.P01 ?? "");
    accident.AccidentNumber = number;
    // An accident may come without a number: two empty fields join into an empty text, which skips
    // the check. "1234" and "5" give 12345, which is checked whole.
    if (number && !checkWorkAccidentNumber(number)) {
      throw new InvalidOperationException(`Le N° d'AT ${number} provenant de l'acte isolé TLA est incorrect`);
    }
    // Copied only when the invoice already has its mandatory insurer, so that one must be read
    // before this group.
    const amoCode = invoice.AmoSupport?.Amo?.getAmoCode();
    if (amoCode) accident.AmoCode = amoCode;
  }
}
