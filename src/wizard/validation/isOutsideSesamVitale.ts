import { SecureType } from "../../codes/secureTypes/SecureType.js";
import type { Invoice } from "../../records/invoices/invoice/Invoice.js";
import type { Prescription } from "../../records/prescriptions/prescription/Prescription.js";

/** HAD/SSIAD, or acts outside the nomenclature: no insurer is invoiced, so most questions of the wizard fall away. */
export const isOutsideSesamVitale = ({ SecureType: type }: Prescription | Invoice): boolean =>
  type === SecureType.HadSsiad || type === SecureType.HorsNomenclature;
