import { beforeEach, expect, test, vi } from "vitest";
import { showError } from "../../foundation/exceptions/showError.js";
import { install as installBridge } from "../bridge/install.js";
import { bridgeInitCallback, connectWebViewBridge } from "./BridgeConnection.js";

const lines: string[] = [];

beforeEach(() => {
  lines.length = 0;
  const write = (line: string) => lines.push(line);
  vi.stubGlobal("tracer", { log: write, error: write });
  vi.stubGlobal("NativeHost", { handle: (name: string, json: string) => lines.push(`${name} ${json}`) });
});

test("whoever connects before the bridge exists gets it when it is announced", () => {
  const connected = vi.fn();
  vi.stubGlobal("document", new EventTarget());
  vi.stubGlobal("WebViewBridge", undefined);
  connectWebViewBridge(connected);
  expect(connected).not.toHaveBeenCalled();
  installBridge();
  expect(connected).toHaveBeenCalledExactlyOnceWith(Reflect.get(globalThis, "WebViewBridge"));
});

test("a pushed text runs among the page's globals and is answered with its value; a failing one is logged", () => {
  const answer = vi.fn();
  vi.stubGlobal("hostValue", 41);
  bridgeInitCallback("hostValue + 1", answer);
  expect(answer).toHaveBeenLastCalledWith(42);
  bridgeInitCallback("nowhere()", answer);
  expect(answer).toHaveBeenLastCalledWith(expect.any(String));
  expect(lines).toEqual([
    'LoggerJsBridge "Received message: hostValue + 1"',
    'LoggerJsBridge "Received message: nowhere()"',
    "Erreur d'évaluation :\nReferenceError: nowhere is not defined",
  ]);
});

const typeError = new TypeError("m");

test.each([
  [typeError, [typeError.stack, "TypeError"]],
  ["panne", ["panne", "string"]],
])("%j shown on a phone is logged and thrown to the caller, without its callback", (error, expected) => {
  const callback = vi.fn();
  expect(() => showError(error, callback)).toThrow(error);
  expect(lines).toEqual(expected);
  expect(callback).not.toHaveBeenCalled();
});
