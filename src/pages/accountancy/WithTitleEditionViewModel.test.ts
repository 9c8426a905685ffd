/*
 * Checks the French popup titles that the edit mode, the noun, its gender and the record's number
 * make together. A small subclass supplies these parts, and each case reads the finished title
 * from uiGetTitle.
 */
import { expect, test } from "vitest";
import { eEditableListAction } from "../../codes/dialogs/eEditableListAction.js";
import { InvalidEnumException } from "../../foundation/exceptions/InvalidEnumException.js";
import { WithTitleEditionViewModel } from "./WithTitleEditionViewModel.js";

const { New, Edit, Consult, Copy, Delete } = eEditableListAction;

function titleOf(editMode: eEditableListAction, noun: string, isMale: boolean, number: string | null) {
  class Titled extends WithTitleEditionViewModel {
    isMale = () => isMale;
    getEditableObjectName = () => noun;
    override getNumber = () => number;
  }
  return Object.assign(new Titled(null, Object), { editMode }).uiGetTitle();
}

// A new record's title leaves its number out, so "512" doesn't show in "Nouveau compte". An empty
// number is dropped like null, without a dangling "n°".
test.each([
  [New, "compte", true, "512", "Nouveau compte"],
  [New, "exercice", true, null, "Nouvel exercice"],
  [New, "immobilisation", false, null, "Nouvelle immobilisation"],
  [Edit, "compte", true, "512", "Modification du compte n° 512"],
  [Consult, "exercice", true, "", "Consultation de l'exercice"],
  [Copy, "recette", false, null, "Duplication de la recette"],
])("mode %s of a %s", (mode, noun, isMale, number, title) => {
  expect(titleOf(mode, noun, isMale, number)).toBe(title);
});

test("a mode without a popup has no title", () => {
  expect(() => titleOf(Delete, "compte", true, null)).toThrow(InvalidEnumException);
});
