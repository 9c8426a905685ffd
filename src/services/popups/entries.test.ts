/*
 * Checks popups that take an entry or a choice: prompts, the selection list and the upload. The
 * tests play the user by setting `result` or `model` and calling the handlers directly, without
 * rendering a page, while the server's answers come from `ServerDouble` or a stubbed `fetch`. The
 * `close` mock is shared, and its recorded calls tell whether a popup would have closed.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { closeNothing } from "../../foundation/messages/clickHandlers.js";
import { DialogResult } from "../../foundation/messages/DialogResult.js";
import { MessageBoxButtons } from "../../foundation/messages/MessageBoxButtons.js";
import { UiElementType } from "../../foundation/messages/UiElementType.js";
import { ResultStatus } from "../../foundation/requests/ResultStatus.js";
import { ServerDouble } from "../../foundation/requests/ServerDouble.fixture.js";
import { globals } from "../../shared.js";
import { GetInfoFilePopupContext } from "./GetInfoFilePopupContext.js";
import { PopupSelectPageContext } from "./PopupSelectPageContext.js";
import { PhonePromptPopupContext } from "./prompts/PhonePromptPopupContext.js";
import { TextPromptPopupContext } from "./prompts/TextPromptPopupContext.js";
import { UploadPopupContext } from "./UploadPopupContext.js";

const close = vi.fn(closeNothing);
// `mockClear` drops the recorded calls but keeps the `closeNothing` implementation, so the counts
// start at zero in each test.
beforeEach(() => close.mockClear());

test("given texts can't bring markup into a prompt", () => {
  // Unencoded, the leading `">` would end an attribute's value and its tag, and the rest would
  // become an element.
  const text = `"><img src=x onerror=run()>`;
  const { Ok } = MessageBoxButtons;
  for (const { content } of [
    new TextPromptPopupContext(false, "m", "t", Ok, null, text, text),
    new TextPromptPopupContext(true, "m", "t", Ok, null, text, text),
    new PhonePromptPopupContext("m", "t", Ok, () => {}, text),
    new GetInfoFilePopupContext(text),
  ]) {
    expect(content).toContain("&quot;&gt;&lt;img src=x onerror=run()&gt;");
    expect(content).not.toContain("<img");
  }
});

test("a phone number comes back without its blanks, and only when it is confirmed", () => {
  const callback = vi.fn();
  const prompt = new PhonePromptPopupContext("m", "t", MessageBoxButtons.OkCancel, callback);
  prompt.result = "06 12 34 56 78";
  prompt.onOk?.(close);
  if (typeof prompt.onCanceled === "function") prompt.onCanceled(close);
  // The number is still in `result` when the prompt is cancelled, yet the callback gets null in
  // its place.
  expect(callback.mock.calls).toEqual([
    [true, "0612345678"],
    [false, null],
  ]);
});

test("a web page's prompt is answered by the first click, whatever is clicked while it closes, and can be shown again", () => {
  vi.stubGlobal("KelmConfig", { isInHtml: true });
  const callback = vi.fn();
  const prompt = new TextPromptPopupContext(false, "Motif ?", "t", MessageBoxButtons.OkCancel, callback);
  // Each round is one showing: `___init` lets the prompt answer anew, and of the three clicks only
  // the first gets through, hence two closings and two answers in all.
  for (const _showing of [1, 2]) {
    prompt.___init();
    for (const onClick of [prompt.onOk, prompt.onOk, prompt.onCanceled])
      if (typeof onClick === "function") onClick(close);
  }
  expect(close).toHaveBeenCalledTimes(2);
  expect(callback.mock.calls).toEqual([[DialogResult.Ok], [DialogResult.Ok]]);
});

test("a list's page receives its arguments, and a chosen item that can't be loaded leaves the list open", () => {
  const context = new PopupSelectPageContext();
  context.jsListControllerArguments = [new Date(2024, 0, 31, 14, 5), 3, "a&b"];
  context.init("Sample");
  // Months count from 0 in `Date`, so the first argument becomes 31 January. The ampersand of
  // `a&b` is encoded, or it would begin another parameter.
  expect(context.url).toBe("Sample?popup=true&isSelection=true&_jsa=20240131T14-05&_jsa=3&_jsa=a%26b");

  const server = ServerDouble.install();
  const openPopup = vi.fn();
  vi.stubGlobal("TheConfirmPopupManager", { openPopup });
  const row = { Id: "7" };
  Object.assign(context, { model: row, loadFullObject: true, onSelected: close });
  context._onSelected(close);
  server.sent[0]?.fail(500);
  expect(close).not.toHaveBeenCalled();
  expect(openPopup).toHaveBeenCalledOnce();
  // A double click.
  for (const _click of [1, 2]) context._onSelected(close);
  // Both clicks sent a request, so two replies arrive. The first replaces `model` with the loaded
  // object; the second then finds that `model` is no longer the row it was sent for, and stops.
  for (const request of server.sent.slice(1)) request.reply({ Status: ResultStatus.Success, Data: { Id: "7" } });
  expect(close).toHaveBeenCalledOnce();
  expect(context.model).toEqual(row);
  // The loaded object equals the row in content, so only the identity shows that it took the row's
  // place.
  expect(context.model).not.toBe(row);
});

test("a list that is given up takes no item that arrives late, and can be opened again", () => {
  const [server, onSelected] = [ServerDouble.install(), vi.fn((done) => done(true))];
  const context = Object.assign(new PopupSelectPageContext(), { loadFullObject: true, onSelected });
  const open = () => {
    context.___init();
    context.model = { Id: "7" };
    context._onSelected(close);
  };
  const reply = () => server.sent.at(-1)?.reply({ Status: ResultStatus.Success, Data: { Id: "7" } });
  open();
  if (typeof context.onCanceled === "function") context.onCanceled(closeNothing);
  // The reply comes after the cancelling, so `isCanceled()` has to stop it before `onSelected`.
  reply();
  expect(onSelected).not.toHaveBeenCalled();
  for (const _time of [1, 2]) {
    open();
    reply();
  }
  // One closing for each of the two later openings: the earlier cancelling must not carry over to
  // them.
  expect(close.mock.calls).toEqual([[true], [true]]);
});

test("an accepted file is sent without cookies, and a failure leaves the popup open", async () => {
  // The first post fails with status 500 and the later ones succeed with the answer "7".
  const fetch = vi
    .fn()
    .mockResolvedValueOnce({ ok: false, status: 500 })
    .mockResolvedValue({ ok: true, text: () => "7" });
  vi.stubGlobal("fetch", fetch);
  const context = new UploadPopupContext("Ordonnance");
  const [onError, onUploaded] = [vi.fn(), vi.fn()];
  Object.assign(context, { uploadUrl: "/Ged/Upload", onError, onUploaded });
  const [button] = context.uiElementManager.byType(UiElementType.ButtonInfo);
  const send = (name: string) => {
    context.result = new File(["%PDF"], name);
    button?.callback?.(close);
  };

  context.validateFile = ({ name }) => name.endsWith(".pdf");
  send("virus.exe");
  expect(fetch).not.toHaveBeenCalled();

  send("scan.pdf");
  // The wait popup opens within the click, while the response settles later; the checks on the
  // outcome therefore wait.
  expect(globals.TheWaitPopupManager.isOpen()).toBe(true);
  await vi.waitFor(() => expect(onError).toHaveBeenCalledOnce());
  expect(globals.TheWaitPopupManager.isOpen()).toBe(false);
  expect(close).not.toHaveBeenCalled();

  // The failed sending hasn't closed the popup, so the same button must work again.
  send("scan.pdf");
  await vi.waitFor(() => expect(onUploaded).toHaveBeenCalledExactlyOnceWith("7"));
  expect(close).toHaveBeenCalledOnce();
  expect(fetch).toHaveBeenLastCalledWith("/Ged/Upload", expect.objectContaining({ credentials: "omit" }));
});
