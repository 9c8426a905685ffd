/*
 * Computes a text that is equal for lines which may go on one invoice. It gathers the fields that
 * an invoice states once, with the risk and the rights worked out separately. Values that don't
 * matter for the risk or the way of securing are replaced by null, so that leftovers of an earlier
 * entry don't split an invoice.
 */
import { AmoRightsDocumentType } from "../../../codes/amo/AmoRightsDocumentType.js";
import { RiskType } from "../../../codes/amo/RiskType.js";
import { ePrescriptionType } from "../../../codes/prescriptions/ePrescriptionType.js";
import { SecureTypeHelper } from "../../../codes/secureTypes/SecureTypeHelper.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import type { BuiltLine } from "./VisitLinesBuilder.js";

/**
 * An exemption code counts only for the disease risk and with its flag set; a code left over under
 * another risk is ignored.
 */
export const specificExemptionOf = (prescription: Prescription): string | null =>
  prescription.RiskType === RiskType.Disease && prescription.SpecificExemption
    ? prescription.SpecificExemptionCode
    : null;

/** Lines share an invoice where all that it says only once is the same, whichever prescriptions they come from. */
export function invoiceKey({ act: { prescription }, main }: BuiltLine, holderId: string | null | undefined): string {
  // Care that is given during a remote consultation is ordinary care.
  const isOrdinaryCare = prescription.isRemoteInspection() && !main.isTllOrTld();
  // JSON keeps the borders between fields, which plain joining would lose, and writes undefined as
  // null, so both give the same key; false stays different from null. The last two entries ask the
  // main line, which keeps secondary lines on the invoice of their main one.
  return JSON.stringify([
    prescription.PatientId,
    holderId,
    prescription.SecureType,
    Dates.getDefaultDateText(prescription.PrescriptionDate),
    prescription.PrescriberId,
    prescription.IsolatedCare,
    prescription.SncfPrescriber,
    riskKey(prescription),
    rightsKey(prescription),
    isOrdinaryCare ? ePrescriptionType.Standard : prescription.Type,
    main.isVac(),
    main.isInj(),
  ]);
}

function riskKey(prescription: Prescription): unknown[] {
  const { RiskType: risk, MaternityDate, PrivacyAccidentDate, AmoSupport } = prescription;
  // Each date is compared only under its own risk: a maternity date that remains on a disease
  // prescription changes nothing.
  return [
    risk,
    risk === RiskType.Maternity ? Dates.getDefaultDateText(MaternityDate) : null,
    risk === RiskType.Disease && PrivacyAccidentDate ? Dates.getDefaultDateText(PrivacyAccidentDate) : null,
    specificExemptionOf(prescription),
    // The ceiling of free care is granted for one prescription.
    risk === RiskType.FreeCare && AmoSupport?.SmgSupport ? [AmoSupport.SmgAmount, prescription.Id] : null,
    prescription.TreatmentWorkAccidentId,
    prescription.PreventionFlag ? prescription.PreventionQualifier : null,
  ];
}

/** What was entered doesn't count where the card tells it. */
function rightsKey(prescription: Prescription): unknown[] {
  const { SecureType, AmoSupport } = prescription;
  const isWithCard = SecureTypeHelper.isFseWithVitale(SecureType);
  const usesCardCoverage = SecureTypeHelper.isDegradedInvoicing(SecureType) && prescription.UseVitaleCoverage === true;
  // The document type is left out only with a card, the coverage text also where a degraded
  // invoice uses the card's coverage.
  return [
    prescription.AmoSupportId,
    prescription.AmcSupportId,
    prescription.AmcRightsForcing,
    isWithCard ? null : (AmoSupport?.AmoRightsDocumentType ?? AmoRightsDocumentType.None),
    usesCardCoverage,
    isWithCard || usesCardCoverage ? null : AmoSupport?.AmoCoverageText,
    prescription.AmoPayingThird,
    prescription.AmcPayingThird,
    prescription.IgnoreADRiDatas,
  ];
}
