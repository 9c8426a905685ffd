/*
 * Checks how a call travels to the workstation's services and how its reply comes back, with
 * doubles for the browser's request and for the wait popup. The tests send the same call through
 * StrManager, then end the request by hand or let a stubbed bridge answer. Popup messages and
 * results go into one shared list of steps, so the expected list proves their order as well. That
 * list, the popup's state and the runtime mode are set again before each test.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { HttpQueryResult } from "../../codes/runtime/HttpQueryResult.js";
import { TsRuntimeMode } from "../../foundation/environment/TsRuntimeMode.js";
import { HttpResult } from "../../records/groups/results/HttpResult.js";
import { globals } from "../../shared.js";
import type { SvCall } from "./CoreManager.js";
import { readResult } from "./readResult.js";
import { StrManager } from "./StrManager.js";

/** The page's request, which the test ends. */
class PageRequest {
  static last: PageRequest;
  readonly headers: Record<string, string> = {};
  timeout = 0;
  status = 200;
  statusText = "";
  responseText = "";
  target = "";
  body = "";
  onload!: () => void;
  onerror!: () => void;
  ontimeout!: () => void;

  open(...target: string[]): void {
    this.target = target.join(" ");
  }

  setRequestHeader(name: string, value: string): void {
    this.headers[name] = value;
  }

  send(body: string): void {
    this.body = body;
    PageRequest.last = this;
  }

  reply(responseText: string, status = 200, statusText = ""): void {
    Object.assign(this, { responseText, status, statusText }).onload();
  }
}

const steps: string[] = [];
let isOpen = false;
/**
 * Read before a test changes it, so that afterEach can put it back.
 */
const { tsRuntimeMode } = globals.KelmConfig;
beforeEach(() => {
  steps.length = 0;
  isOpen = false;
  globals.KelmConfig.tsRuntimeMode = TsRuntimeMode.FullHtml;
  vi.stubGlobal("XMLHttpRequest", PageRequest);
  vi.stubGlobal("TheWaitPopupManager", {
    isOpen: () => isOpen,
    openPopup(message: string, onOpened: () => void) {
      isOpen = true;
      steps.push(message);
      // The call is posted from inside this function, so a double that didn't run it would leave
      // nothing to answer.
      onOpened();
    },
    closePopup(onClosed: () => void) {
      isOpen = false;
      steps.push("closed");
      onClosed();
    },
  });
});
afterEach(() => {
  globals.KelmConfig.tsRuntimeMode = tsRuntimeMode;
});

const call: SvCall = { library: "SSV", action: "SSV_LireConfig", data: null, timeout: 20_000 };
const envelope = { library: "SSV", action: "SSV_LireConfig", data: null, str: "1.40.11" };

/** Sends the call; its result is noted as a step. */
const send = () =>
  new StrManager()._executeQuery(call, (reply) => {
    const { Result, Error: error, Version } = readResult(reply, HttpResult);
    steps.push(`${HttpQueryResult[Result]} ${error ?? Version}`);
  });

test("a workstation's call is posted to its services while the user waits", () => {
  const updateJavaVersion = vi.fn((version) => {
    steps.push(`noted ${version}`);
    // The result has already been noted when this is thrown, and the error must not reach the
    // caller.
    throw new Error("panne");
  });
  vi.stubGlobal("Kelm", {
    Stats: {
      JavaVersionUpdater: class {
        updateJavaVersion = updateJavaVersion;
      },
    },
  });
  send();
  const { target, headers, timeout, body } = PageRequest.last;
  expect(target).toBe("POST https://localhost:12127/");
  expect(headers).toEqual({ "Content-Type": "application/json; charset=utf-8" });
  expect(timeout).toBe(20_000);
  expect(JSON.parse(body)).toEqual(envelope);

  PageRequest.last.reply('{"Result":0,"Version":"5.1"}');
  expect(steps).toEqual(["Traitement en cours...", "closed", "Success 5.1", "noted 5.1"]);
});

test("a wait popup that the caller opened stays open", () => {
  isOpen = true;
  send();
  // The reply has no Result, so the value that a new HttpResult starts with counts: a success.
  PageRequest.last.reply('{"Version":"5.1"}');
  expect(steps).toEqual(["Success 5.1"]);
});

// The last column need only be part of the step, since the parser's message goes on after
// "Unexpected token". The reply "null" is valid JSON, so it gets through the request and fails in
// readResult, hence ServerError where the others give ClientError or Timeout.
test.each<[string, (request: PageRequest) => void, string]>([
  ["takes too long", (request) => request.ontimeout(), "Timeout timeout"],
  ["reaches nobody", (request) => request.onerror(), "ClientError "],
  ["is refused", (request) => request.reply("<html>", 502, "Bad Gateway"), "ClientError Bad Gateway"],
  ["brings no JSON", (request) => request.reply("<html>"), "ClientError Unexpected token"],
  ["brings nothing", (request) => request.reply("null"), "ServerError "],
])("a request that %s ends with a failure", (_case, end, expected) => {
  // With the popup already open, no popup steps are noted and the result stands alone.
  isOpen = true;
  send();
  end(PageRequest.last);
  expect(steps).toEqual([expect.stringContaining(expected)]);
});

test("in the simulation, the bridge answers for the services", () => {
  const callHandler = vi.fn((_name, _request, callback) => callback({ Version: "simulated" }));
  vi.stubGlobal("WebViewBridge", { callHandler });
  globals.KelmConfig.tsRuntimeMode = TsRuntimeMode.HtmlSimulationBridge;
  send();
  expect(callHandler).toHaveBeenCalledExactlyOnceWith("JavaServer", envelope, expect.any(Function));
  // The simulated path doesn't touch the popup, so there is no other step.
  expect(steps).toEqual(["Success simulated"]);
});
