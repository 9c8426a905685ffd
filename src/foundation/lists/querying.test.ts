/*
 * Checks grouping, and the list queries that depend on when two keys or items count as the same.
 * Dates compare by instant throughout; records compare by content as grouping keys, but by
 * identity in contains.
 */
import { expect, test } from "vitest";
import { groupBy } from "./groupBy.js";
import { all, contains, distinct, selectMany, toDictionary, union } from "./querying.js";

const noon = (day: number) => new Date(2024, 0, day, 12);

test("groups come in the order of their first keys, which compare by value", () => {
  const keys = [
    1,
    noon(1),
    "1",
    { day: noon(1), patient: "p" },
    noon(1),
    1,
    { patient: "p", day: noon(1) },
    null,
    null,
  ];
  // The value selector looks up each key's position by identity, so equal dates built separately
  // show as 1 and 4, while the repeated 1 gives 0 twice and the repeated null 7 twice.
  const groups = groupBy(
    keys,
    (key) => key,
    (key) => keys.indexOf(key),
  );
  expect(groups.map(({ key, items }) => [key, items])).toEqual([
    [1, [0, 0]],
    [noon(1), [1, 4]],
    ["1", [2]],
    [keys[3], [3, 6]],
    [null, [7, 7]],
  ]);
  // A Map would find NaN again, so groupBy never stores it there, and each NaN opens a group of
  // its own.
  expect(groupBy([Number.NaN, Number.NaN], (key) => key)).toHaveLength(2);
});

test("distinct keeps the first item of each key, and union does so over two lists", () => {
  const acts = [
    { code: "AMI", rank: 1 },
    { code: "AIS", rank: 2 },
    { code: "AMI", rank: 3 },
  ];
  // The act with rank 3 is dropped because its code already occurred with rank 1.
  expect(distinct(acts, (act) => act.code)).toEqual(acts.slice(0, 2));
  expect(union([noon(1), noon(2)], [noon(2), noon(3)])).toEqual([noon(1), noon(2), noon(3)]);
});

test("an empty list matches nothing", () => {
  // An empty list gives false even for a predicate that accepts everything, unlike the platform's
  // every, which gives true.
  expect([all([], () => true), all([1, 2], (n) => n > 0), all([1, 2], (n) => n > 1)]).toEqual([false, true, false]);
});

test("a list contains a date of the same instant, but no copy of an object", () => {
  expect([contains([noon(1)], noon(1)), contains([{ a: 1 }], { a: 1 })]).toEqual([true, false]);
});

test("selected lists become one, where a missing one adds nothing", () => {
  const lists = [{ codes: ["AMI", "AIS"] }, { codes: null }, { codes: ["AMX"] }];
  expect(selectMany(lists, (list) => list.codes)).toEqual(["AMI", "AIS", "AMX"]);
});

// The keys here are "MI" and "IS" and the values the code lengths, so "IS" yields 3. A repeated
// key throws instead of overwriting the earlier entry.
test("a dictionary refuses a second item of the same key", () => {
  expect(
    toDictionary(
      ["AMI", "AIS"],
      (code) => code.slice(1),
      (code) => code.length,
    ).get("IS"),
  ).toBe(3);
  expect(() => toDictionary(["AMI", "AMI"], (code) => code)).toThrow(
    "La clé existe déjà dans le dictionnaire (clé : AMI)",
  );
});

test("an unset key is the same as null, whichever comes first", () => {
  // The first of the two unset items is kept, here null. Zero and the empty string are keys of
  // their own.
  expect(distinct([null, undefined, 0, ""])).toEqual([null, 0, ""]);
  expect(distinct([undefined, null])).toHaveLength(1);
});
