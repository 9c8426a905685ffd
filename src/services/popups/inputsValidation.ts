import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { SuccessAsyncIterator } from "../../foundation/iterators/SuccessAsyncIterator.js";
import type { IDialogResultTextButton } from "../../foundation/messages/ButtonInfo.js";
import type { DialogResultCallback } from "../../foundation/messages/clickHandlers.js";
import type { DialogResult } from "../../foundation/messages/DialogResult.js";
import type { MessageBoxButtons } from "../../foundation/messages/MessageBoxButtons.js";
import type { MessageBoxDefaultButton } from "../../foundation/messages/MessageBoxDefaultButton.js";
import { MessageBoxIcon } from "../../foundation/messages/MessageBoxIcon.js";
import { MessageBoxInfo } from "../../foundation/messages/MessageBoxInfo.js";
import { buildParamJSon, toSentView } from "../../foundation/objects/Json.js";
import type { AbsPopupPageContext } from "./AbsPopupPageContext.js";
import { InputsValidationResult } from "./InputsValidationResult.js";

/** May be called more than once for one validation: with a question, then with what comes of the answer. */
export type ValidateCallback = (result: InputsValidationResult) => void;

export const success = (): InputsValidationResult => new InputsValidationResult(true);

/** The user was just asked or told, so nothing more is shown. */
export const silentFailure = (): InputsValidationResult => new InputsValidationResult(false);

export const failure = (property: string, message: string, title: string): InputsValidationResult =>
  new InputsValidationResult(property, message, title);

/** A check that has nothing to say may give null. */
export type Finding = InputsValidationResult | null;

export type Check = () => Finding;

/** Runs the checks up to the first that fails. */
export function firstFailure(...checks: Check[]): InputsValidationResult {
  for (const check of checks) {
    const result = check();
    if (result && !result.success) return result;
  }
  return success();
}

/** A check that may have to wait. After a question it may report once more, with what comes of the answer. */
export type Step = (report: ValidateCallback) => void;

/** Runs the steps up to the first that fails. One that throws fails with the box of its error. */
export function runSteps(steps: readonly Step[], callback: ValidateCallback): void {
  new SuccessAsyncIterator().iterate(
    steps,
    (step, next) => step(next),
    (result) => callback(result ?? success()),
  );
}

/**
 * Tells later whether the user has changed a record: its page stays open while a check waits for the server. The
 * check may write the members `ofCheck` itself.
 */
export function watchEntry(record: object, ...ofCheck: string[]): () => boolean {
  const note = () => buildParamJSon(Object.entries(toSentView(record)).filter(([name]) => !ofCheck.includes(name)));
  const checked = note();
  return () => note() !== checked;
}

/**
 * Tells later whether the user has pressed "Annuler" meanwhile. The handler is only replaced now, since a page may
 * have set its own after the popup was opened.
 */
export function watchCancellation(popup: Pick<AbsPopupPageContext, "onCanceled">): () => boolean {
  const { onCanceled } = popup;
  let isCanceled = false;
  if (typeof onCanceled === "function") {
    popup.onCanceled = (close) => {
      isCanceled = true;
      onCanceled.call(popup, close);
    };
  }
  return () => isCanceled;
}

/** What each button does. */
export type Answers = { readonly [answer in DialogResult]?: () => void };

/** Refuses an answer that the box didn't offer. */
export const onAnswer = (answers: Answers): DialogResultCallback =>
  chooseBy<DialogResult, void>("KelmEnums.DialogResult", answers);

export interface Question {
  title: string;
  message: string;
  buttons: MessageBoxButtons | IDialogResultTextButton[];
  /** A warning by default. */
  icon?: MessageBoxIcon;
  defaultButton?: MessageBoxDefaultButton;
  answers: Answers;
}

/** For a check that shows its question itself. */
export function questionBox(question: Question): MessageBoxInfo {
  const { message, title, buttons, icon = MessageBoxIcon.Warning, answers, defaultButton } = question;
  return new MessageBoxInfo(message, title, buttons, icon, onAnswer(answers), defaultButton);
}

/** A failure whose box asks the question, once whoever receives it shows it. */
export const ask = (question: Question, property: string | null = null): InputsValidationResult =>
  property === null
    ? new InputsValidationResult(questionBox(question))
    : new InputsValidationResult(property, questionBox(question));
