/*
 * Tests deep equality, hash codes and copying together, since equal contents must also give equal
 * hash codes. The cases mix plain data, class instances with computed members and methods,
 * observable objects, cycles and dictionaries.
 */
import fc from "fast-check";
import { expect, test } from "vitest";
import { ObservableArray } from "../../platform/ObservableArray.js";
import { ObservableObject } from "../../platform/ObservableObject.js";
import { distinct } from "../lists/querying.js";
import { Hash } from "./Hash.js";
import { copyProperties, getHashCode, isEquals } from "./Objects.js";

/**
 * Has one member of each sort: fields, a computed member and a method.
 */
class Act {
  constructor(
    public Price: number | null = null,
    public Codes: string[] = [],
  ) {}
  get total() {
    return (this.Price ?? 0) * 2;
  }
  print() {
    return "";
  }
}

const now = new Date();

// The plain object with `total: 2` matches Act's fields and computed member but lacks `print`, so
// it differs. With a `print` of its own it is equal, as functions all count as equal.
test.each<[first: unknown, second: unknown, equal: boolean]>([
  [null, undefined, true],
  [0, "0", false],
  [0, null, false],
  [Number.NaN, Number.NaN, false],
  [now, new Date(now), true],
  [now, now.getTime(), false],
  [now, {}, false],
  [[1, [2]], [1, [2]], true],
  [[1, 2], [1, 2, 3], false],
  [[], {}, false],
  [{ A: 1, B: null }, { A: 1 }, true],
  [{ A: 1 }, { A: "1" }, false],
  [{ A: 1 }, { A: 1, B: 2 }, false],
  [{ A: [{ B: 1 }] }, { A: [{ B: 2 }] }, false],
  [() => 1, () => 2, true],
  [() => 1, {}, false],
  [new Act(1, ["AMI"]), new Act(1, ["AMI"]), true],
  [new Act(1, ["AMI"]), new Act(1, ["AIS"]), false],
  [new Act(1), { Price: 1, Codes: [], total: 2 }, false],
  [new Act(1), { Price: 1, Codes: [], total: 2, print() {} }, true],
  [new ObservableArray([1]), [1], true],
  [new ObservableObject(), new ObservableObject(), false],
])("%j and %j are equal: %j", (first, second, equal) => {
  // Compares both ways round, because the result mustn't depend on which side has the extra
  // member.
  expect([isEquals(first, second), isEquals(second, first)]).toEqual([equal, equal]);
});

test("a copy is equal to its source and has its hash code, whatever the order of its fields", () => {
  fc.assert(
    fc.property(fc.dictionary(fc.string(), fc.jsonValue()), (source) => {
      const copy = Object.fromEntries(Object.entries(structuredClone(source)).reverse());
      expect(isEquals(source, copy)).toBe(true);
      // The hashes of the members are summed, so their order has no effect.
      expect(getHashCode(copy)).toBe(getHashCode(source));
    }),
  );
});

test("hash codes are those of the other builds of the engine", () => {
  // The text gives 96354 and its type name "string" gives -891985903, which add up to this.
  expect(getHashCode("abc")).toBe(-891889549);
  expect([getHashCode(undefined), getHashCode(() => 1)]).toEqual([0, 0]);
  // Neither null nor a date has entries to hash, so only the type name "object" counts.
  expect(getHashCode(null)).toBe(getHashCode(now));
});

test("copying shares children, computes members and leaves functions behind", () => {
  const source = Object.assign(new Act(3, ["AMI"]), { onChange: () => 1 });
  const target: Record<string, unknown> = {};
  // `onChange` is a field of the source, yet it is left out as its value is a function.
  expect(copyProperties(source, target)).toEqual(["Price", "Codes", "total"]);
  expect(target).toEqual({ Price: 3, Codes: ["AMI"], total: 6 });
  expect(target.Codes).toBe(source.Codes);

  const act = new Act();
  // `total` can only be read on an Act, so setting it has no effect and doesn't throw; it follows
  // from the copied price. `Codes` is both named and excluded, and the exclusion wins.
  copyProperties(source, act, ["Price", "total", "Codes"], ["Codes"]);
  expect(act).toEqual(new Act(3));
});

test("records whose children point back to them are compared by their contents", () => {
  const invoice = (amount: number) => {
    const parent = { Items: [] as object[] };
    // The item points back to its parent. When the comparison meets the same two parents again it
    // takes them as equal, which ends the cycle and leaves `Amount` to decide.
    parent.Items.push({ Invoice: parent, Amount: amount });
    return parent;
  };
  expect([isEquals(invoice(1), invoice(1)), isEquals(invoice(1), invoice(2))]).toEqual([true, false]);
  expect(distinct([invoice(1), invoice(2), invoice(1)])).toHaveLength(2);
});

test("dictionaries are equal when their keys and values are", () => {
  const hash = (key: string, value: number) => {
    const dictionary = new Hash<string, number>();
    dictionary.add(key, value);
    return dictionary;
  };
  const others = [hash("a", 1), hash("b", 1), hash("a", 2)];
  // The Map inside each Hash is compared as a list of entries, so a different key or value is
  // enough to differ.
  expect(others.map((other) => isEquals(hash("a", 1), other))).toEqual([true, false, false]);
});
