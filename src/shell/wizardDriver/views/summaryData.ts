/*
 * Turns the current prescription of an invoicing context into one plain object for the summary
 * view, with its labels already worded in French. describePrescription reads the prescription
 * once, then hands it or the context to helpers that build the coverage, risk, accident, agreement
 * and treatment parts. The helpers only return values and assign nothing to the prescription. What
 * absent data becomes depends on the field: a fallback text, an empty string, null or undefined.
 */
import { RiskType, RiskTypeHelper } from "../../../codes/amo/RiskType.js";
import { SecureTypeHelper } from "../../../codes/secureTypes/SecureTypeHelper.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import type { InvoiceStepContext } from "../../../invoicing/contexts/wizardRun/InvoiceStepContext.js";
import * as AmoHelper from "../../../records/amo/AmoHelper.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import type { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";
import { getPrescriberDescription, getTreatmentCareDescription } from "./descriptions.js";

export function describePrescription(context: InvoiceStepContext, hasBeenUpdated: boolean | undefined) {
  const prescription = context.currentTreatment;
  // Either support can be absent, hence the optional chaining below. An AMC support without a
  // linked Amc record falls back on its computed name.
  const { AmoSupport: amo, AmcSupport: amc } = prescription;
  return {
    secureTypeText: SecureTypeHelper.toMobileText(prescription.SecureType),
    toRenew: prescription.TreatmentToRenew,
    treatmentRenewed: prescription.TreatmentRenewed,
    hasBeenUpdated,
    amoCoverage: describeCoverage(amo?.Amo?.Name, prescription.AmoPayingThird),
    amcCoverage: describeCoverage(amc?.Amc ? amc.Amc.Name : amc?.getComputedAmcName(), prescription.AmcPayingThird),
    smgAmount: amo?.SmgAmount,
    workAccidentDescription: getWorkAccidentDescription(prescription),
    isolatedCare: prescription.IsolatedCare,
    prescriptionDate: prescription.PrescriptionDate,
    riskType: prescription.RiskType,
    riskTypeText: getRiskTypeText(prescription.RiskType, prescription),
    prescriberDescription: getPrescriberDescription(prescription.Prescriber),
    agreements: describeAgreements(context),
    treatments: prescription.getNotDeletedTreatments().map((treatment) => describeTreatment(treatment, context)),
  };
}

/** An empty name is a name. */
function describeCoverage(name: string | null | undefined, isThirdPaying: boolean | null): string {
  // A null flag counts as no third-party payment. The fallback text belongs to this branch only: a
  // missing name with the flag set gives "Tiers-payant" alone.
  if (!isThirdPaying) return name ?? "Non renseignée";
  return name == null ? "Tiers-payant" : `${name}, Tiers-payant`;
}

/**
 * The plain texts are computed once, when the module loads. Disease and maternity need functions
 * because their wording depends on a date of the prescription.
 */
const getRiskTypeText = chooseBy<RiskType, string | null, [Prescription]>(
  "svEnums.RiskType",
  {
    [RiskType.FreeCare]: RiskTypeHelper.toText(RiskType.FreeCare),
    [RiskType.Prevention]: RiskTypeHelper.toText(RiskType.Prevention),
    [RiskType.WorkAccident]: RiskTypeHelper.toText(RiskType.WorkAccident),
    // A private accident has no risk type of its own in this table: it is a disease with an
    // accident date, so 5 March 2021 gives "Accident de vie privée au 05/03/2021".
    [RiskType.Disease]: ({ PrivacyAccidentDate: date }) =>
      Dates.isNullOrEmpty(date) ? "Maladie" : `Accident de vie privée au ${Dates.getDefaultDateText(date)}`,
    [RiskType.Maternity]: ({ MaternityDate: date }) =>
      Dates.isNullOrEmpty(date) ? "Maternité (sans date saisie)" : `Maternité du ${Dates.getDefaultDateText(date)}`,
  },
  "Aucune donnée",
);

/**
 * Date and code are independent, and an empty one is dropped with its separator: both give "Du
 * 05/03/2021 (01 751 0000)", the date alone "Du 05/03/2021". An accident record under another risk
 * type is ignored.
 */
function getWorkAccidentDescription({ RiskType: risk, TreatmentWorkAccident: accident }: Prescription): string {
  if (risk !== RiskType.WorkAccident || !accident) return "";
  const date = Dates.isNullOrEmpty(accident.AccidentDate) ? "" : Dates.getDefaultDateText(accident.AccidentDate);
  const code = AmoHelper.getAmoCode(AmoHelper.splitAmoCode(accident.AmoCode), " ");
  return [date && `Du ${date}`, code && `(${code})`].filter(Boolean).join(" ");
}

/** The identifiers are those under which the agreement view finds them. */
function describeAgreements(context: InvoiceStepContext) {
  const prescription = context.currentTreatment;
  const isHad = SecureTypeHelper.isHadSecureType(prescription.SecureType);
  // Null says that agreements don't apply to this prescription, which the view can tell from an
  // empty list.
  if (isHad || !prescription.isTreatmentAgreementRequired()) return null;
  return context.extractTreatmentCareAgreements().map(({ treatmentCareAgreement: agreement }) => ({
    id: agreement.Id,
    response: agreement.ResponseCode,
    sentDate: agreement.SendDate,
  }));
}

function describeTreatment(treatment: Treatment, context: InvoiceStepContext) {
  const tables = context.treatmentEditingContext;
  // In sessions, CareDuration holds their number: 10 comes out as sessionNumber 10, with both
  // dates undefined.
  const isSessionTreatment = treatment.isRdvCareDurationType();
  const groups = treatment.getGroupForDisplay(
    (care) => getTreatmentCareDescription(care, treatment.getCareInfoRefDate()),
    context.currentTreatment,
    tables?.allowances,
    tables?.allowanceAssociations,
    tables?.allowanceBeneficiaries,
  );
  return {
    id: treatment.Id,
    editableLevel: treatment.editableLevel,
    beginDate: isSessionTreatment ? undefined : treatment.CareBeginDate,
    endDate: isSessionTreatment ? undefined : treatment.CareEndDate,
    cares: groups.map(({ key, items }) => ({ hour: key ? String(key) : undefined, cares: items })),
    isSessionTreatment,
    sessionNumber: isSessionTreatment ? treatment.CareDuration : undefined,
  };
}
