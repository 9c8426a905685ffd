import type { PracticeMode } from "../../../codes/people/professionals/PracticeMode.js";
import type { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { emptyDate } from "../../../foundation/dates/arithmetic.js";
import { splitInvoicingNumber } from "../../../foundation/identifiers/splitInvoicingNumber.js";
import { splitRppsNumber } from "../../../foundation/identifiers/splitRppsNumber.js";
import { toInteger } from "../../../foundation/texts/conversions.js";
import { engine } from "../../../shared.js";
import type { Invoice } from "../../invoices/invoice/Invoice.js";
import type { Prescriber } from "../../people/prescribers/Prescriber.js";
import { FSVGroup } from "../core/FSVGroup.js";
import { fsvDateToDate, toFsvDate } from "../formats/fsvFields.js";
import { readField, writeField } from "../sts/numberedFields.js";

/**
 * The prescriber of an invoice; the practice mode decides which group it is. All end with five fields: the date and
 * the (reserved) identification of the prescription, the RPPS number, its key, and the number of the structure.
 */
export abstract class Group121x extends FSVGroup {
  // The invoicing number and its key.
  P01: string | null = null;
  P02: string | null = null;
  P03: string | null = null;
  P04: string | null = null;
  P05: string | null = null;
  P06: string | null = null;
  P07: string | null = null;

  /** Under which an invoice holds the group. */
  abstract groupName(): "G1211" | "G1213" | "G1214";
  protected abstract getPracticeMode(): PracticeMode;
  protected abstract getSpecialityCode(): SpecialityCode;
  /** Where the five last fields begin. */
  protected abstract getPrescriptionDateField(): number;

  loadFromDB(invoice: Invoice, prescriber: Prescriber): void {
    const [rpps, rppsKey] = splitRppsNumber(prescriber.RppsNumber ?? "", "last");
    [this.P01, this.P02] = splitInvoicingNumber(prescriber.InvoicingNumber ?? "");
    const date = toFsvDate(invoice.PrescriptionDate);
    const lastFields = [date, "", rpps, rppsKey, prescriber.StructureNumber ?? ""];
    for (const [i, value] of lastFields.entries()) writeField(this, this.getPrescriptionDateField() + i, value);
  }

  completeInvoice(invoice: Invoice): void {
    const field = (offset: number) => readField(this, this.getPrescriptionDateField() + offset);
    const [date, rpps, rppsKey, structure] = [field(0), field(2), field(3), field(4)];
    invoice.Prescriber ??= new engine.Prescriber();
    const prescriber = invoice.Prescriber;
    prescriber.PracticeMode = this.getPracticeMode();
    prescriber.InvoicingNumber = this.getInvoicingNumber();
    prescriber.SpecialityCode = this.getSpecialityCode();
    // A reader fills with zeros the numbers that weren't keyed in.
    prescriber.RppsNumber = toInteger(rpps) === 0 ? "" : rpps + rppsKey;
    prescriber.StructureNumber = toInteger(structure) === 0 ? "" : structure;
    invoice.PrescriptionDate = fsvDateToDate(date, true) ?? emptyDate();
  }

  protected getInvoicingNumber(): string {
    return `${this.P01 ?? ""}${this.P02 ?? ""}`;
  }
}
