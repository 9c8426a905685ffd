/*
 * Tests that plain functions handed over as objects become methods of one class, and that a name
 * already taken is refused while the class is being built.
 */
import { expect, test } from "vitest";
import { buildParamJSon } from "../objects/Json.js";
import { ModelObject } from "./ModelObject.js";
import { toObservable } from "./Observable.js";
import { WithOperations } from "./WithOperations.js";

function total(this: Bill): number {
  return this.Amounts.reduce((sum, amount) => sum + amount, 0);
}

function isFree(this: Bill): boolean {
  return this.total() === 0;
}

class Bill extends WithOperations(ModelObject, { total }, { isFree }) {
  Amounts = [3, 4];
}

test("operations of several files call each other, also on an observable copy, and don't travel", () => {
  const bill = toObservable(new Bill());
  expect([bill.total(), bill.isFree()]).toEqual([7, false]);
  // The operations sit on the prototype, so only the field `Amounts` reaches the text.
  expect(JSON.parse(buildParamJSon(bill))).toEqual({ Amounts: [3, 4] });
});

test.each([
  ["another file", () => WithOperations(ModelObject, { total }, { total })],
  ["the base", () => WithOperations(Bill, { total })],
])("a name that %s has already is refused", (_, build) => {
  // `build` is passed uncalled, since WithOperations itself throws.
  expect(build).toThrow("L'opération « total » existe déjà.");
});
