/*
 * Tests which keys the dictionary takes as the same, the order it keeps and the calls it refuses.
 */
import { expect, test } from "vitest";
import { Hash } from "./Hash.js";

/**
 * A new instance on each call, so a match can't come from identity.
 */
const day = () => new Date(2020, 0, 6);

test("dates are keys by their instant and keep the first instance; other keys match only themselves", () => {
  const hash = new Hash<unknown, unknown>();
  const first = day();
  hash.add(first, "a");
  hash.set(day(), "b");
  // The null value shows below that a present key gives its own value, not the default 7.
  hash.add(1, null);
  hash.add({}, "object");

  expect(hash.get(day())).toBe("b");
  expect(hash.getKeys()[0]).toBe(first);
  // This `{}` is another object than the one added, and "1" isn't 1.
  expect([1, "1", {}].map((key) => hash.containsKey(key))).toEqual([true, false, false]);
  expect([hash.getOrDefault(1, 7), hash.getOrDefault("1", 7)]).toEqual([null, 7]);
});

test("a removed pair leaves the others in their order, and a present key keeps its place", () => {
  const hash = new Hash<string, number>();
  for (const key of ["a", "b", "c"]) hash.setOrAdd(key, 0);
  hash.remove("b");
  // Removing a missing key does nothing.
  hash.remove("x");
  hash.setOrAdd("a", 1);
  expect([hash.getKeys(), hash.getValues(), hash.length]).toEqual([["a", "c"], [1, 0], 2]);
});

test("a key that is null, taken or missing is refused and changes nothing", () => {
  const hash = new Hash<string | null, number>();
  hash.add("a", 1);
  expect(() => hash.add("a", 2)).toThrow("La clé existe déjà dans le dictionnaire (clé : a)");
  expect(() => hash.set("b", 2)).toThrow("La clé n'existe pas dans le dictionnaire (clé : b)");
  expect(() => hash.get("b")).toThrow("La clé n'a pas été trouvée (clé : b)");
  expect(() => hash.containsKey(null)).toThrow("Le paramètre « key » a une valeur null.");
  // The refused `add` left the first value in place.
  expect(hash.getValues()).toEqual([1]);
});
