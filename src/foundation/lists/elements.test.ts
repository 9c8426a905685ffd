/*
 * Pins down how the element finders choose an item, and what they do when none or too many match.
 * The tests share one list in which two acts have equal contents, so some checks need identity
 * rather than equality. The failures are compared by their French messages, which tell an empty
 * list from a filter without a match.
 */
import { expect, test } from "vitest";
import { first, firstOrDefault, last, lastOrDefault, single, singleOrDefault } from "./elements.js";

const acts = [{ code: "AMI" }, { code: "AIS" }, { code: "AMI" }];
const [ami, ais, otherAmi] = acts;
const isAmi = (act: { code: string }) => act.code === "AMI";
const isMissing = (act: { code: string }) => act.code === "";

test("the first, the last and the only one", () => {
  expect([first(acts), first(acts, (act) => !isAmi(act)), last(acts), last(acts, isAmi)]).toEqual([
    ami,
    ais,
    otherAmi,
    otherAmi,
  ]);
  // The first and the third act have equal contents, so toEqual above would accept either; toBe
  // proves that the search ran from the end.
  expect(last(acts, isAmi)).toBe(otherAmi);
  expect([single([ais]), single(acts, (act) => !isAmi(act))]).toEqual([ais, ais]);
});

test("the default stands in where nothing matches, but not for an item that is null", () => {
  for (const find of [firstOrDefault, lastOrDefault, singleOrDefault]) {
    expect([find([], "none"), find(acts, "none", isMissing)]).toEqual(["none", "none"]);
    // Whether something was found is decided by index or count, not by the item's value, so a
    // matching null is returned instead of "none".
    expect([find([null], "none"), find([1, null], "none", (item) => item === null)]).toEqual([null, null]);
  }
});

// When run, an explicit undefined triggers the parameter's default and the first item comes back.
// The guard is the type check: the directive itself becomes an error once the call compiles.
test("an undefined predicate, which would mean every item, doesn't compile", () => {
  // @ts-expect-error
  expect(first(acts, undefined)).toBe(ami);
});

// Each call is wrapped in a function so that it throws inside the expectation. An empty list is
// reported as such even with a predicate. The doubled list holds four matches, yet the message
// says 2, because the filtered search stops at the second.
test.each([
  [() => first([]), "Aucun élément à retourner par la méthode first : la séquence est vide."],
  [() => last([], isAmi), "Aucun élément à retourner par la méthode last : la séquence est vide."],
  [() => single([]), "Aucun élément à retourner par la méthode single : la séquence est vide."],
  [
    () => first(acts, isMissing),
    "La méthode first doit retourner 1 élément alors que la séquence filtrée par la fonction n'en contient aucun.",
  ],
  [
    () => single(acts, isMissing),
    "La méthode Single doit retourner 1 élément alors que la séquence filtrée par la fonction en contient 0.",
  ],
  [
    () => single(acts),
    "La méthode Single ne peut retourner que 1 élément alors que la séquence en contient au moins 3.",
  ],
  [
    () => singleOrDefault([...acts, ...acts], null, isAmi),
    "La méthode SingleOrDefault ne peut retourner que 1 élément alors que la séquence filtrée par la fonction en contient 2.",
  ],
])("%s fails", (find, message) => {
  expect(find).toThrow(message);
});
