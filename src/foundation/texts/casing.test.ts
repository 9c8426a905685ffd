/*
 * Checks that a space or an apostrophe begins a new word, that repeated spaces survive, and that
 * `capitalize` lowers all but the first letter.
 */
import { expect, test } from "vitest";
import { capitalize, toProperCase } from "./casing.js";

test.each([
  ["NOM DE  FAMILLE", "Nom De  Famille"],
  ["l'infirmière d' été", "L'Infirmière D' Été"],
  ["porte-clé", "Porte-clé"],
  ["", ""],
])("%j in proper case is %j", (text, name) => {
  expect(toProperCase(text)).toBe(name);
});

test("only the first letter of a sentence is a capital", () => {
  expect(capitalize("éTÉ indien")).toBe("Été indien");
});
