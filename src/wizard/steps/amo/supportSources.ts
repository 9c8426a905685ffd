import { AmoRightsDocumentType } from "../../../codes/amo/AmoRightsDocumentType.js";
import * as Guid from "../../../foundation/identifiers/Guid.js";
import type { AmoSupport } from "../../../records/amo/support/AmoSupport.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";

type Support = AmoSupport | null | undefined;

export const isFromADRi = (
  support: Support,
): support is AmoSupport & { AmoRightsDocumentType: AmoRightsDocumentType.VitaleADRi } =>
  support?.AmoRightsDocumentType === AmoRightsDocumentType.VitaleADRi;

/** Whether the prescription's support is the record of the patient's file, which all their prescriptions start from. */
export function sharesPatientSupport({ AmoSupport: own, AmoSupportId, Patient: patient }: Prescription): boolean {
  const onFile = patient?.AmoSupport;
  if (!onFile) return false;
  return own === onFile || (!Guid.isNullOrEmpty(onFile.Id) && [own?.Id, AmoSupportId].includes(onFile.Id));
}

/** Whether the rights service has answered, now or when the prescription was entered. */
export const hasADRiData = ({ AmoSupport: own, Patient: patient }: Prescription): boolean =>
  Boolean(patient?.isADRiQueryResult()) || isFromADRi(own);
