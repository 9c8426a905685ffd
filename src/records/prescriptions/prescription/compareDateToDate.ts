import { ComparerResult } from "../../../codes/runtime/ComparerResult.js";
import { datePart } from "../../../foundation/dates/arithmetic.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { comparer } from "../../../foundation/objects/comparer.js";
import type { InputsValidationResult } from "../../../services/popups/InputsValidationResult.js";
import { engine } from "../../../shared.js";

const wrongSides = {
  [ComparerResult.Greater]: { found: ComparerResult.Smaller, word: "antérieure" },
  [ComparerResult.Smaller]: { found: ComparerResult.Greater, word: "postérieure" },
  [ComparerResult.Equal]: null,
};

/**
 * Fails for the property of the first date where that lies on the other side of the second than expected. The same
 * day passes, and so does a missing date. A designation follows the word "date": "de fin des soins".
 */
export function compareDateToDate(
  date: Date | null | undefined,
  property: string,
  designation: string,
  other: Date | null | undefined,
  otherDesignation: string,
  expected: ComparerResult,
): InputsValidationResult {
  const wrong = wrongSides[expected];
  if (
    !wrong ||
    Dates.isNullOrEmpty(date) ||
    Dates.isNullOrEmpty(other) ||
    comparer(datePart(date), datePart(other)) !== wrong.found
  ) {
    return new engine.InputsValidationResult(true);
  }
  return new engine.InputsValidationResult(
    property,
    `La date ${designation} du ${Dates.getDefaultDateText(date)} ne peut pas être ${wrong.word} à la date ${otherDesignation} du ${Dates.getDefaultDateText(other)}.`,
    `Date ${designation} incohérente`,
  );
}
