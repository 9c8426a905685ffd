/*
 * Checks the type of risk of a prescription and the date that belongs to it: a private accident
 * under Disease, a pregnancy under Maternity, an accident at work under WorkAccident. A date check
 * succeeds at once under another risk, so the checks can be chained without choosing between them
 * first. checkRisk and checkCareType are two such chains, and both begin with the risk type
 * itself. What is missing is mostly refused from the invoicing stage on, while a value already
 * entered is checked before that as well.
 */
import { RiskType, RiskTypeHelper } from "../../../../codes/amo/RiskType.js";
import { SecureType } from "../../../../codes/secureTypes/SecureType.js";
import { SecureTypeHelper } from "../../../../codes/secureTypes/SecureTypeHelper.js";
import * as Dates from "../../../../foundation/dates/Dates.js";
import { getIncompatibleADRiAtDatasMessageBoxInfo } from "../../../../invoicing/helpers/rightsMessages/adriRights.js";
import type { Prescription } from "../../../../records/prescriptions/prescription/Prescription.js";
import type { InputsValidationResult } from "../../../../services/popups/InputsValidationResult.js";
import { type Finding, failure, firstFailure, success } from "../../../../services/popups/inputsValidation.js";
import { checkRiskDate } from "../../coverage/checkRiskDate.js";
import { TreatmentWorkAccidentInputsValidator } from "../../coverage/TreatmentWorkAccidentInputsValidator.js";
import type { InputsValidator } from "../../InputsValidator.js";
import { isOutsideSesamVitale } from "../../isOutsideSesamVitale.js";
import type { PrescriptionInputsValidator } from "../PrescriptionInputsValidator.js";
import { checkBasicAme } from "./insurance.js";

/**
 * Turns a finding into a result: null becomes a success, and both kinds pass through the
 * validator's completion.
 */
const withNote = (validator: InputsValidator, prescription: Prescription, finding: Finding): InputsValidationResult =>
  validator._completeInvalidMessageWithPrescriptionInfos(finding ?? success(), prescription);

/** What the step of the care type enters of the risk. With the flag, nobody was asked about an accident of private life. */
export const checkRisk = (
  validator: InputsValidator,
  prescription: Prescription,
  modeHadSsiad: boolean,
): InputsValidationResult =>
  firstFailure(
    () => checkRiskType(validator, prescription),
    () => checkPrivacyAccident(validator, prescription, modeHadSsiad),
    () => checkMaternity(validator, prescription),
  );

/**
 * The checks are handed over as functions, so none has run before firstFailure calls it. The dates
 * of the risk aren't part of this chain.
 */
export const checkCareType = (
  validator: PrescriptionInputsValidator,
  prescription: Prescription,
): InputsValidationResult =>
  firstFailure(
    () => checkRiskType(validator, prescription),
    () => withNote(validator, prescription, checkExemption(validator, prescription)),
    () => withNote(validator, prescription, checkBasicAme(prescription)),
  );

function checkExemption(validator: PrescriptionInputsValidator, prescription: Prescription): Finding {
  // The loose comparison skips null and undefined but not 0, so an exemption whose value is 0
  // would still be checked.
  if (prescription.RiskType !== RiskType.Disease || prescription.SpecificExemption == null) return null;
  return prescription.validateExemptionCodeCompatibility(
    validator._getTreatmentEditingContext(),
    prescription.SpecificExemptionCode,
  );
}

export function checkRiskType(validator: InputsValidator, prescription: Prescription): InputsValidationResult {
  const { RiskType: risk } = prescription;
  // Has to come first: such a prescription passes without a risk type, even at the invoicing
  // stage.
  if (isOutsideSesamVitale(prescription)) return success();
  // Null and None both mean that no risk was chosen, which is tolerated until the prescription is
  // to be invoiced.
  if ((risk ?? RiskType.None) === RiskType.None && validator._isAtLeastForInvoicing()) {
    const message = "Le type de risque (Maladie, AT, Maternité...) doit être indiquée dans la prescription";
    return withNote(validator, prescription, failure("RiskType", message, "Type de risque requis"));
  }
  // FreeCare is the one risk that the free care agreement allows, so it passes without asking
  // whether that agreement is the only one applicable.
  if (risk == null || risk === RiskType.FreeCare || !prescription.isOnlySmgApplicable()) return success();
  const message =
    `Le type de risque « ${RiskTypeHelper.toText(risk)} » n'est pas possible.` +
    `\n\nEn effet, un accord de prise en charge relatif aux soins médicaux gratuits (SMG) a été lue sur la carte Vitale (AMO ${prescription.Patient?.AmoSupport?.getAmoCode()}).` +
    `\nEn mode « ${SecureTypeHelper.toText(prescription.SecureType ?? SecureType.None)} », seul le type de risque « ${RiskTypeHelper.toText(RiskType.FreeCare)} » est possible.`;
  return withNote(validator, prescription, failure("RiskType", message, "Type de risque incohérent"));
}

export function checkPrivacyAccident(
  validator: InputsValidator,
  prescription: Prescription,
  modeHadSsiad: boolean,
): InputsValidationResult {
  if (prescription.RiskType !== RiskType.Disease) return success();
  // The flag excuses a missing answer, not a wrong one: a date that was entered is still checked.
  const mustBeAnswered = validator._isAtLeastForInvoicing() && !modeHadSsiad;
  return withNote(validator, prescription, findPrivacyAccidentProblem(prescription, mustBeAnswered));
}

/** No date is no answer; the empty date is the answer that there was no accident. */
function findPrivacyAccidentProblem(prescription: Prescription, mustBeAnswered: boolean): Finding {
  const { PrivacyAccidentDate: date } = prescription;
  const title = "Date d'AVP requise";
  if (date == null) {
    return mustBeAnswered
      ? failure("isPrivacyAccident", "La date d'accident de vie privée n'a pas été indiquée.", title)
      : null;
  }
  // Past the null test, an empty date contradicts the statement that there was an accident. This
  // is refused at each stage, not just for an invoice.
  if (Dates.isNullOrEmpty(date) && prescription.isPrivacyAccident) {
    return failure("PrivacyAccidentDate", "La date d'accident de vie privée n'est pas renseignée.", title);
  }
  // An empty date gets here as well when no accident is declared, so checkRiskDate must be able to
  // deal with it.
  return checkRiskDate(prescription, date, "PrivacyAccidentDate", "d'accident de vie privée");
}

export function checkMaternity(validator: InputsValidator, prescription: Prescription): InputsValidationResult {
  if (prescription.RiskType !== RiskType.Maternity) return success();
  const { MaternityDate: date } = prescription;
  // Before the invoicing stage an empty date isn't refused here but goes on to checkRiskDate like
  // an entered one.
  const result =
    Dates.isNullOrEmpty(date) && validator._isAtLeastForInvoicing()
      ? failure(
          "MaternityDate",
          "En risque « Maternité », la date présumée de grossesse doit être indiquée.",
          "Date présumé de grossesse requise",
        )
      : checkRiskDate(prescription, date, "MaternityDate", "présumée de grossesse");
  return withNote(validator, prescription, result);
}

export function checkWorkAccident(validator: InputsValidator, prescription: Prescription): InputsValidationResult {
  if (prescription.RiskType !== RiskType.WorkAccident) return success();
  const { TreatmentWorkAccident: accident } = prescription;
  // An accident that doesn't exist yet is treated like one without a date, hence the optional
  // access.
  if (Dates.isNullOrEmpty(accident?.AccidentDate) && validator._isAtLeastForInvoicing()) {
    const message = "En risque « AT », la date d'AT doit être indiquée.";
    return withNote(
      validator,
      prescription,
      failure("TreatmentWorkAccident.AccidentDate", message, "Date d'AT requise"),
    );
  }
  // Before the invoicing stage the accident may still be missing, and then there is nothing more
  // to check.
  if (!accident) return success();
  // Built with the mode of the calling validator, so that the accident is held to the same stage
  // as the prescription.
  const accidentValidator = new TreatmentWorkAccidentInputsValidator(validator._inputsValidationMode);
  return firstFailure(
    () => withNote(validator, prescription, accidentValidator.validate(accident, prescription)),
    () => {
      // Its buttons are for an invoice.
      const box = getIncompatibleADRiAtDatasMessageBoxInfo(prescription);
      // Without a box there is no finding. With one, its text is used as it stands, without
      // passing through withNote.
      return box && failure("", box.message, box.title);
    },
  );
}
