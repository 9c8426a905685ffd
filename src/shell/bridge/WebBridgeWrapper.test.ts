import { beforeEach, expect, test, vi } from "vitest";
import { ButtonInfo } from "../../foundation/messages/ButtonInfo.js";
import type { AbsPopupPageContext } from "../../services/popups/AbsPopupPageContext.js";
import { PopupMessagePageContext } from "../../services/popups/PopupMessagePageContext.js";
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
  wrapper = new WebBridgeWrapper();
});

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
  const context = contextWith({ onOk: () => {} });
  context.addElement(new ButtonInfo("Imprimer", callback));
  const { request } = openAlert(context, 0);
  expect(request).toMatchObject({ buttonsText: ["Imprimer"] });
  expect(callback).toHaveBeenCalledOnce();
});

test.each([-1, 1])("an alert answered with %i, where no button is, closes", (index) => {
  const onOk = vi.fn();
  expect(openAlert(contextWith({ onOk }), index).closePopup).toHaveBeenCalledOnce();
  expect(onOk).not.toHaveBeenCalled();
});

test("an alert answered without a number is refused with its texts", () => {
  const onOk = vi.fn();
  expect(() => openAlert(contextWith({ onOk }), "0")).toThrow(
    "AlertOpen response is not of type number and value is « 0 »\nTitle : T\nMessage : A\nB\nButton : Ok\n",
  );
  expect(onOk).not.toHaveBeenCalled();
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

test.each([
  [{ status: "OK", data: "[]" }, ["success", [], 200, null]],
  [{ status: "OK", data: "[]", dataDeserializationDisabled: true }, ["success", "[]", 200, null]],
  [{ status: "OK", data: "<html>" }, ["error", 500, "WebBridge unkonwn error"]],
  [{ status: "KO" }, ["error", 500, "WebBridge unkonwn error"]],
  [{ status: "NO" }, ["error", 500, "Status NO is not expected"]],
  [{ status: "MOCK" }, ["error", 500, "Status MOCK is not expected"]],
  [null, ["error", 500, "WebBridge unkonwn error"]],
])("a server request answered with %j calls back once", (reply, call) => {
  expect(post(hostReplying(reply))).toEqual([call]);
});

test("a request that the host leaves to the engine goes to the simulation, which can't do the same", () => {
  const simulation = hostReplying({ status: "OK", data: "1" }, true);
  wrapper.mockBridge = simulation;
  expect(post(hostReplying({ status: "MOCK" }))).toEqual([["success", 1, 200, null]]);
  expect(simulation.callHandler.mock.calls[0]?.slice(0, 2)).toEqual([
    "PerformPost",
    { url: "Invoice/SaveInvoices", params: { _toSaves: [1] } },
  ]);
  expect(() => post(hostReplying({ status: "MOCK" }, true))).toThrow("MobileMockBridge must not use");
});
