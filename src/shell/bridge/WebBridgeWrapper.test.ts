/*
 * Runs WebBridgeWrapper against scripted hosts and checks both the request that leaves and the
 * callback that its reply sets off. hostReplying answers inside callHandler, so results can be
 * read right after the call. HostDouble keeps its messages instead, which lets the message box
 * tests reply later through a real bridge. Stubs must be set before the call under test, because
 * the wrapper looks up bridge, config and tracer in globals at each use.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { stubEngine } from "../../../test/stubEngine.fixture.js";
import { ButtonInfo } from "../../foundation/messages/ButtonInfo.js";
import { DialogResult } from "../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../foundation/messages/MessageBoxIcon.js";
import type { AbsPopupPageContext } from "../../services/popups/AbsPopupPageContext.js";
import { PopupMessagePageContext } from "../../services/popups/PopupMessagePageContext.js";
import { globals } from "../../shared.js";
import { HostDouble } from "./HostDouble.fixture.js";
import { WebBridgeWrapper } from "./WebBridgeWrapper.js";
import type { Bridge } from "./WebViewBridge.js";

/** A host that gives the same reply to every message. */
const hostReplying = (reply: unknown, isMock?: boolean) => ({
  isMock,
  init: () => {},
  callHandler: vi.fn((_name: string, _request: unknown, callback?: ((reply: never) => void) | null) =>
    callback?.(reply as never),
  ),
});

const log = vi.fn();
let wrapper: WebBridgeWrapper;

beforeEach(() => {
  log.mockReset();
  vi.stubGlobal("tracer", { log, error: log });
  vi.stubGlobal("KelmConfig", { isBridgeWrapperLogActive: true });
  // A simulation stays in mockBridge once it is set, so each test gets a wrapper of its own.
  wrapper = new WebBridgeWrapper();
});

/**
 * The members go onto a real context, since alertButtons asks its uiElementManager for added
 * buttons before it turns to the standard ones.
 */
const contextWith = (members: Partial<AbsPopupPageContext>) =>
  Object.assign(new PopupMessagePageContext(), { content: "A<br/>B", title: "T" }, members);

function openAlert(context: AbsPopupPageContext, selectedIndex: unknown) {
  const host = hostReplying({ selectedIndex });
  vi.stubGlobal("WebViewBridge", host);
  const closePopup = vi.fn();
  wrapper.alertOpen({ closePopup }, context);
  return { closePopup, request: host.callHandler.mock.calls[0]?.[1] };
}

test("an alert offers the standard buttons that have a callback, and the chosen one decides about closing", () => {
  const onNo = vi.fn((close) => close(false));
  const onClosed = () => {};
  // onCanceled is just true: that still yields a button, but one with a null callback, so choosing
  // index 2 below closes nothing.
  const context = contextWith({ onYes: (close) => close(true, onClosed), onNo, onCanceled: true });
  const yes = openAlert(context, 0);
  expect(yes.request).toMatchObject({ message: "A<br/>B", title: "T", buttonsText: ["Oui", "Non", "Annuler"] });
  expect(yes.closePopup).toHaveBeenCalledExactlyOnceWith(onClosed);
  expect(openAlert(context, 1).closePopup).not.toHaveBeenCalled();
  expect(onNo).toHaveBeenCalledOnce();
  expect(openAlert(context, 2).closePopup).not.toHaveBeenCalled();
});

test("an alert offers only the context's own buttons when it has some", () => {
  const callback = vi.fn();
  // onOk alone would give a standard button; the added one takes its place, so index 0 runs the
  // callback of "Imprimer".
  const context = contextWith({ onOk: () => {} });
  context.addElement(new ButtonInfo("Imprimer", callback));
  const { request } = openAlert(context, 0);
  expect(request).toMatchObject({ buttonsText: ["Imprimer"] });
  expect(callback).toHaveBeenCalledOnce();
});

/** Shows a message box through the real popup manager. */
function showBox(buttons: MessageBoxButtons) {
  const host = HostDouble.install();
  const answer = vi.fn();
  showAndCallback("Continuer ?", "Question", buttons, MessageBoxIcon.None, answer);
  return { host, answer };
}

// Only a number that is an index of the buttons counts as a choice. The text "0" must not pick Ok,
// and 5 lies beyond the three buttons of YesNoCancel; both fall back on dismissalButton, which
// takes a lone button or "Annuler".
test.each([
  [{ selectedIndex: -1 }, MessageBoxButtons.Ok, DialogResult.Ok],
  [{ selectedIndex: 5 }, MessageBoxButtons.YesNoCancel, DialogResult.Cancel],
  [{ selectedIndex: null }, MessageBoxButtons.OkCancel, DialogResult.Cancel],
  [{ selectedIndex: "0" }, MessageBoxButtons.OkCancel, DialogResult.Cancel],
  [null, MessageBoxButtons.Ok, DialogResult.Ok],
])("an alert dismissed with %j runs its only button, or the one that cancels", (reply, buttons, result) => {
  const { host, answer } = showBox(buttons);
  host.sent[0]?.reply(reply);
  expect(answer).toHaveBeenCalledExactlyOnceWith(result);
  expect(host.sent).toHaveLength(1);
});

test("a dismissed choice is asked again, and its answer closes the one popup", () => {
  const { host, answer } = showBox(MessageBoxButtons.YesNo);
  // Two buttons without "Annuler" leave dismissalButton with no result, so ask sends the same
  // request again.
  host.sent[0]?.reply({ selectedIndex: -1 });
  expect(answer).not.toHaveBeenCalled();
  expect(host.sent[1]?.request).toEqual(host.sent[0]?.request);
  host.press("Non");
  expect(answer).toHaveBeenCalledExactlyOnceWith(DialogResult.No);
  expect(globals.TheConfirmPopupManager?.getCurrentContext()).toBeNull();
});

test("a dismissed alert without buttons closes, and an answer that is no number is logged with its texts", () => {
  // With no buttons there is nothing to ask again, so close(true) runs; the text answer is still
  // logged.
  expect(openAlert(contextWith({}), "0").closePopup).toHaveBeenCalledOnce();
  expect(log).toHaveBeenCalledWith(
    "AlertOpen response is not of type number and value is « 0 »\nTitle : T\nMessage : A\nB",
  );
});

// A log line's JSON is built in a function that must not run while logging is off. The bridge
// below serializes nothing, so the count comes from the log alone: once for performPost and once
// for ShowUi.
test.each([
  [true, 2],
  [false, 0],
])("with logging %j, requests are written %i times for the log", (isBridgeWrapperLogActive, times) => {
  vi.stubGlobal("KelmConfig", { isBridgeWrapperLogActive });
  vi.stubGlobal("WebViewBridge", { callHandler: () => {} });
  const data = { jsonReplacer: vi.fn(() => ({})) };
  wrapper.performPost("Invoice/SaveInvoices", data, vi.fn(), vi.fn());
  wrapper.callShowUiHandler({ view: "PW_Summary", data });
  expect(data.jsonReplacer).toHaveBeenCalledTimes(times);
});

function post(bridge: Bridge) {
  const calls: unknown[] = [];
  vi.stubGlobal("WebViewBridge", bridge);
  wrapper.performPost(
    "Invoice/SaveInvoices",
    { _toSaves: [1] },
    (data, _text, exchange) => calls.push(["success", data, exchange.status, exchange.responseText]),
    (exchange) => calls.push(["error", exchange.status, exchange.responseText]),
  );
  return calls;
}

// Success needs OK and readable data: "[]" becomes an array, or stays a text when deserialization
// is disabled. JSON.parse throws on "<html>" and destructuring throws on null; readReply turns
// both into KO, hence the same error as in the plain KO row.
test.each([
  [{ status: "OK", data: "[]" }, ["success", [], 200, null]],
  [{ status: "OK", data: "[]", dataDeserializationDisabled: true }, ["success", "[]", 200, null]],
  [{ status: "OK", data: "<html>" }, ["error", 500, "WebBridge unkonwn error"]],
  [{ status: "KO" }, ["error", 500, "WebBridge unkonwn error"]],
  [{ status: "NO" }, ["error", 500, "Status NO is not expected"]],
  [{ status: "MOCK" }, ["error", 500, "Status MOCK is not expected"]],
  [null, ["error", 500, "WebBridge unkonwn error"]],
])("a server request answered with %j calls back once", (reply, call) => {
  stubEngine({ MobileMockBridge: undefined });
  expect(post(hostReplying(reply))).toEqual([call]);
});

test("a request that the host leaves to the engine goes to the simulation, which can't do the same", () => {
  const simulation = hostReplying({ status: "OK", data: "1" }, true);
  // getMockBridge creates a simulation only while mockBridge is null, so this one is used as it
  // is.
  wrapper.mockBridge = simulation;
  expect(post(hostReplying({ status: "MOCK" }))).toEqual([["success", 1, 200, null]]);
  expect(simulation.callHandler.mock.calls[0]?.slice(0, 2)).toEqual([
    "PerformPost",
    { url: "Invoice/SaveInvoices", params: { _toSaves: [1] } },
  ]);
  // isMock marks the bridge as the simulation itself: passing MOCK on from there would ask the
  // same kind of bridge again, so the wrapper throws.
  expect(() => post(hostReplying({ status: "MOCK" }, true))).toThrow("MobileMockBridge must not use");
});
