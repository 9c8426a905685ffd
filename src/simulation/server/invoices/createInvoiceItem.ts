/*
 * Starts an invoice line from an act at an appointment, with a new Id and what it takes from the
 * appointment, its link and the prescription. Number, allowance code, quantity and coefficient are
 * left to the callers.
 */
import * as Guid from "../../../foundation/identifiers/Guid.js";
import { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";
import { BuildInvoiceException } from "./BuildInvoiceException.js";
import type { GivenAct } from "./PrescribedAct.js";

/** A line with the fields that all kinds of lines share. */
export function createInvoiceItem({ prescription, rdv, link, date }: GivenAct): InvoiceItem {
  // An appointment without a professional stops the build, as each line must name who carried it
  // out.
  if (!rdv.HpExecuteId) throw BuildInvoiceException.rdvNotAssigned(rdv);
  const line = new InvoiceItem();
  line.Id = Guid.newGuid();
  line.RdvDate = date;
  line.HpExecuteId = rdv.HpExecuteId;
  line.HpExecute = rdv.HpExecute;
  line.RdvTreatmentCareId = link.Id;
  line.RdvTreatmentCare = link;
  line.PreventionQualifier = prescription.PreventionFlag ? prescription.PreventionQualifier : null;
  line.ExemptionCode = prescription.SpecificExemption ? prescription.SpecificExemptionCode : "";
  line.isParallelPrescriptionHadAuthorized = prescription.IsParallelPrescriptionHadAuthorized;
  return line;
}
