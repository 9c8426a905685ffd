/*
 * Handles the rules on an act that can be overridden: its coefficient, the speciality for its
 * allowance and IFD codes, and the patient's age. An override of the first kinds is kept as a flag
 * on the act, one for the age as a quotation on the prescription. It is stored before the
 * validation restarts, so that the new run finds it. The forcing steps answer through `next`,
 * while the age check returns its result at once and lets the buttons of its box act later.
 */
import { SpecialityCodeHelper } from "../../../codes/people/professionals/SpecialityCodeHelper.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import * as AllowanceHelper from "../../../records/acts/lookups/AllowanceHelper.js";
import type { ForcingCallback } from "../../../records/acts/lookups/forcingChecks.js";
import {
  getMessageBoxInfoForAutorizationNgapUtilization,
  isAutorizedForNgapUtilization,
} from "../../../rules/amo/controls/ages/ageControl.js";
import { InputsValidationResult } from "../../../services/popups/InputsValidationResult.js";
import { type Finding, failure, success, type ValidateCallback } from "../../../services/popups/inputsValidation.js";
import type { InputsValidator } from "../InputsValidator.js";
import { coefficientOf, type EnteredCare } from "./EnteredCare.js";

/**
 * Returns nothing: the lookup reports to the callback built by `forcing`, which either passes the
 * result to `next` or sets CoefficientForcing and restarts.
 */
export function checkCoefficientForcing(
  validator: InputsValidator,
  checked: EnteredCare,
  next: ValidateCallback,
): void {
  const { care, treatment, context } = checked;
  AllowanceHelper.checkAllowanceCoefficientForcing(
    care.CoefficientForcing,
    context,
    care.AllowanceCode,
    treatment.getSpecialityCode(),
    coefficientOf(checked),
    noteOn(validator, checked),
    forcing("CoefficientForcing", validator, checked, next),
  );
}

export function checkAllowanceForcing(validator: InputsValidator, checked: EnteredCare, next: ValidateCallback): void {
  checkCode(checked.care.AllowanceCode, "AllowanceForcing", validator, checked, next);
}

export function validateIfdCode(validator: InputsValidator, checked: EnteredCare, next: ValidateCallback): void {
  const { care, treatment, prescription } = checked;
  // The code is checked against the tables first, so the speciality question is put only for a
  // known IFD code. With no code and none required, the step succeeds.
  const problem = findIfdProblem(checked);
  if (problem) next(validator._completeInvalidMessageWithPrescriptionInfos(problem, prescription, treatment, care));
  else if (care.IfdCode) checkCode(care.IfdCode, "IfdCodeForcing", validator, checked, next);
  else next(success());
}

function findIfdProblem({ care, treatment, context }: EnteredCare): Finding {
  if (!care.IfdCode) {
    // A missing code is a problem only where the treatment calls for one.
    if (!care.isIfdCodeRequired(treatment, context)) return null;
    return failure(
      "IfdCode",
      "Le code IFD à appliquer en cas de passage à domicile n'a pas été indiqué.",
      "Type d'indemnité forfaitaire non précisé",
    );
  }
  if (AllowanceHelper.isIfxAllowanceCode(context, care.IfdCode)) return null;
  return failure(
    "IfdCode",
    `Le code <strong>${escapeText(care.IfdCode)}</strong> n'est pas un code d'indemnité forfaitaire de déplacement connu ou il n'est pas associé à la spécialité <strong>${SpecialityCodeHelper.toTextWithCode(treatment.getSpecialityCode())}</strong>.`,
    "Indemnité forfaitaire inconnue",
  );
}

/** Only the age on the first day of care counts. The user's choice holds for every act of that quotation. */
export function checkNgapUtilizationAuthorized(
  validator: InputsValidator,
  checked: EnteredCare,
  callback: ValidateCallback,
): InputsValidationResult {
  const { care, prescription, context, date } = checked;
  const coefficient = coefficientOf(checked);
  // The key joins code and coefficient, such as "AMI 2". Accepting it covers other acts with "AMI
  // 2", but "AMI 3" is another key and is checked on its own.
  const quotation = `${care.AllowanceCode} ${coefficient}`;
  const accepted = prescription.askedAndAcceptedNgapForcingForAge;
  // Both exemptions come before the age control, so no box is built for a prescription made from a
  // DSI or a quotation already accepted.
  if (prescription.isCreatedFromDsi() || accepted.includes(quotation)) return success();

  const { allowanceBeneficiaries, allowances } = context;
  const control = isAutorizedForNgapUtilization(
    care.AllowanceCode,
    coefficient,
    date,
    allowanceBeneficiaries,
    allowances,
    prescription.Patient,
  );
  if (control.isValid) return success();
  // The quotation has to be stored before the restart. Otherwise the new run would fail the same
  // control and ask again.
  const accept = () => {
    accepted.push(quotation);
    validator._restartValidate(prescription);
  };
  // Stores nothing, so a later validation puts the question again.
  const cancel = () => callback(validator._getCancelValidationResult());
  return new InputsValidationResult("", getMessageBoxInfoForAutorizationNgapUtilization(control, accept, cancel));
}

/**
 * Limits `forcing` to the fields of the act that hold an override, since it writes true to the one
 * it is given.
 */
type ForcingFlag = "CoefficientForcing" | "AllowanceForcing" | "IfdCodeForcing";

function checkCode(
  code: string,
  flag: ForcingFlag,
  validator: InputsValidator,
  checked: EnteredCare,
  next: ValidateCallback,
): void {
  const { care, treatment, context } = checked;
  // The flag read here is the one `forcing` sets, which is how an override reaches the lookup on
  // the next run. Passing two different flags would lose it.
  AllowanceHelper.checkAllowanceSpecialityForcing(
    care[flag],
    context,
    code,
    treatment.getSpecialityCode(),
    noteOn(validator, checked),
    forcing(flag, validator, checked, next),
  );
}

/** A forcing ends this run without an answer, also when nobody was asked: the new run answers in its place. */
const forcing =
  (flag: ForcingFlag, validator: InputsValidator, checked: EnteredCare, next: ValidateCallback): ForcingCallback =>
  (result, mustForce) => {
    // Without a forcing the result goes on to the next step. With one, the result is dropped,
    // because it belongs to the act as it was before the flag changed.
    if (!mustForce) return next(result);
    checked.care[flag] = true;
    validator._restartValidate(checked.prescription);
  };

export const noteOn = (validator: InputsValidator, { prescription, treatment, care }: EnteredCare): string =>
  validator._addPrescriptionInfos("", prescription, treatment, care);
