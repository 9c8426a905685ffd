/*
 * Drives the popup contexts for saving, selecting and uploading without a real popup, server or
 * network. The tests make the calls that a popup would make (___init, bind, a button's callback,
 * the data loader) and read the outcome from mocks. The list test answers requests by hand through
 * a server double, while the upload test records its steps in one array to prove their order.
 */
import { expect, test, vi } from "vitest";
import { closeNothing } from "../../foundation/messages/clickHandlers.js";
import { UiElementType } from "../../foundation/messages/UiElementType.js";
import { ResultStatus } from "../../foundation/requests/ResultStatus.js";
import { ServerDouble } from "../../foundation/requests/ServerDouble.fixture.js";
import { alertButtons } from "../../shell/bridge/alertButtons.js";
import type { PageSection } from "../widgets/DataBinding.js";
import { PopupSavePageContext } from "./PopupSavePageContext.js";
import { PopupSelectPageContext } from "./PopupSelectPageContext.js";
import { UploadPopupContext } from "./UploadPopupContext.js";

// The binding is refreshed if there is a model and either nothing puts it off or refresh is true.
// In the third row lateBinding gives way to refresh, so one call is expected; in the last, refresh
// can't make up for a null model.
test.each([
  { isBound: true },
  { lateBinding: true, isBound: false },
  { lateBinding: true, refresh: true, isBound: true },
  { bindsItself: true, isBound: false },
  { bindsItself: true, refresh: true, isBound: true },
  { model: null, refresh: true, isBound: false },
])("a page's controller binds its model: %j", ({ bindsItself = false, refresh, isBound, ...members }) => {
  const refreshBinding = vi.fn();
  const controller = { _autoBind: () => !bindsItself, refreshBinding, onPopupActivated: () => {} };
  // The row's members come last, so that a null model can replace the empty one.
  const context = Object.assign(new PopupSavePageContext(), { controller, model: {}, ...members });
  context.bind({} as PageSection, false, refresh);
  expect(refreshBinding).toHaveBeenCalledTimes(isBound ? 1 : 0);
});

test("a page to save can always be left, unless its cancelling button was taken away", () => {
  const [context, locked] = [new PopupSavePageContext(), new PopupSavePageContext()];
  expect(alertButtons(context)).toEqual([]);
  // The button is taken away before ___init, which must not bring it back.
  locked.hideOnCanceled();
  for (const each of [context, locked]) each.___init();
  expect([context.isCancelButtonVisible(), locked.isCancelButtonVisible()]).toEqual([true, false]);
  const close = vi.fn(closeNothing);
  if (typeof context.onCanceled === "function") context.onCanceled(close);
  expect(close).toHaveBeenCalledWith(true, expect.anything());

  // A handler that the page set before ___init must survive it.
  const own = Object.assign(new PopupSavePageContext(), { onCanceled: close });
  own.___init();
  expect(own.onCanceled).toBe(close);
});

test("a list comes page by page, from the caller or from the server, which may fail", () => {
  const context = new PopupSelectPageContext();
  const callback = vi.fn();
  const items = ["a", "b", "c"].map((Id) => ({ Id }));
  context.init("Sample", items);
  // Skips two and takes up to two: of three items just "c" is left, so a short last page is no
  // error.
  context.getDataLoader().load(2, 2, callback);
  expect(callback).toHaveBeenLastCalledWith([{ Id: "c" }]);

  const server = ServerDouble.install();
  // Presses the first button of the box at once, so the failed load calls back within fail.
  const openPopup = vi.fn((box) => alertButtons(box)[0]?.callback?.());
  vi.stubGlobal("TheConfirmPopupManager", { openPopup });
  context.init("Sample");
  context.getDataLoader().load(10, 3, callback);
  expect(server.sent[0]?.request).toEqual({ url: "Sample/GetItems", params: { skip: 10, take: 3 } });
  server.sent[0]?.reply({ Status: ResultStatus.Success, Data: items });
  expect(callback).toHaveBeenLastCalledWith(items);
  context.getDataLoader().load(13, 3, callback);
  server.sent[1]?.fail(500);
  expect(openPopup).toHaveBeenCalledOnce();
  expect(callback).toHaveBeenLastCalledWith(null);
});

test("the server's messages about a file are listened to under the identifier that is sent with it", async () => {
  const messengerId = "0A1B2C3D-0000-4000-8000-123456789ABC";
  const steps: unknown[] = [];
  // Headers go into the same array as the identifier, which shows that listening starts before the
  // request is sent.
  const fetch = vi.fn((_url: string, { headers }: { headers: object }) => {
    steps.push(headers);
    return Promise.resolve({ ok: true, text: () => "" });
  });
  vi.stubGlobal("fetch", fetch);
  vi.stubGlobal("TheWaitPopupManager", {
    // The wait popup counts as open as soon as listening has started.
    isOpen: () => steps.length > 0,
    openPopup: (_popup: object, onOpened: () => void) => onOpened(),
    closePopup: (onClosed: () => void) => onClosed(),
    message: () => "",
    startListenning: (id: string) => steps.push(id),
  });
  const context = Object.assign(new UploadPopupContext("Ordonnance", messengerId), { result: new File([], "a.pdf") });
  const [button] = context.uiElementManager.byType(UiElementType.ButtonInfo);
  await new Promise<void>((done) => {
    context.onUploaded = () => done();
    // Enter is pressed again under the wait popup.
    for (const _press of [1, 2]) button?.callback?.(closeNothing);
  });
  // Two presses leave one identifier and one request, so the second press started nothing.
  expect(steps).toEqual([messengerId, { "Kelm-Waiting-Messenger-Id": messengerId }]);
  // An impatient user clicks on while the popup closes.
  button?.callback?.(closeNothing);
  expect(fetch).toHaveBeenCalledOnce();
  expect(() => new UploadPopupContext("Ordonnance", "abc")).toThrow("abc n'est pas valide pour le paramètre");
});
