/*
 * Answers a treatment screen's questions: which fields are shown or disabled, and which texts
 * stand for periods and prices. The functions are mixed into `TreatmentJPCModel`, hence the typed
 * `this`, and compute their answer at each call from the treatment, the prescription and the
 * editing context. They store nothing, so a screen learns of a new answer when the model announces
 * the method's name.
 */
import { eSpecialityCodeHelper } from "../../../codes/people/professionals/eSpecialityCodeHelper.js";
import { ePrescriptionEditingMode } from "../../../codes/prescriptions/ePrescriptionEditingMode.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { singleOrDefault } from "../../../foundation/lists/elements.js";
import { plural } from "../../../foundation/texts/plural.js";
import * as Strings from "../../../foundation/texts/Strings.js";
import * as AllowanceHelper from "../../../records/acts/lookups/AllowanceHelper.js";
import { isEnteredInSessions } from "../../workflows/treatments/TreatmentHelper.js";
import { isEnteredAsNurse } from "./newTreatment.js";
import type { TreatmentJPCModel } from "./TreatmentJPCModel.js";

// What a treatment's screen shows, and lets the user change.

type Model = TreatmentJPCModel;

export function uiIsCareBeginHpDisabled(this: Model): boolean {
  return this.prescription.isReadOnly();
}

/** Another begin would make the server plan a duplicate's appointments anew, and lose those assigned by hand. */
export function uiIsCareBeginDateDisabled(this: Model): boolean {
  return this.prescription.editingMode === ePrescriptionEditingMode.DuplicatePrescription;
}

/**
 * An amount counted in sessions has no period; `uiIsComboRdvCareDurationVisible` is the exact
 * opposite, so one of the two is shown at a time.
 */
export function uiIsPeriodVisible(this: Model): boolean {
  return !this.treatment.isRdvCareDurationType();
}

/**
 * Stricter than the period: where care is entered in sessions, the repetition stays hidden
 * whatever the treatment's unit.
 */
export function uiIsRepetitionVisible(this: Model): boolean {
  return !isEnteredInSessions() && this.uiIsPeriodVisible();
}

export function uiIsComboRdvCareDurationVisible(this: Model): boolean {
  return this.treatment.isRdvCareDurationType();
}

/**
 * Nurses choose a unit, those who enter sessions don't. A user who is neither raises an exception
 * instead of getting a default.
 */
export function uiIsCareDurationUnitVisible(this: Model): boolean {
  if (!isEnteredAsNurse() && !isEnteredInSessions()) throw new InvalidOperationException("Type de logiciel inconnu !");
  return isEnteredAsNurse();
}

export function uiIsIllimited(this: Model): boolean {
  return this.treatment.isUnLimitedDurationCare();
}

/**
 * Further names for one test, because the screen binds to them separately and the model announces
 * both. An unlimited treatment has no duration to type, hence the disabled field.
 */
export const uiIsIllimitedRdv = uiIsIllimited;

export const uiIsCareDurationDisabled = uiIsIllimited;

/** The increase for children is MIE, or MIP for an advanced-practice nurse. */
export function uiIsAutomaticMieAddingAllowedVisible(this: Model): boolean {
  return eSpecialityCodeHelper.isNurse() && !this.prescription.isIPA();
}

export function uiIsAutomaticMipAddingAllowedVisible(this: Model): boolean {
  return eSpecialityCodeHelper.isNurse() && this.prescription.isIPA();
}

/** The flat travel allowance only has a column where there is a choice. */
export function ifdColumnHidden(this: Model): boolean {
  const { treatment, prescription } = this;
  const tables = this.context.treatmentEditingContext;
  // Settled first, as these cases need no tables. Without an editing context the column is hidden
  // too.
  if (prescription.SecureType === SecureType.HorsNomenclature || !treatment.isIfdCodeRequired()) return true;
  return !tables || !AllowanceHelper.isManyIfdCodes(tables, treatment.getSpecialityCode());
}

export function uiGetCovidPositiveTestText(this: Model): string {
  const { Patient: patient, PrescriptionDate } = this.prescription;
  // No sorting happens here: the order by date is that of `getCovidPositiveTestPeriods`. Without a
  // patient the list is empty and the text ends in "aucune".
  const periods = patient ? this.treatment.getCovidPositiveTestPeriods(patient, PrescriptionDate) : [];
  const texts = periods.map(
    ({ StartDate, EndDate }) => `du ${Dates.getDefaultDateText(StartDate)} au ${Dates.getDefaultDateText(EndDate)}`,
  );
  const list = Strings.joinWithLastElementDifferentSeparator(texts) || "aucune";
  return `Période${plural(texts.length)} Covid-19 positif : ${list}`;
}

export function getPriceForAllowanceCode(this: Model, code: string): string {
  const prices = this.context.treatmentEditingContext?.allowancePrices ?? [];
  const price = singleOrDefault(prices, null, (row) => row.AllowanceCode === code);
  // Two decimals, so 2.5 reads "2.50"; a code without a price, or a missing context, gives a bare
  // "0".
  return price ? price.getNgapLocationAllowancePriceAmount().toFixed(2) : "0";
}
