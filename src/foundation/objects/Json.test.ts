/*
 * Tests the text of requests: repeated objects, views for the server and the Base64 form.
 */
import { expect, test } from "vitest";
import { decodeBase64 } from "../../platform/base64.js";
import { buildBase64, buildParamJSon } from "./Json.js";

test("a request's text writes each object once, at its first place", () => {
  const child: Record<string, unknown> = { Name: "é" };
  const parent = { A: child, B: child, List: [child, 1], When: new Date(0) };
  child.Parent = parent;
  // A repeated object is left out as a member (`B`, `Parent`) but becomes null in a list, which
  // keeps the positions.
  expect(buildParamJSon(parent)).toBe('{"A":{"Name":"é"},"List":[null,1],"When":"1970-01-01T00:00:00.000Z"}');
});

test("an object's view for the server replaces it, its own members included, unless asked otherwise", () => {
  const inner = { _secret: 1, jsonReplacer: () => ({ Id: 2 }) };
  const outer = { _secret: 3, inner, jsonReplacer: () => ({ Inner: inner }) };
  // `inner` was already written inside the view of `outer`, hence the null.
  expect(buildParamJSon([outer, inner])).toBe('[{"Inner":{"Id":2}},null]');
  expect(buildParamJSon(outer, false)).toBe('{"_secret":3,"inner":{"_secret":1}}');
});

test("the Base64 form holds any text, one byte a character", () => {
  const base64 = buildBase64({ Name: "Cœur d’été, 5 €" });
  // The code of "é" is below 256, so it stays unescaped.
  expect(decodeBase64(base64)).toBe('{"Name":"C\\u0153ur d\'été, 5 \\u20ac"}');
});
