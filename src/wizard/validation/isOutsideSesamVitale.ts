import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";

/** HAD/SSIAD, or acts outside the nomenclature: no insurer is invoiced, so most questions of the wizard fall away. */
export const isOutsideSesamVitale = ({ SecureType: type }: Prescription): boolean =>
  type === SecureType.HadSsiad || type === SecureType.HorsNomenclature;
