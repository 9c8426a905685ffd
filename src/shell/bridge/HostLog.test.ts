/*
 * Replaces the page's document and the bridge with stubs, then checks what each log function hands
 * to them.
 */
import { expect, test, vi } from "vitest";
import { logHtml, logMessageQir } from "./HostLog.js";

test("a line of the page log keeps markup as text, and a page without a log gets nothing", () => {
  const lines: object[] = [];
  const log = { appendChild: (line: object) => lines.push(line) };
  // The first lookup finds a log and later ones get null, so the second logHtml call meets a page
  // without one.
  const getElementById = vi.fn().mockReturnValueOnce(log).mockReturnValue(null);
  vi.stubGlobal("document", { getElementById, createElement: () => ({}) });
  logHtml("<img src=x onerror=run()>");
  logHtml("unseen");
  expect(lines).toEqual([{ className: "logLine", textContent: "<img src=x onerror=run()>" }]);
});

test("a host log line carries its data unless they are empty", () => {
  const callHandler = vi.fn();
  vi.stubGlobal("WebViewBridge", { callHandler });
  logMessageQir("a", { b: 1 });
  // 0 is falsy, so the line stays "a", without a colon or JSON.
  logMessageQir("a", 0);
  expect(callHandler.mock.calls.map(([, text]) => text)).toEqual(['a: {"b":1}', "a"]);
});
