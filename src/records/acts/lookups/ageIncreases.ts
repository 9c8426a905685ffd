/*
 * Decides from a patient's age at the date of an act whether an automatic increase is due. Both
 * exported functions end in the same private test, which passes only when the increase has a
 * compatible association row, is applicable on that date and has a beneficiary row that accepts
 * the age. One function answers for a given increase and looks at the act first. The other tries
 * the increase codes in turn, without knowing the act.
 */
import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { isEmptyDate } from "../../../foundation/dates/arithmetic.js";
import { singleOrDefault } from "../../../foundation/lists/elements.js";
import type { Hash } from "../../../foundation/objects/Hash.js";
import { engine } from "../../../shared.js";
import type { Patient } from "../../people/patients/Patient.js";
import type { Allowance } from "../allowances/Allowance.js";
import type { AllowanceAssociation } from "../allowances/AllowanceAssociation.js";
import type { AllowanceBeneficiary } from "../allowances/AllowanceBeneficiary.js";
import type { Ngap } from "../ngap/Ngap.js";
import { getAllowanceBeneficiary } from "./rows.js";

interface TablesAtDate {
  allowancesByCode: Hash<string, Allowance>;
  associations: readonly AllowanceAssociation[];
  beneficiaries: readonly AllowanceBeneficiary[];
  actDate: Date;
}

/** Whether the MIE or the MIP is added to an act of the nomenclature. */
export function isAgeAutomaticIncreaseApplicable(
  increaseCode: string,
  patient: Patient,
  supportCode: string | null | undefined,
  ngap: Ngap | null | undefined,
  tables: TablesAtDate,
): boolean {
  // Without an act, or with one on the incompatible list, the tables aren't consulted.
  if (!ngap || engine.NgapNamesNurseHelper.MieMipIncompatibleNgapNames.includes(ngap.NgapName)) return false;
  return isDue(increaseCode, patient, supportCode, tables);
}

/** The increase that the patient's age gives an act of that code. Where both are due, it is the MIE. */
export function getAgeAutomaticIncreaseAllowanceCode(
  patient: Patient,
  supportCode: string | null | undefined,
  tables: TablesAtDate,
): AllowanceCode | null {
  const increases = AllowanceCode.getAgeAutomaticIncreaseAllowanceCodes();
  // The order of the list decides: the search stops at the first code that is due.
  return increases.find((code) => isDue(code, patient, supportCode, tables)) ?? null;
}

function isDue(
  increaseCode: string,
  patient: Patient,
  supportCode: string | null | undefined,
  { allowancesByCode, associations, beneficiaries, actDate }: TablesAtDate,
): boolean {
  const birthday = patient.getBirthdayDate();
  // A patient without a birthday gets no increase, whatever the tables hold.
  if (isEmptyDate(birthday)) return false;
  // Each row is tested with its own IsCdcSv, not with a flag from the caller.
  const association = singleOrDefault(
    associations,
    null,
    (row) => row.AllowanceCode === increaseCode && row.isCodeCompatible(supportCode, row.IsCdcSv),
  );
  if (!association || !allowancesByCode.getOrNull(increaseCode)?.isAllowanceApplicable(actDate)) return false;
  const ages = getAllowanceBeneficiary(beneficiaries, increaseCode, patient.BeneficiaryType, patient.Birthday, actDate);
  // The row found may be one that refuses this age, so the age must still be tested here.
  return ages?.isAgeCompatible(birthday, actDate) ?? false;
}
