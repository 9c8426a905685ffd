/*
 * Describes an entry of the directory and formats its number and office name for display. The
 * constructor of Prescriber copies its fields one by one, so a field added here reaches the
 * practice's record only if it is copied there too.
 */
import type { PracticeMode } from "../../../codes/people/professionals/PracticeMode.js";
import * as Strings from "../../../foundation/texts/Strings.js";
import { MedicalObject } from "../../core/MedicalObject.js";

/** A prescriber of the SESAM-Vitale directory, from which one of the practice can be made. */
export class SVPrescriber extends MedicalObject {
  FirstName?: string | null;
  LastName?: string | null;
  /**
   * Becomes Address1 of the prescriber.
   */
  Address?: string | null;
  OfficeName?: string | null;
  PhoneNumber?: string | null;
  CellNumber?: string | null;
  PracticeMode?: PracticeMode | null;
  RppsNumber?: string | null;
  InvoicingNumber?: string | null;

  formattedInvoicingNumber(): string {
    // A missing number is formatted as an empty text.
    return Strings.formattedInvoicingNumber(this.InvoicingNumber ?? "");
  }

  getOfficeName(): string | null | undefined {
    return Strings.getOfficeName(this.OfficeName, this.InvoicingNumber);
  }
}
