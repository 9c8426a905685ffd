import { getName } from "../enums/Enum.js";
import { InvalidEnumException } from "../exceptions/InvalidEnumException.js";
import type { ButtonInfo } from "./ButtonInfo.js";
import { answerWith, type ClickHandler, type DialogResultCallback } from "./clickHandlers.js";
import { DialogResult, DialogResultHelper } from "./DialogResult.js";
import { MessageBoxButtons } from "./MessageBoxButtons.js";

export type PopupButtons = MessageBoxButtons | readonly ButtonInfo[];

type Answers = readonly (keyof typeof DialogResult)[];

const answers: Readonly<Record<keyof typeof MessageBoxButtons, Answers>> = {
  Ok: ["Ok"],
  OkCancel: ["Ok", "Cancel"],
  AbortRetryIgnore: ["Abort", "Retry", "Ignore"],
  YesNoCancel: ["Yes", "No", "Cancel"],
  YesNo: ["Yes", "No"],
  RetryCancel: ["Retry", "Cancel"],
  // An alert of the host can't hold the form in which a page asks for the choice.
  YesNoSecured: ["Yes", "No"],
};

/**
 * Gives a popup its buttons. Those of a standard set answer the callback once the popup is closed.
 * `guard` wraps the clicks of this showing; the buttons themselves may be shown again.
 */
export function setButtonsCallback(
  buttons: PopupButtons,
  context: { addElement(button: ButtonInfo): void },
  callback: DialogResultCallback | null,
  guard: ((onClick: ClickHandler) => ClickHandler) | null = null,
): void {
  if (typeof buttons === "object") {
    for (const button of buttons) context.addElement(guard ? button.guardedBy(guard) : button);
    return;
  }
  const name = getName(MessageBoxButtons, buttons);
  if (!name) throw new InvalidEnumException("KelmEnums.MessageBoxButtons", buttons);
  for (const answer of answers[name as keyof typeof MessageBoxButtons]) {
    const result = DialogResult[answer];
    const member = DialogResultHelper.toOnClickedMethodName(result);
    const onClick = answerWith(result, callback);
    Object.assign(context, { [member]: guard?.(onClick) ?? onClick });
  }
}
