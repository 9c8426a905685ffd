import { expect, test } from "vitest";
import { PeriodPickerMode } from "../../codes/dialogs/PeriodPickerMode.js";
import { InvalidOperationException } from "../../foundation/exceptions/InvalidOperationException.js";
import { getMode, isPeriodSelected } from "./PeriodPickerModeHelper.js";

const { None, Always, From, FromTo, To } = PeriodPickerMode;
const early = new Date(2024, 1, 28);
const late = new Date(2024, 2, 1);

test("the dates tell the mode", () => {
  const modes = [
    getMode(null, null),
    getMode(null, null, true),
    getMode(early, null),
    getMode(null, late),
    getMode(early, late),
  ];
  expect(modes).toEqual([None, Always, From, To, FromTo]);
});

test.each([
  [Always, null, null, null, undefined],
  [From, late, early, null, undefined],
  [FromTo, early, early, null, undefined],
  [null, early, late, null, "Le type de période n'a pas été choisi"],
  [FromTo, null, null, "de la couverture ALD", "La date de début de période  de la couverture ALD n'a pas été choisi"],
  [To, early, null, null, "La date de fin de période n'a pas été choisi"],
  [FromTo, late, early, null, "La date de fin de période est antérieur à la date de début de période"],
])("mode %s from %s to %s", (mode, start, end, description, message) => {
  const result = isPeriodSelected(mode, start, end, description);
  expect([result.success, result.invalidMsgBoxInfo?.message]).toEqual([!message, message]);
});

test("an unknown mode is refused", () => {
  expect(() => isPeriodSelected(7 as PeriodPickerMode, early, late)).toThrow(InvalidOperationException);
});
