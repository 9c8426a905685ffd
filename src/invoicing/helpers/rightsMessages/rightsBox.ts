/*
 * Assembles the box shared by the card and service checks, from a text, a title and a set of
 * flags. The flags name buttons in answerButtons.ts, and toolTipOf supplies the details of the
 * record that callers weave into their text.
 */
import type { IDialogResultTextButton } from "../../../foundation/messages/ButtonInfo.js";
import { buildMessageInformationCircleToolTipHtml } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import type { CoveredRecord } from "../CoveredRecord.js";
import { getMessageBoxToolTipInfosTextHtml } from "../recordDetails.js";
import { incompatibleAmoDatasActionButtons } from "./answerButtons.js";

export const toolTipOf = (record: CoveredRecord): string =>
  buildMessageInformationCircleToolTipHtml(getMessageBoxToolTipInfosTextHtml(record));

/**
 * "cancel" can't be asked for, because rightsBox adds it itself.
 */
type Answer = Exclude<keyof typeof incompatibleAmoDatasActionButtons, "cancel">;

/** Offers the answers that hold, in the order given, then "Annuler". Its callers decide what each answer does. */
export function rightsBox(message: string, title: string, offered: Partial<Record<Answer, boolean>>): MessageBoxInfo {
  // A false flag drops its button, so callers can pass conditions directly.
  const answers = (Object.keys(offered) as Answer[]).filter((answer) => offered[answer]);
  const buttons: IDialogResultTextButton[] = [...answers, "cancel" as const].map(
    (answer) => incompatibleAmoDatasActionButtons[answer],
  );
  return new MessageBoxInfo(message, title, buttons);
}
