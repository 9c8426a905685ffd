import * as Strings from "../../foundation/texts/Strings.js";
import { MedicalObject } from "../core/MedicalObject.js";
import { WithLocality } from "../places/WithLocality.js";

/** A professional or a prescriber. */
export class WithInvoicingNumber extends WithLocality(MedicalObject) {
  /** Eight characters and a key. The third is the category, in which 0 marks a health centre. */
  InvoicingNumber?: string | null;

  hasInvoicingNumber(): boolean {
    return !Strings.isNullOrWhiteSpace(this.InvoicingNumber);
  }

  formattedInvoicingNumber(): string {
    return Strings.formattedInvoicingNumber(this.InvoicingNumber ?? "");
  }
}
