import { AmoRightsDocumentType } from "../../../codes/amo/AmoRightsDocumentType.js";
import * as Guid from "../../../foundation/identifiers/Guid.js";
import { isSameValue } from "../../../foundation/objects/comparer.js";
import type { AmoSupport } from "../../../records/amo/support/AmoSupport.js";
import type { SupportFields } from "../../../records/amo/support/copyFields.js";
import { isOfOtherFund } from "../../../records/amo/support/isOfOtherFund.js";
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

/** Without a card and without the rights service, the coverage is the user's to enter. */
export const isCoverageToEnter = (prescription: Prescription): boolean =>
  !prescription.isVitaleSecureType() && !hasADRiData(prescription);

/** A card gives the fund, so a support of another one is left over from before the patient changed funds. */
export const isOfFormerFund = (prescription: Prescription, support: Support): boolean =>
  prescription.isVitaleSecureType() && isOfOtherFund(support, prescription.Patient?.AmoSupport);

const exemptions = ["AldBeneficiary", "AldBeneficiaryBegin", "AldBeneficiaryEnd", "WarPensioner"] as const;
const withoutCard = ["AmoCoverageText", "LocalPlan", "AmoRightsDocumentType"] as const;
const additions = [
  "BeneficiaryAmoServiceCode",
  "BeneficiaryAmoServiceBegin",
  "BeneficiaryAmoServiceEnd",
  "ChildBirthRealDate",
] as const;

type EntryField = (typeof exemptions | typeof withoutCard | typeof additions)[number];

export type AmoEntry = SupportFields<EntryField | "Amo"> | null | undefined;

/** What isn't filled in comes as null, false, 0 or an empty text. */
const agreeOn = (names: readonly EntryField[], first: AmoEntry, second: AmoEntry): boolean =>
  names.every((name) => isSameValue(first?.[name] || null, second?.[name] || null));

/** Compares what the user can enter of a coverage: with a card, that is only an exemption. */
export function isSameCoverage(prescription: Prescription, first: AmoEntry, second: AmoEntry): boolean {
  if (!agreeOn(exemptions, first, second)) return false;
  const isSameFund = isSameValue(first?.Amo?.Id, second?.Amo?.Id);
  return prescription.isVitaleSecureType() || (isSameFund && agreeOn(withoutCard, first, second));
}

export const isSameEntry = (prescription: Prescription, first: AmoEntry, second: AmoEntry): boolean =>
  isSameCoverage(prescription, first, second) && agreeOn(additions, first, second);

/** Also by a copy, which a look at the AMO step leaves on a new prescription. */
export function repeatsPatientSupport(prescription: Prescription): boolean {
  const { AmoSupport: own, Patient: patient } = prescription;
  if (sharesPatientSupport(prescription)) return true;
  if (!own || !prescription.isNew() || !own.isNew() || own.SmgSupport || isFromADRi(own)) return false;
  return isSameEntry(prescription, own, patient?.AmoSupport);
}
