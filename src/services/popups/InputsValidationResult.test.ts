/*
 * Checks how a validation result shows its box and who hears the answer. A stubbed bridge records
 * each alert and replies within the same call, so the expectations can follow directly without
 * waiting.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { DialogResult } from "../../foundation/messages/DialogResult.js";
import { MessageBoxButtons } from "../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../foundation/messages/MessageBoxIcon.js";
import { MessageBoxInfo } from "../../foundation/messages/MessageBoxInfo.js";
import { InputsValidationResult } from "./InputsValidationResult.js";

/** A host whose user presses the last button of every alert. */
const alerts: { title: string; buttonsText: string[] }[] = [];
beforeEach(() => {
  // The stub and the tests share this array, so it is emptied in place.
  alerts.length = 0;
  vi.stubGlobal("WebViewBridge", {
    callHandler: (_name: string, request: (typeof alerts)[number], callback: (reply: object) => void) => {
      alerts.push(request);
      callback({ selectedIndex: request.buttonsText.length - 1 });
    },
  });
});

test("each one who shows a failure hears that the inputs are invalid", () => {
  const result = new InputsValidationResult("Quantity", "Saisissez une quantité.", "Quantité");
  const callbacks = [vi.fn(), vi.fn()];
  // Each showing puts its callback on an object derived from the box. Were it stored on the box
  // itself, `??=` would keep the first callback, and the second would never be called.
  for (const callback of callbacks) {
    result.showInvalidMsgBox(callback);
    expect(callback).toHaveBeenCalledExactlyOnceWith(false);
  }
  expect(alerts).toMatchObject([{ title: "Quantité" }, { title: "Quantité" }]);
  expect(result).toMatchObject({ success: false, invalidModelProperty: "Quantity" });
  // No icon was given, so None became Warning.
  expect(result.invalidMsgBoxInfo?.messageBoxIcon).toBe(MessageBoxIcon.Warning);
});

test("a question's own callback receives the answer, and a failure without a box is reported at once", () => {
  const [decide, callback] = [vi.fn(), vi.fn()];
  const question = new MessageBoxInfo("Forcer ?", "Date", MessageBoxButtons.YesNo, MessageBoxIcon.Question, decide);
  new InputsValidationResult(question).showInvalidMsgBox(callback);
  // No is the last button of YesNo, the one the stub presses.
  expect(decide).toHaveBeenCalledExactlyOnceWith(DialogResult.No);
  expect(callback).not.toHaveBeenCalled();
  expect(question.messageBoxIcon).toBe(MessageBoxIcon.Question);

  new InputsValidationResult(false).showInvalidMsgBox(callback);
  expect(callback).toHaveBeenCalledExactlyOnceWith(false);
  // The single alert is the question's; the result without a box added none.
  expect(alerts).toHaveLength(1);
});
