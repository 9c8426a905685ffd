/*
 * Checks that the text of a line depends on both its kind and the type of its account. The cheque
 * treasury gets the wording for cheques, whether its type comes as a number or as a text; another
 * type or none gets the wording for movements.
 */
import { expect, test } from "vitest";
import { eAccountType } from "../eAccountType.js";
import { eTransferType, eTransferTypeHelper } from "./eTransferType.js";

const { NotPointedOrDeposedToTransfer, TransferedToRemove } = eTransferType;
const { BankTreasury, CheckTreasury } = eAccountType;

// A page's list keeps a number as a text.
test.each([
  [NotPointedOrDeposedToTransfer, CheckTreasury, "Chèque non déposé"],
  [TransferedToRemove, `${CheckTreasury}`, "Chèque transféré et déposé"],
  [TransferedToRemove, `${BankTreasury}`, "Mouvement transféré et pointé"],
  [NotPointedOrDeposedToTransfer, undefined, "Mouvement non pointé"],
])("a line of kind %i, of an account of type %j", (kind, accountType, text) => {
  // The cast lets the texts and undefined of the table through, which the declared parameter type
  // would refuse in part.
  expect(eTransferTypeHelper.toText(kind, accountType as eAccountType)).toBe(text);
});
