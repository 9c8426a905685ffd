import { expect, test } from "vitest";
import { emptyDate } from "./arithmetic.js";
import { getDatePickerInformation } from "./getDatePickerInformation.js";

test.each([
  [new Date(2024, 2, 1), new Date(2024, 3, 2), "du 01/03/2024 au 02/04/2024"],
  [new Date(2024, 2, 1), emptyDate(), "à partir du 01/03/2024"],
  [null, new Date(2024, 3, 2), "jusqu'au 02/04/2024"],
  [null, null, ""],
])("the period from %s to %s", (start, end, text) => {
  expect(getDatePickerInformation(start, end)).toBe(text);
});
