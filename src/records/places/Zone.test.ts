/*
 * These tests check a tour's validation, initials and label against the fixture's tour "nord",
 * whose priority is 1.
 */
import { expect, test, vi } from "vitest";
import { aZone } from "./places.fixture.js";

// 0 and 1000 lie just outside the accepted range, 1 and 999 on its edges. A name made of one space
// counts as filled in.
test.each([
  [{ Name: "" }, "Name", "Veuillez indiquer un nom à cette tournée."],
  [
    { PriorityLevel: null },
    "PriorityLevel",
    "Veuillez indiquer le niveau de priorité de cette tournée par rapport aux autres.",
  ],
  [{ PriorityLevel: 0 }, "PriorityLevel", "Veuillez indiquer un niveau de priorité supérieur ou égal à 1."],
  [{ PriorityLevel: 1000 }, "PriorityLevel", "Veuillez indiquer un niveau de priorité inférieur ou égal à 999."],
  [{ PriorityLevel: 1, Name: " " }, null, undefined],
  [{ PriorityLevel: 999 }, null, undefined],
])("a tour with %j is refused for %s", (values, property, message) => {
  const done = vi.fn();
  aZone(values).validateInputs(done);
  const result = done.mock.lastCall?.[0];
  // A null property stands for a valid tour, hence `!property` as the expected success.
  expect([result.success, result.invalidModelProperty, result.invalidMsgBoxInfo?.message]).toEqual([
    !property,
    property,
    message,
  ]);
});

// "a  b" has two spaces, so its second word is empty and only the A remains. Stored initials keep
// their case.
test.each([
  [{ Name: "Tournée nord" }, false, "TN"],
  [{ Name: "nord" }, false, "NO"],
  [{ Name: "a  b" }, false, "A"],
  [{ Name: null }, false, ""],
  [{ Initials: "x1" }, false, "x1"],
  [{ Initials: "x1" }, true, "NO"],
])("the initials of %j (stored ones ignored: %s) are %j", (values, ignore, initials) => {
  expect(aZone(values).getInitialsOrDefault(ignore)).toBe(initials);
});

test("the priority follows the name, which is encoded where the text is markup", () => {
  const zone = aZone({ Name: "A & B", PriorityLevel: 3 });
  expect(zone.getNameAndPriorityLevelText(false)).toBe("A & B (priorité 3)");
  expect(zone.getNameAndPriorityLevelText(true)).toBe("A &amp; B<br/>(priorité 3)");
  // Level 0 means no priority, so neither the line break nor the bracket appears.
  expect(aZone({ PriorityLevel: 0 }).getNameAndPriorityLevelText(true)).toBe("nord");
});
