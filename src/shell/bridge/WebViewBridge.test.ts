/*
 * Checks the text and identifier that callHandler gives to NativeHost, then plays the host by
 * calling invokeCallback with the identifiers it captured. A new bridge for each test restarts the
 * numbering at 1.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { WebViewBridge } from "./WebViewBridge.js";

const handle = vi.fn();
let bridge: WebViewBridge;

beforeEach(() => {
  handle.mockReset();
  vi.stubGlobal("NativeHost", { handle });
  bridge = new WebViewBridge();
});

/**
 * JSON.stringify calls toJSON before the replacer, which then swaps the model for the result of
 * jsonReplacer. That result is walked in turn, so its context and function are dropped and
 * {"Id":7} remains.
 */
const model = { _client: 1, toJSON: () => model, jsonReplacer: () => ({ Id: 7, context: {}, f: () => 1 }) };

test.each([
  ["a line of « log »\n", '"a line of « log »\\n"'],
  [{ context: { a: 1 }, deep: [{ context: [], kept: 1 }] }, '{"deep":[{"kept":1}]}'],
  [{ context: "text", deep: { context: null } }, '{"context":"text","deep":{"context":null}}'],
  [{ call: () => 1, calls: [() => 1], absent: undefined, none: null }, '{"calls":[null],"none":null}'],
  [{ at: new Date(0) }, '{"at":"1970-01-01T00:00:00.000Z"}'],
  [{ model, again: [model] }, '{"model":{"Id":7},"again":[{"Id":7}]}'],
])("the host receives %j as %s", (request, json) => {
  bridge.callHandler("UiValidated", request);
  expect(handle.mock.calls).toEqual([["UiValidated", json]]);
});

test("each reply finds its callback once, and only awaited requests are numbered", () => {
  const replies: unknown[] = [];
  bridge.callHandler("A", 1, (reply) => replies.push(["A", reply]));
  // Without a callback no identifier is made and the counter stands still, so C gets number 2.
  bridge.callHandler("B", 1);
  bridge.callHandler("C", 1, (reply) => replies.push(["C", reply]));
  const [a, , c] = handle.mock.calls.map(([, , id]) => id);
  expect([a, c]).toEqual([expect.stringMatching(/^cb_1_\d{13}$/), expect.stringMatching(/^cb_2_\d{13}$/)]);
  // The replies come out of order, one comes twice and one has an identifier that was not given
  // out; the last two must run nothing.
  for (const id of [c, a, a, "cb_3_0"]) bridge.invokeCallback(id, { id });
  expect(replies).toEqual([
    ["C", { id: c }],
    ["A", { id: a }],
  ]);
});

test("a reply whose callback throws isn't run a second time", () => {
  const callback = vi.fn().mockImplementationOnce(() => {
    throw new Error("first");
  });
  bridge.callHandler("A", 1, callback);
  const id = handle.mock.calls[0]?.[2];
  expect(() => bridge.invokeCallback(id, 1)).toThrow("first");
  // The callback left the map before it ran, so even after the throw this reply finds none.
  bridge.invokeCallback(id, 2);
  expect(callback).toHaveBeenCalledExactlyOnceWith(1);
});
