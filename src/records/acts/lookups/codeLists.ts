/*
 * Answers questions about allowance codes from the tables that the caller passes: of what kind a
 * code is, which codes a speciality may use, which acts are supports. Two factories turn a test on
 * one allowance into an exported function, so a new check or list needs only its test. Nothing is
 * kept between calls.
 */
import type { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { orderBy } from "../../../foundation/lists/ordering.js";
import type { Allowance } from "../allowances/Allowance.js";
import type { AllowanceAssociation } from "../allowances/AllowanceAssociation.js";
import type { AllowanceSpeciality } from "../allowances/AllowanceSpeciality.js";
import type { AllowanceTables } from "./AllowanceTables.js";
import { getAllowance, getAllowanceAssociation } from "./rows.js";

type Code = string | null | undefined;
type Speciality = SpecialityCode | null | undefined;
type Care = { readonly AllowanceCode?: Code };

/**
 * A code without a row gives false. A code with two rows throws, since getAllowance does.
 */
const codeTest =
  (test: (allowance: Allowance) => boolean) =>
  (context: AllowanceTables, code: Code): boolean => {
    const allowance = getAllowance(context.allowances, code);
    return allowance !== null && test(allowance);
  };

export const isIfxAllowanceCode = codeTest((allowance) => allowance.isIfx());
export const isIkxAllowanceCode = codeTest((allowance) => allowance.isIkx());
export const isTravelAllowanceCode = codeTest((allowance) => allowance.isTravelAllowance());

/**
 * Specialities are compared strictly, so null doesn't match undefined.
 */
const codesOf = (rows: readonly AllowanceSpeciality[], specialityCode: Speciality) =>
  new Set(rows.filter((row) => row.SpecialityCode === specialityCode).map((row) => row.AllowanceCode));

const specialityCodeList =
  (test: (allowance: Allowance) => boolean) =>
  (context: AllowanceTables, specialityCode: Speciality): string[] => {
    // A code must stand in both tables: a speciality's row whose code has no allowance adds
    // nothing to the list.
    const allowed = codesOf(context.allowanceSpecialities, specialityCode);
    const candidates = context.allowances.filter(test).map((row) => row.AllowanceCode);
    return orderBy(candidates.filter((code) => allowed.has(code)));
  };

/** The flat travel allowances of a speciality, in alphabetical order. */
export const getSpecialityIfdCodes = specialityCodeList((allowance) => allowance.isIfx());

/** The codes that may be keyed in as an act, in alphabetical order. The engine adds the others itself. */
export const getSpecialityPraticableAllowanceCodes = specialityCodeList(
  (allowance) => !allowance.isSdSmg() && !allowance.isTravelAllowance() && !allowance.isFixedIncrease(),
);

/**
 * False for a speciality with no such code as well as for one with a single code.
 */
export const isManyIfdCodes = (context: AllowanceTables, specialityCode: Speciality): boolean =>
  getSpecialityIfdCodes(context, specialityCode).length > 1;

/** The acts proper, without increases and travel. */
export function getSupportTreatmentCares<C extends Care>(context: AllowanceTables, cares: readonly C[]): C[] {
  // Typed with Code so that a care whose code is null or missing can be looked up. Such a care is
  // left out.
  const supports = new Set<Code>(context.allowances.filter((row) => row.isSupport()).map((row) => row.AllowanceCode));
  return cares.filter((care) => supports.has(care.AllowanceCode));
}

/**
 * Counts cares, not codes: two cares with the same code count as two.
 */
export const getSupportTreatmentCareCount = (context: AllowanceTables, cares: readonly Care[]): number =>
  getSupportTreatmentCares(context, cares).length;

/** The acts in force that a secondary allowance may go with: of every speciality, or of the one given. */
export function getCompatibleSupportAllowances(
  allowances: readonly Allowance[],
  associations: readonly AllowanceAssociation[],
  secondaryCode: Code,
  executionDate: Date | null | undefined,
  fromCdcSv: boolean,
  ...speciality: [] | [specialities: readonly AllowanceSpeciality[], specialityCode: Speciality]
): Allowance[] {
  // The table and the speciality come together or not at all. Left out, they lift the restriction
  // (null); a speciality without rows gives an empty set instead, and then no allowance passes.
  const allowed = speciality.length ? codesOf(...speciality) : null;
  // A secondary code without an association row restricts nothing, whereas two rows for it throw.
  const association = getAllowanceAssociation(associations, secondaryCode);
  return allowances.filter(
    (row) =>
      row.isSupport() &&
      row.isAllowanceApplicable(executionDate) &&
      (!allowed || allowed.has(row.AllowanceCode)) &&
      (!association || association.isCodeCompatible(row.AllowanceCode, fromCdcSv)),
  );
}
