/*
 * Checks what a rejected promise shows and how the promise returned for it settles.
 * `errorDisplay.show` is replaced by a stub that keeps the error and answers at once, so awaiting
 * the call doesn't hang.
 */
import { afterEach, beforeEach, expect, test } from "vitest";
import { showCatchedReasonAsException } from "./showCatchedReasonAsException.js";
import { errorDisplay } from "./showError.js";

/**
 * Kept to be put back after a test, since `errorDisplay` is one object shared by its importers.
 */
const { show } = errorDisplay;
let shown: unknown;

beforeEach(() => {
  errorDisplay.show = (error, callback) => {
    shown = error;
    callback?.();
  };
});
afterEach(() => {
  errorDisplay.show = show;
});

test("any error is shown as it is, so that its message isn't lost", async () => {
  const error = new RangeError("Invalid array length");
  await showCatchedReasonAsException(error);
  expect(shown).toBe(error);
});

// Plain values are quoted and a text gets its own quotation marks, while objects are named by
// their constructor. Null counts as a value, although its `typeof` is "object".
test.each([
  [42, "de valeur « 42 »"],
  ["non", 'de valeur « "non" »'],
  [null, "de valeur « null »"],
  [{}, "de type « Object »"],
])("the reason %j is described", async (reason, description) => {
  await showCatchedReasonAsException(reason);
  expect(shown).toMatchObject({
    name: "NotImplementedException",
    message: `Le traitement de la raison du rejet ${description} du Promise n'est pas implémenté.\n`,
  });
});

// The stub throws inside the promise's executor, which turns the throw into a rejection.
test("where the display throws the error again, the promise is rejected with it", async () => {
  errorDisplay.show = (error) => {
    throw error;
  };
  const error = new Error("e");
  await expect(showCatchedReasonAsException(error)).rejects.toBe(error);
});
