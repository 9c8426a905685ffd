/*
 * Checks the two lines that an uncaught error leaves in the tracer.
 */
import { expect, test, vi } from "vitest";
import { logPageError } from "./logPageError.js";

const typeError = Object.assign(new TypeError("m"), { stack: "TypeError: m\n    at run (app.js:3:7)" });

// A thrown text has neither stack nor message, so "Uncaught" is searched for frames and yields
// none.
test.each([
  [typeError, "at run (app.js:3:7)"],
  ["panne", ""],
])("%j that nothing caught is logged", (error, frames) => {
  const log = vi.fn();
  vi.stubGlobal("tracer", { log, error: log });
  logPageError("Uncaught", "app.js", 3, 7, error as Error);
  expect(log.mock.calls.flat()).toEqual(["Erreur :\nUncaught", `Backtrace:\n\n${frames}`]);
});
