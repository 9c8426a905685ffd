import { expect, test } from "vitest";
import { formatText } from "./formatText.js";
import { sprintf } from "./sprintf.js";

test.each<[mask: string, values: unknown[], text: string]>([
  // Order and number of the values.
  ["%2$s %s %s %0$s", ["a", "b", "c"], "b a b c"],
  ["%s %d %X %s", [], "undefined NaN NAN undefined"],
  ["%s|%s|%s", [null, [1, null, "é"], true], "null|1,,é|true"],
  // Percent signs that belong to the text.
  ["100 % des actes, 100% du tarif, 5%%, (% d) %", [7], "100 % des actes, 100% du tarif, 5%, (% d) %"],
  ["a%lb %S", [], "a\nb %S"],
  ["%s", ["%d"], "%d"],
  // Padding never cuts, and takes no notice of a sign.
  ["%5d|%+5d|%-5d|% 5d", [42, 42, 42, 42], "   42|   42|42   |   42"],
  ["%05d|%-05d|%'x4d|%'09d|%2s", [-42, 42, 5, 5, "abc"], "00-42|42000|xxx5|000000005|abc"],
  ["%'z6X|%04x|%b|%o|%3c", [255, 61441, 5, 8, 65], "ZZZZFF|f001|101|10|  A"],
  // Reals round halves away from zero, by their stored value.
  ["%.0f %.0f %.1f %.2f %.2f %.2f", [0.5, 2.5, 2.25, 1.005, 0.125, -0.001], "1 3 2.3 1.00 0.13 -0.00"],
  ["%8.3f|%f|%3f|%d|%.3s", [1.23456, 5000.25, 5000.25, 2.5, "abcdef"], "   1.235|5.00025e+3|5.000e+3|2.5|abcdef"],
  ["%h %.1H", [2048, "1,500"], "2k 1.5k"],
])("%j with %j", (mask, values, text) => {
  expect(sprintf(mask, ...values)).toBe(text);
});

test("numbered placeholders are filled once, and other braces stay", () => {
  expect(formatText("{1}-{0}-{1} {2} {00} { 0} {}", "{1}", "b")).toBe("b-{1}-b undefined undefined { 0} {}");
});
