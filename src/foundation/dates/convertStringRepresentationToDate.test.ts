import { expect, onTestFinished, test, vi } from "vitest";
import { convertStringRepresentationToDate } from "./convertStringRepresentationToDate.js";

test.each([
  ["9", new Date(2024, 2, 1, 9)],
  ["930", new Date(2024, 2, 1, 9, 30)],
  ["0975", new Date(2024, 2, 1, 10, 15)],
  ["18h05", new Date(2024, 2, 1, 18, 5)],
  ["25", new Date(2024, 2, 2, 1)],
  ["9:30", null],
  ["", null],
])("the keyed-in time %j", (text, date) => {
  vi.useFakeTimers({ now: new Date(2024, 2, 1, 12, 34, 56, 789) });
  onTestFinished(() => void vi.useRealTimers());
  expect(convertStringRepresentationToDate(text)).toEqual(date);
});
