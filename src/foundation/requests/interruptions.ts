/*
 * Carries out what the server asks for during an operation and reports the outcome through one
 * callback. The status chooses the path: a reload, which calls nothing back, a question to the
 * user, or a new wait message that is answered at once. A question without a prompt type uses the
 * result's own message box, a Boolean one a yes-or-no box, and the others a text prompt.
 */
import { reloadPage } from "../../platform/page.js";
import type { AbsPopupPageContext } from "../../services/popups/AbsPopupPageContext.js";
import { engine, globals } from "../../shared.js";
import { InvalidEnumException } from "../exceptions/InvalidEnumException.js";
import { NotImplementedException } from "../exceptions/NotImplementedException.js";
import type { DialogResult } from "../messages/DialogResult.js";
import { showAndCallback } from "../messages/MessageBox.js";
import { MessageBoxButtons } from "../messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../messages/MessageBoxIcon.js";
import { MessageButtonsHelper } from "../messages/MessageButtons.js";
import { PromptType } from "../messages/PromptType.js";
import type { ResultBase } from "./ResultBase.js";
import { ResultStatus } from "./ResultStatus.js";

/** Receives whether the server may go on, the user's answers, the text that was asked for, and the interruption's id. */
export type InterruptionCallback = (
  goesOn: boolean,
  answers: DialogResult[],
  text: string | null,
  interruptionId: unknown,
) => void;

/** Does what the server waits for in the middle of an operation. After a maintenance the engine starts anew. */
export function showInterruption(result: ResultBase, callback: InterruptionCallback): void {
  const { Maintenance, InterruptionMessage, InterruptionUpdateWaitingMessage } = ResultStatus;
  if (result.Status === Maintenance) reloadPage();
  else if (result.Status === InterruptionMessage) askUser(result, callback);
  else if (result.Status === InterruptionUpdateWaitingMessage) {
    const { TheWaitPopupManager } = globals;
    // The text changes only in a wait popup that is already open, but the callback below runs
    // either way, because the server waits for it.
    if (TheWaitPopupManager.isOpen()) TheWaitPopupManager.message(result.Message);
    // Nobody is asked here, so the server gets its own list of accepted answers back, or an empty
    // one if it sent none.
    callback(true, result.ContinueResult ?? [], null, result.InterruptionExceptionId);
  } else throw new InvalidEnumException("kelm.enums.ResultStatus", result.Status);
}

function askUser(result: ResultBase, callback: InterruptionCallback): void {
  const { Message, Title, ContinueResult, InterruptionExceptionId } = result;
  if (result.PromptType === null) {
    // With `[Yes]` as `ContinueResult`, Yes gives true and No gives false. Without a list no
    // answer lets the server go on.
    result.showMessage((answer) =>
      callback(ContinueResult?.includes(answer) ?? false, [answer], null, InterruptionExceptionId),
    );
  } else if (result.PromptType === PromptType.Boolean) {
    // The answer itself is what the server wants to know, so it goes on after No as well as after
    // Yes.
    showAndCallback(Message, Title, MessageBoxButtons.YesNoSecured, MessageBoxIcon.None, (answer) =>
      callback(true, [answer], null, InterruptionExceptionId),
    );
  } else {
    const buttons = MessageButtonsHelper.toMessageBoxButtons(result.MessageButtons);
    // `prompt.result` is read when the user answers, not when the prompt is built: by then
    // `prompt` is assigned and holds the typed text.
    const prompt = new engine.TextPromptPopupContext(false, Message, Title, buttons, (answer) =>
      callback(ContinueResult?.includes(answer) ?? false, [answer], prompt.result, InterruptionExceptionId),
    );
    openPrompt(prompt);
  }
}

function openPrompt(prompt: AbsPopupPageContext): void {
  // Without a manager the callback would never run, so this throws instead of leaving the question
  // unanswered.
  if (!globals.ThePromptManager?.openPopup) {
    throw new NotImplementedException("Le serveur demande un texte, mais l'application ne sait pas le faire saisir.");
  }
  globals.ThePromptManager.openPopup(prompt);
}
