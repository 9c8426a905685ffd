/*
 * Runs the input checks of a codification row, each case altering a valid row and naming the
 * property that must be reported. A property of null means that the row is accepted.
 */
import { expect, test, vi } from "vitest";
import { isEmptyDate } from "../../foundation/dates/arithmetic.js";
import { AmoCodification } from "./AmoCodification.js";

/**
 * The caisse "000" is valid here because the centre isn't zero as well.
 */
const valid = { Name: "RAM", RegimeCode: "03", CaisseCode: "000", CentreCode: "0001", RecipientCode: "015" };

test.each<[Partial<AmoCodification>, string | null, string?]>([
  [{}, null],
  [{ RegimeCode: "99", CaisseCode: "001", CentreCode: "0000" }, null],
  [{ Name: "", RegimeCode: "" }, "Name", "Le nom de l'organisme n'a pas été saisi."],
  [{ RegimeCode: null }, "RegimeCode", "n'a pas été saisi"],
  [{ RegimeCode: "3" }, "RegimeCode", "sur 2 chiffres"],
  [{ RegimeCode: "01" }, "RegimeCode", "ne peut valoir que 03 ou 99."],
  [{ CaisseCode: "" }, "CaisseCode", "n'a pas été saisi"],
  [{ CaisseCode: "75" }, "CaisseCode", "sur 3 chiffres"],
  [{ CentreCode: "" }, "CentreCode", "n'a pas été saisi"],
  [{ CentreCode: "001" }, "CentreCode", "sur 4 chiffres"],
  [{ CentreCode: "0000" }, "CaisseCode", "ne peuvent pas tous les 2"],
  [{ RecipientCode: "" }, "RecipientCode", "n'a pas été saisi"],
  [{ RecipientCode: "00" }, "RecipientCode", "ne peut pas valoir 00."],
  [{ RecipientCode: "15" }, "RecipientCode", "sur 3 chiffres"],
])("%j is wrong in %s", (fields, property, message) => {
  // Where a case has two faults, as with the empty name and regime, the expected property shows
  // which check comes first.
  const row = Object.assign(new AmoCodification(), valid, fields);
  const callback = vi.fn();
  row.validateInputs(callback);
  expect(callback.mock.calls).toMatchObject([[{ success: !property, invalidModelProperty: property }]]);
  if (message) expect(callback.mock.lastCall?.[0].invalidMsgBoxInfo.message).toContain(message);
  // The edition date is set only on an accepted row; a refused one keeps its empty date.
  expect(isEmptyDate(row.EditionDate)).toBe(property !== null);
});
