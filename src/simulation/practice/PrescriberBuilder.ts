/*
 * Makes prescribers in independent practice for the scenarios. `buildLiberalPrescriber` returns a
 * new record at each call, whereas the default one is created once and then shared through a
 * static field, whichever builder instance is asked.
 */
import { eHadPsiadInvoicingMode } from "../../codes/invoices/eHadPsiadInvoicingMode.js";
import { PracticeMode } from "../../codes/people/professionals/PracticeMode.js";
import { eMedicalType } from "../../codes/runtime/eMedicalType.js";
import { Prescriber } from "../../records/people/prescribers/Prescriber.js";
import { fixedId } from "../referenceData/storedRows.js";

export class PrescriberBuilder {
  static readonly defaultLiberalPrescriberId = fixedId(eMedicalType.Prescriber, 1);
  static readonly defaultLiberalPrescriberInvoicingNumber = "341100030";
  private static builtDefaultPrescriber?: Prescriber;

  /**
   * Only the id and the invoicing number vary. Two prescribers built here have the same name, so
   * they must be told apart by these two values.
   */
  buildLiberalPrescriber(id: string, invoicingNumber: string): Prescriber {
    const prescriber = new Prescriber();
    prescriber.Id = id;
    prescriber.LastName = "FONTAINE";
    prescriber.FirstName = "Henri";
    prescriber.InvoicingNumber = invoicingNumber;
    prescriber.PracticeMode = PracticeMode.Liberal;
    prescriber.IsHadSsiad = true;
    prescriber.HadInvoicingMode = eHadPsiadInvoicingMode.AllFull;
    return prescriber;
  }

  getDefaultLiberalPrescriber(): Prescriber {
    // A scenario that needs to alter the prescriber should build its own, since changes to this
    // one stay visible to later callers.
    PrescriberBuilder.builtDefaultPrescriber ??= this.buildLiberalPrescriber(
      PrescriberBuilder.defaultLiberalPrescriberId,
      PrescriberBuilder.defaultLiberalPrescriberInvoicingNumber,
    );
    return PrescriberBuilder.builtDefaultPrescriber;
  }
}
