/*
 * Finds single rows in the tables by their keys and returns null when there is none. The simple
 * lookups compare keys and nothing else. The one for beneficiaries also weighs periods and the
 * patient's age: it starts from the row in force on the day, then may exchange it for a row of
 * another period that one of the two private helpers finds.
 */
import type { BeneficiaryType } from "../../../codes/people/patients/BeneficiaryType.js";
import type { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { addMonths, datePart } from "../../../foundation/dates/arithmetic.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { ArgumentNullException } from "../../../foundation/exceptions/ArgumentNullException.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { singleOrDefault } from "../../../foundation/lists/elements.js";
import { orderBy, orderByDescending } from "../../../foundation/lists/ordering.js";
import * as Strings from "../../../foundation/texts/Strings.js";
import type { AllowanceBeneficiary } from "../allowances/AllowanceBeneficiary.js";
import type { AllowanceQualifier } from "../allowances/AllowanceQualifier.js";
import type { AllowanceSpeciality } from "../allowances/AllowanceSpeciality.js";
import { DuplicateAllowanceBeneficiaryException } from "../allowances/DuplicateAllowanceBeneficiaryException.js";

type Text = string | null | undefined;

/** The row of a code, in a table that has at most one for each. */
export function getAllowance<Row extends { readonly AllowanceCode: string }>(
  rows: readonly Row[],
  code: Text,
): Row | null {
  // The whole table is filtered, rather than searched for a first match, so that a duplicate is
  // noticed and throws.
  const found = rows.filter((row) => row.AllowanceCode === code);
  if (found.length > 1) throw new InvalidOperationException(`${found.length} actes correspondent à la clé ${code}`);
  return found[0] ?? null;
}

/**
 * Only the name differs: the generic row type lets one function serve several tables, with the
 * same error on duplicates.
 */
export const getAllowanceAssociation = getAllowance;
export const getAllowanceDiverse = getAllowance;

/**
 * One code may have a row for each of several specialities, so only the pair identifies a row.
 */
export const getAllowanceSpeciality = (
  rows: readonly AllowanceSpeciality[],
  code: Text,
  specialityCode: SpecialityCode | null | undefined,
): AllowanceSpeciality | null =>
  singleOrDefault(rows, null, (row) => row.AllowanceCode === code && row.SpecialityCode === specialityCode);

export const getAllowanceQualifier = (
  rows: readonly AllowanceQualifier[],
  code: Text,
  qualifierCode: Text,
): AllowanceQualifier | null =>
  singleOrDefault(rows, null, (row) => row.AllowanceCode === code && row.QualifierCode === qualifierCode);

/** The row of table 3 in force, unless a row of another period suits the patient's age better. */
export function getAllowanceBeneficiary(
  rows: readonly AllowanceBeneficiary[],
  code: Text,
  beneficiaryType: BeneficiaryType | null | undefined,
  birthdayText: Text,
  referenceDate: Date | null | undefined,
): AllowanceBeneficiary | null {
  if (!referenceDate) throw new ArgumentNullException("_referenceDate");
  const day = datePart(referenceDate);
  // Rows of every period are kept, because the helpers below search beyond the one in force.
  const candidates = rows.filter((row) => row.AllowanceCode === code && row.BeneficiaryType === beneficiaryType);
  // Taking two elements is enough to tell no row, one row and an overlap apart.
  const [row, duplicate] = candidates.filter((row) =>
    Dates.isBetween(day, row.StartApplicationDate, row.EndApplicationDate),
  );
  // Without a row in force the answer is null, even if a row of another period would suit the age.
  if (!row) return null;
  // With two rows in force, the result would otherwise depend on the order of the table.
  if (duplicate) throw new DuplicateAllowanceBeneficiaryException(row.AllowanceCode, row.BeneficiaryType, day);

  const birthday = Strings.toRealDate(birthdayText);
  const fits = row.isAgeCompatible(birthday, day);
  // A published row that fits is kept, and one that doesn't may give way to the next age limit.
  // The practice's own row gives way only when it fits, to a published one. The result can
  // therefore be a row that refuses the age, and callers must test it again.
  if (row.IsCdcSv) return fits ? row : (findNextAgeRow(candidates, birthday, day) ?? row);
  return fits ? (findPublishedRow(candidates, birthday, day) ?? row) : row;
}

/** Where an age limit is about to be lowered, a refusal should name the limit that the patient will meet first. */
function findNextAgeRow(candidates: readonly AllowanceBeneficiary[], birthday: Date, day: Date) {
  // Take a patient of 72 on 1 March, a row in force from age 75 and another that starts on 1 May
  // with age 73. Both start before 1 June and ask for at least 72, so both stay, and the lower
  // limit, 73, comes first. A row without a start date counts as begun.
  const age = Dates.getAge(birthday, day);
  const soon = addMonths(day, 3);
  const ahead = candidates.filter(
    (row) => row.getMinimumAgeInYears() >= age && (!row.StartApplicationDate || row.StartApplicationDate < soon),
  );
  return orderBy(ahead, (row) => row.getMinimumAgeInYears())[0];
}

/** A published row that fits spares the act the forcing that the practice's own row would cost. */
function findPublishedRow(candidates: readonly AllowanceBeneficiary[], birthday: Date, day: Date) {
  // Where several published rows fit, the one that started last wins, whatever its period.
  const latestFirst = orderByDescending(candidates, (row) => row.StartApplicationDate);
  return latestFirst.find((row) => row.IsCdcSv && row.isAgeCompatible(birthday, day));
}
