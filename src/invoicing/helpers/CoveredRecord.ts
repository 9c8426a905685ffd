import type { AmoRightsReferenceDateInfo } from "../../codes/amo/AmoRightsReferenceDateType.js";
import type { Invoice } from "../../records/invoices/invoice/Invoice.js";
import type { Prescription } from "../../records/prescriptions/prescription/Prescription.js";

/** What rests on a patient's rights. */
export type CoveredRecord = Prescription | Invoice;

interface AmoRights {
  getAmoRightsReferenceDateInfo(): AmoRightsReferenceDateInfo;
  isAmoSupportFromADRiUsable(): boolean;
}

/** Both kinds have these operations, but each with its own `this`, so the compiler calls none of them on the union. */
export const rightsOf = (record: CoveredRecord): AmoRights => record;
