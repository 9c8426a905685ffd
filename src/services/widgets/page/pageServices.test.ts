/*
 * Checks the page helpers on their own, with fake timers and stubbed browser globals, then the
 * host's entry to them through `jsEval`. Errors thrown inside the host's code serve as its
 * results, since `jsEval` returns nothing.
 */
import { afterEach, expect, test, vi } from "vitest";
import { globals } from "../../../shared.js";
import { isMobile } from "./Device.js";
import { DebounceClickEvent, DebounceEventNotAtStart, ThrottleKeyPressValidation } from "./Forms.js";
import { isValid } from "./Messenger.js";

afterEach(() => vi.useRealTimers());

// Each entry reads "call time at run time". The throttle runs call 0 at once, lets 200 replace 100
// and runs it at 250, then runs 400 at 500; by 1000 it is idle again. The click's debounce is held
// until 900 by the call at 400. The late one adds 250 to the last call of each burst.
test.each([
  ["a throttle", ThrottleKeyPressValidation, ["0 at 0", "200 at 250", "400 at 500", "1000 at 1000"]],
  ["a click's debounce", DebounceClickEvent, ["0 at 0", "1000 at 1000"]],
  ["a late debounce", DebounceEventNotAtStart, ["400 at 650", "1000 at 1250"]],
])("%s thins out a burst of calls", (_, limit, expected) => {
  vi.useFakeTimers({ now: 0 });
  const runs: string[] = [];
  const handler = limit((calledAt: number) => runs.push(`${calledAt} at ${Date.now()}`));
  for (const time of [0, 100, 200, 400, 1000]) setTimeout(() => handler(time), time);
  vi.runAllTimers();
  expect(runs).toEqual(expected);
});

const holding = (key: string) => ({ getItem: (asked: string) => (asked === key ? "1" : null) });
const refusing = {
  getItem() {
    throw new Error("refusé");
  },
};

// An orientation of 0 still counts, and outweighs the desktop choice. Storages that throw leave
// the decision to the user agent.
test.each([
  ["Android", {}, true],
  ["Windows NT", {}, false],
  ["Android", { sessionStorage: holding("desktop") }, false],
  ["Windows NT", { sessionStorage: holding("desktop"), orientation: 0 }, true],
  ["Windows NT", { localStorage: holding("mobile") }, true],
  ["iPhone", { sessionStorage: refusing, localStorage: refusing }, true],
])("%s with %o is mobile: %s", (userAgent, page, expected) => {
  // Every row stubs all four globals, so no value is left from the row before.
  const facts = { navigator: { userAgent }, orientation: undefined, sessionStorage: null, localStorage: null, ...page };
  for (const [name, value] of Object.entries(facts)) vi.stubGlobal(name, value);
  expect(isMobile()).toBe(expected);
});

test("a messenger may be absent, but not wrong", () => {
  expect([isValid(null), isValid("0A1B2C3D-0000-4000-8000-0123456789AB")]).toEqual([false, true]);
  expect(() => isValid("abc")).toThrow("abc n'est pas valide pour le paramètre _messengerId");
});

test("the host's code reaches the tools by their short names, and gets its errors back", () => {
  // The closing line comment would swallow the wrapper's end if `jsEval` did not put a line break
  // after the code.
  const run = () => globals.KelmTools.jsEval("throw new Error(CookieHelper.buildSkipMajCookieValue('u', 'c')) // end");
  expect(run).toThrow("u_c");
});

// In the first row `this.name` is "x", 1 is bound and 2 comes with the call, hence "x12". In the
// second, the null object is refused before any call.
test.each([
  ["function (a, b) { throw new Error(this.name + a + b) }, { name: 'x' }, 1", "x12"],
  ["function () {}, null", "thisArg"],
])("the host's code binds (%s)", (values, error) => {
  expect(() => globals.KelmTools.jsEval(`Functions.proxy(${values})(2)`)).toThrow(error);
});
