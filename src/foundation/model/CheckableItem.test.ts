/*
 * Rebuilds rows from received objects and looks at the state that the constructor's defaults and
 * the final mapping step leave together.
 */
import { expect, test } from "vitest";
import { CheckableItem } from "./CheckableItem.js";
import { buildWithProperties } from "./Prototype.js";

// Only a received null unlocks a row: a message that is left out keeps the constructor's empty
// text, which counts as one.
test.each([
  [{}, true],
  [{ isLocked: false, lockedMessage: "" }, true],
  [{ isLocked: null, lockedMessage: null, groupId: null, isChecked: null }, false],
])("a row received as %j is locked: %s", (received, isLocked) => {
  const row = buildWithProperties(received, CheckableItem);
  expect(row).toMatchObject({ isLocked, lockedMessage: "", groupId: 0, isChecked: false, isCheckable: false });
});
