/*
 * Builds the validation checks that a writing's main line, its breakdown lines and its balance
 * have in common. `refuseIf` receives a condition, the property concerned, a message and a title,
 * and gives back a `Check`. The conditions are closures: building a list tests nothing, and the
 * lines are read when a check is run, so values typed in between are taken into account.
 */
import * as Dates from "../../../foundation/dates/Dates.js";
import * as Guid from "../../../foundation/identifiers/Guid.js";
import { AccountancyWritingLine } from "../../../records/accountancy/AccountancyWritingLine.js";
import type { Check } from "../../../services/popups/inputsValidation.js";
import { currentFiscalYear } from "../pageServices.js";
import { refuseIf } from "../refuseIf.js";
import type { EditAccountancyWritingViewModel } from "./EditAccountancyWritingViewModel.js";
import { amountOf, type Line } from "./writingLines.js";

/** The checks that several kinds of writing share. */

const { WRITING_DATE, AMOUNT, FISCAL_YEAR_ACCOUNT_ID, ENTITLED } = AccountancyWritingLine.properties;

export const lacksDate = (line: Line): boolean => Dates.isNullOrEmpty(line.WritingDate);

export const lacksAccount = (line: Line): boolean => Guid.isNullOrEmpty(line.FiscalYearAccountId);

/** Days are compared: the whole of the last day belongs to the fiscal year. */
export function isOutsideFiscalYear(line: Line): boolean {
  const { beginDate, endDate } = currentFiscalYear();
  return !Dates.isBetween(line.WritingDate, beginDate, endDate);
}

/**
 * The missing date is listed ahead of the range check and has its own message, distinct from that
 * of a date outside the year.
 */
export const dateChecks = (mainLine: Line): Check[] => [
  refuseIf(() => lacksDate(mainLine), WRITING_DATE, "La date doit être renseignée.", "Date requise"),
  refuseIf(
    () => isOutsideFiscalYear(mainLine),
    WRITING_DATE,
    "La date renseignée n'est pas comprise dans l'exercice courant.",
    "Date invalide",
  ),
];

export const amountCheck = (mainLine: Line): Check =>
  refuseIf(() => amountOf(mainLine) === null, AMOUNT, "Le montant doit être renseigné.", "Montant requis");

export const labelCheck = (mainLine: Line): Check =>
  refuseIf(() => !mainLine.Entitled, ENTITLED, "Le libellé doit être renseigné.", "Libellé requis");

/**
 * Refuses just the empty list. The title comes from the caller, while the message stays the same.
 */
export const anyBreakdownCheck = (lines: readonly Line[], title: string): Check =>
  refuseIf(() => lines.length === 0, AMOUNT, "Aucune ligne de ventilation n'a été saisie.", title);

/**
 * Null and 0 are refused by separate checks, and a negative amount such as -5 passes both. `some`
 * is false for an empty list, so a writing without breakdown lines gets through here and needs
 * `anyBreakdownCheck` to be refused.
 */
export const breakdownChecks = (lines: readonly Line[]): Check[] => [
  refuseIf(
    () => lines.some(lacksAccount),
    FISCAL_YEAR_ACCOUNT_ID,
    "Le compte de toutes les lignes de ventilation doit être renseigné.",
    "Compte requis",
  ),
  refuseIf(
    () => lines.some((line) => !line.Entitled),
    ENTITLED,
    "Le libellé de toutes les lignes de ventilation doit être renseigné.",
    "Libellé requis",
  ),
  refuseIf(
    () => lines.some((line) => amountOf(line) === null),
    AMOUNT,
    "Le montant de toutes les lignes de ventilation doit être renseigné.",
    "Montant requis",
  ),
  refuseIf(
    () => lines.some((line) => line.amount === 0),
    AMOUNT,
    "Le montant des lignes de ventilation doit être différent de 0.",
    "Montant invalide",
  ),
];

/**
 * Takes the editor instead of the lines because the editor itself compares the main line with its
 * breakdown.
 */
export const balanceCheck = (editor: EditAccountancyWritingViewModel): Check =>
  refuseIf(
    () => !editor.isAccountancyWritingBalanced(),
    AMOUNT,
    "L'écriture n'est pas équilibrée.",
    "Montants invalides",
  );
