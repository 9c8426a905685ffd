/*
 * Checks the fixed increases for night and for Sundays or holidays on a line. r14 asks whether the
 * act code may carry the increase, and r15 whether the date and the speciality give a right to it.
 * They differ in their outcome: a conflict in r14 can be put to the user as a forcing, while r15
 * throws.
 */
import { FixedIncreaseCode } from "../../../../codes/acts/FixedIncreaseCode.js";
import { SpecialityCodeHelper } from "../../../../codes/people/professionals/SpecialityCodeHelper.js";
import { formatDate } from "../../../../foundation/dates/formatDate.js";
import { escapeText } from "../../../../foundation/texts/escapeText.js";
import { getAllowanceDiverse } from "../../../../records/acts/lookups/rows.js";
import { build } from "../../../../records/ruleFailures/CdcSvRuleExceptionBuilder.js";
import { CdcSvRulePrescriptionException } from "../../../../records/ruleFailures/CdcSvRulePrescriptionException.js";
import type { LineControl } from "../Control.js";
import { askForAllowanceForcing, forceUnlessPublished } from "../questions/forcing.js";

const { Night, PublicHoliday } = FixedIncreaseCode;

/** The code may carry its increase for the night or for a holiday. */
export function r14(control: LineControl): void {
  const { tables, line } = control;
  // The holiday test takes the original quantity and coefficient of the line; the night test
  // depends on the row alone.
  const { IncreaseCode: increase, OriginalQuantity: quantity, OriginalCoefficient: coefficient } = line;
  if (increase !== Night && increase !== PublicHoliday) return;
  const row = getAllowanceDiverse(tables.allowanceDiverses, line.AllowanceCode);
  // A code with no row gives undefined, which counts as incompatible and leads to the question
  // rather than to an error.
  const isCompatible =
    increase === Night
      ? row?.isNightCompatibleOrIncludedInAllowancePrice()
      : row?.isPublicHolidayCompatibleOrIncludedInAllowancePrice(quantity, coefficient);
  if (isCompatible) {
    forceUnlessPublished(line, row);
    return;
  }
  const message = `En principe, la <strong>majoration</strong> forfaitaire de <strong>${FixedIncreaseCode.toText(increase)}</strong> est <strong>incompatible avec</strong> la prestation <strong>${escapeText(line.AllowanceCode)}</strong>.`;
  // The increase is part of the id, so an answer about the night does not settle the one about a
  // holiday.
  const questionIds = [`R14_AllowanceIncreaseConflict_${increase}`];
  askForAllowanceForcing(control, { ruleName: "R14", message, questionIds });
}

/** The day gives a right to the holiday increase. */
export function r15({ tables, invoice, line }: LineControl): void {
  // The night increase has no such test of the day, so it leaves here.
  if (line.IncreaseCode !== PublicHoliday) return;
  const speciality = invoice.getHpHolderSpecialityCode();
  if (tables.increaseManager.isPublicHolidayIncreaseAllowed(line.RdvDate, speciality)) return;
  const message = `La majoration du dimanche ou jour férié n'est pas autorisée le <strong>${formatDate(line.RdvDate, "ddd d MMM yyyy")}</strong> pour la spécialité <strong>${SpecialityCodeHelper.toText(speciality)}</strong>.`;
  throw build(CdcSvRulePrescriptionException, invoice, line, "R15", message);
}
