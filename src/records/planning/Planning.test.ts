/*
 * These tests cover the planning's slots, the day that groups them, the locks on invoiced days and
 * the rebuilding of inconsistent dates. The synchronization cases run against a server double that
 * answers the first save only, so the number of requests shows whether the slot took the answer as
 * matching its own state.
 */
import { expect, test } from "vitest";
import { configure } from "../../../test/configure.fixture.js";
import { ePlanningStatus } from "../../codes/planning/ePlanningStatus.js";
import { ePlanningType } from "../../codes/planning/ePlanningType.js";
import { UserType } from "../../codes/products/UserType.js";
import { buildWithProperties } from "../../foundation/model/Prototype.js";
import { ResultStatus } from "../../foundation/requests/ResultStatus.js";
import { ServerDouble } from "../../foundation/requests/ServerDouble.fixture.js";
import { InconsistentPlanningItem } from "./InconsistentPlanningItem.js";
import { Planning } from "./Planning.js";
import { PlanningDay } from "./PlanningDay.js";
import { PlanningLockManager } from "./PlanningLockManager.js";

const { Unknown, Morning, Afternoon, Evening } = ePlanningType;
/**
 * Without values, a slot is a morning one with the status None.
 */
const slot = (values: Partial<Planning> = {}) => Object.assign(new Planning(), values);

// One save means that the echo matched, two that the slot was sent again. A deleted slot is
// expected to be missing from the answer, whereas any other missing slot is lost. A pair never set
// is undefined here and null in the echo, which must count as equal.
test.each([
  ["a deleted slot", { Status: ePlanningStatus.Delete }, [], 1],
  ["a lost slot", { HpExecuteId: "a" }, [], 2],
  ["the same pair", { HpExecuteId: "a" }, [{ HpExecuteId: "a" }], 1],
  ["another pair", { HpExecuteId: "a" }, [{ HpExecuteId: "b" }], 2],
  ["no pair", {}, [{ HpExecuteId: null }], 1],
])("the echo of %s", (_name, values, echoes, saves) => {
  const server = ServerDouble.install();
  slot(values).sync();
  const Item = echoes.map((echo) => ({ Id: "1", TimeStampDatas: "v1", Status: ePlanningStatus.None, ...echo }));
  server.sent[0]?.reply({ Status: ResultStatus.Success, Item });
  expect(server.sent.map(({ url }) => url)).toEqual(Array(saves).fill("Planning/SavePlannings"));
});

test("a day has one slot of each of the four types", () => {
  // Both slots have the default type, so the second collides with the first.
  expect(() => new PlanningDay([slot(), slot()])).toThrow("plusieurs Planning de type Matin");
  // The number is checked before the types, so five morning slots are refused for being too many.
  expect(() => new PlanningDay(Array.from({ length: 5 }, () => slot()))).toThrow("4 Planning");
  expect(() => new PlanningDay().getSlot(Unknown)).toThrow("KelmEnums.ePlanningType (0)");
});

test("a day shows who works its slots", () => {
  const morning = slot({ Date: new Date(2024, 2, 10, 8), hpInitials: "M.DU", isInactiveHp: true, hpColor: "red" });
  const day = new PlanningDay([morning]);
  const evening = slot({ Type: Evening, holderHpColor: "blue" });
  day.updatePlanning(Evening, evening);
  // The day began with a slot at 8:00; the evening slot receives that date cut back to midnight.
  expect(evening.Date).toEqual(new Date(2024, 2, 10));
  expect([day.getSlotTitle(Morning), day.getSlotTitle(Afternoon)]).toEqual(["Matin - M.DU -Inactif", "Après-midi"]);
  // The morning slot has no holder's colour and so no underline, and the empty permanency slot is
  // transparent.
  expect([day.getMorningStyle(), day.getMorningStyle(true), day.getEveningStyle(true), day.getPermStyle()]).toEqual([
    "background-color: red;",
    "",
    "border-bottom: solid 5px blue;",
    "background-color: transparent;",
  ]);
});

test("the invoiced days are locked for a user who may only read", () => {
  const locks = new PlanningLockManager(new Date(2024, 2, 10));
  // At 23:00 the day is still the last invoiced one, so the hour mustn't count in the comparison.
  const lateEvening = new Date(2024, 2, 10, 23);
  expect(locks.isDayLocked(lateEvening)).toBe(false);
  // The same lock manager changes its answer, so it can't keep the user's type from its creation.
  configure({ logedUserType: UserType.TarvoTempsLibre });
  expect(locks.getLockIcon(lateEvening)).toContain("Verrouillé");
  expect(locks.isDayLocked(new Date(2024, 2, 11))).toBe(false);
  // On a locked day, only a slot that is already stored is locked.
  expect([true, false].map((stored) => locks.isPartOfDayLocked(stored, lateEvening))).toEqual([true, false]);
});

test("inconsistent days are rebuilt as dates", () => {
  // A text with a time but no zone is read as local time, which the expected date uses as well.
  const item = buildWithProperties({ Dates: ["2024-03-10T00:00:00"] }, InconsistentPlanningItem);
  expect(item.Dates).toEqual([new Date(2024, 2, 10)]);
});
