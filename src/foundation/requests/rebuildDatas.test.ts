/*
 * Checks that received data become instances of the requested class, that a repeated record is
 * shared, and that a wrong shape is refused.
 */
import { expect, test } from "vitest";
import { CtorMappingInfoObject } from "../../records/core/CtorMappingInfo.js";
import { ModelObject } from "../model/ModelObject.js";
import { rebuildDatas } from "./rebuildDatas.js";

class Hp extends ModelObject {
  Id: string | null = null;
}

class Rdv extends ModelObject {
  Hp: Hp | null = null;

  override ctorMappings() {
    return { Hp: new CtorMappingInfoObject(Hp) };
  }
}

test("a record that several items of a list hold is one instance", () => {
  const [first, none, second] = rebuildDatas([{ Hp: { Id: "1" } }, null, { Hp: { Id: "1" } }], [Rdv]) ?? [];
  expect(first?.Hp).toBeInstanceOf(Hp);
  // Both items hold an `Hp` with Id 1, and one identity table serves the whole list.
  expect(second?.Hp).toBe(first?.Hp);
  expect(none).toBeNull();
});

test("plain values stay, and dates are read", () => {
  expect(rebuildDatas(3, Number)).toBe(3);
  // Months count from 0, so 0 is January.
  expect(rebuildDatas(["2024-01-05"], [Date])).toEqual([new Date(2024, 0, 5)]);
  expect(() => rebuildDatas("demain", Date)).toThrow("Impossible d'obtenir une date à partir de demain");
});

// An object where a list is expected, then the reverse.
test.each([
  [{}, [Rdv] as const],
  [[{}], Rdv],
])("%j is no %o", (data, type) => {
  expect(() => rebuildDatas(data, type)).toThrow(/^Le paramètre est de type/);
});
