/*
 * Checks that marks in a text agree with their codes.
 */
import { expect, test } from "vitest";
import { spell } from "./spell.js";

// "f12" is plural by its count of 12, and "m-3" singular. Each "#d" follows the first code, not
// the word after it, hence "d'facture".
test.each([
  ["Demande#s0 de remboursement#s0", ["f2"], "Demandes de remboursements"],
  ["#le0 #le1 #le2 #du0 #du1 #du2", ["m1", "f0", "f12"], "le la les du de la des"],
  [
    "Un soin #netre0 pas fait, deux #netre1, il #avoir0, ils #avoir1",
    ["m-3", "m2"],
    "Un soin n'est pas fait, deux ne sont, il a, ils ont",
  ],
  ["copie #dordonnance, copie #dfacture", ["ordonnance"], "copie d'ordonnance, copie d'facture"],
])("%j with %j", (text, codes, spelled) => {
  expect(spell(text, ...codes)).toBe(spelled);
});
