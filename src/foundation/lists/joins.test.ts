/*
 * Runs all eight joins over the same two lists and compares the exact rows, so order, numbering
 * and the treatment of unmatched items are fixed together. Further tests cover key equality, null
 * items, a custom comparison and the joining of texts.
 */
import { expect, test } from "vitest";
import {
  fullGroupJoin,
  fullJoin,
  innerGroupJoin,
  innerJoin,
  joinString,
  leftGroupJoin,
  leftJoin,
  rightGroupJoin,
  rightJoin,
} from "./joins.js";

/**
 * AMI occurs twice on each side, AIS only on the left and IK only on the right, so every kind of
 * match and gap appears.
 */
const lines = ["AMI:1", "AIS:2", "AMI:3"];
const rates = ["AMI=a", "IK=b", "AMI=c"];
const codeOf = (text: string) => text.split(/[:=]/, 1)[0];
/**
 * A group is an array, which the template writes with commas: "AMI=a,AMI=c" is one row of a group
 * join, not two.
 */
const show = (left: string | null, right: string | string[] | null, i: number) => `${i} ${left} ${right}`;

// The index counts the finished rows, after pairs are flattened and unmatched right items
// appended, so it runs on without gaps.
test.each([
  ["innerJoin", innerJoin, ["0 AMI:1 AMI=a", "1 AMI:1 AMI=c", "2 AMI:3 AMI=a", "3 AMI:3 AMI=c"]],
  ["leftJoin", leftJoin, ["0 AMI:1 AMI=a", "1 AMI:1 AMI=c", "2 AIS:2 null", "3 AMI:3 AMI=a", "4 AMI:3 AMI=c"]],
  ["rightJoin", rightJoin, ["0 AMI:1 AMI=a", "1 AMI:1 AMI=c", "2 AMI:3 AMI=a", "3 AMI:3 AMI=c", "4 null IK=b"]],
  [
    "fullJoin",
    fullJoin,
    ["0 AMI:1 AMI=a", "1 AMI:1 AMI=c", "2 AIS:2 null", "3 AMI:3 AMI=a", "4 AMI:3 AMI=c", "5 null IK=b"],
  ],
  ["innerGroupJoin", innerGroupJoin, ["0 AMI:1 AMI=a,AMI=c", "1 AMI:3 AMI=a,AMI=c"]],
  ["leftGroupJoin", leftGroupJoin, ["0 AMI:1 AMI=a,AMI=c", "1 AIS:2 null", "2 AMI:3 AMI=a,AMI=c"]],
  ["rightGroupJoin", rightGroupJoin, ["0 AMI:1 AMI=a,AMI=c", "1 AMI:3 AMI=a,AMI=c", "2 null IK=b"]],
  ["fullGroupJoin", fullGroupJoin, ["0 AMI:1 AMI=a,AMI=c", "1 AIS:2 null", "2 AMI:3 AMI=a,AMI=c", "3 null IK=b"]],
])("%s", (_name, join, results) => {
  expect(join(lines, rates, codeOf, codeOf, show)).toEqual(results);
});

test("keys join by their contents, a missing one only with its like", () => {
  const join = (left: unknown, right: unknown) =>
    innerJoin(
      [{ left }],
      [{ right }],
      (x) => x.left,
      (x) => x.right,
      () => 1,
    );
  // Each result is [1] for a match and [] for none, as the joined lists have one item each.
  expect([join(new Date(0), new Date(0)), join({ a: 1 }, { a: 1 }), join(null, null)]).toEqual([[1], [1], [1]]);
  expect([join(1, "1"), join(null, 0), join(new Date(0), new Date(1))]).toEqual([[], [], []]);
  expect([join(null, undefined).length, join(undefined, null).length]).toEqual([1, 1]);
});

// All items share one key, so only the null rules decide. In the left join the null left item is
// skipped, while "a" meets both null and "b". In the right join the null left item stays, but the
// null right item is filtered out.
test.each([
  ["inner", innerJoin, ["ab"]],
  ["left", leftJoin, ["anull", "ab"]],
  ["right", rightJoin, ["nullb", "ab"]],
  ["full", fullJoin, ["nullnull", "nullb", "anull", "ab"]],
])("null items take part where the %s join keeps that side", (_name, join, results) => {
  const sameKey = () => 1;
  expect(join([null, "a"], [null, "b"], sameKey, sameKey, (left, right) => `${left}${right}`)).toEqual(results);
});

// The right items are grouped by exact key before the custom comparison is asked. "A" and "a"
// therefore form two groups that both match the left "a", and the lookup of a single group throws.
test("a looser comparison must not lead to two groups", () => {
  const isSameLetter = (left: string, right: string) => left.toLowerCase() === right.toLowerCase();
  const join = (rightItems: string[]) => innerJoin(["a"], rightItems, String, String, (l, r) => l + r, isSameLetter);
  expect(join(["A", "b"])).toEqual(["aA"]);
  expect(() => join(["A", "a"])).toThrow("La méthode SingleOrDefault ne peut retourner que 1 élément");
});

// The last separator appears only from two texts on, and the ordinary one only from three.
test.each([
  [[], ""],
  [["Anne"], "Anne"],
  [["Anne", "Marc"], "Anne et Marc"],
  [["Anne", "Marc", "Paul"], "Anne, Marc et Paul"],
])("%j reads %j", (names, text) => {
  expect(joinString(names, ", ", " et ")).toBe(text);
});
