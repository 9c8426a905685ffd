import { globals } from "../../shared.js";
import { getName } from "../enums/Enum.js";
import { InvalidOperationException } from "../exceptions/InvalidOperationException.js";
import { showError } from "../exceptions/showError.js";
import { groupBy } from "../lists/groupBy.js";
import { ButtonInfo, type IDialogResultTextButton } from "./ButtonInfo.js";
import type { DialogResultCallback } from "./clickHandlers.js";
import { DialogResult } from "./DialogResult.js";
import { eMessageType } from "./eMessageType.js";
import { MessageBoxButtons } from "./MessageBoxButtons.js";
import { MessageBoxDefaultButton } from "./MessageBoxDefaultButton.js";
import { MessageBoxIcon } from "./MessageBoxIcon.js";

/** A standard set, or buttons with texts of their own: described by the answers that they give, or ready-made. */
type BoxButtons = MessageBoxButtons | IDialogResultTextButton[] | ButtonInfo[];

type Callback = DialogResultCallback | null;

/** What may follow the message and the title, for whoever hands it on to a box. */
export type BoxOptions = [
  buttons?: BoxButtons,
  icon?: MessageBoxIcon,
  callback?: Callback,
  defaultButton?: MessageBoxDefaultButton,
];

/** Describes a message box without showing it. Line breaks and simple markup are allowed in the message. */
export class MessageBoxInfo {
  messageBoxButtons: MessageBoxButtons = MessageBoxButtons.Ok;
  dialogResultTextButtons: IDialogResultTextButton[] | null = null;
  messageBoxButtonInfos: ButtonInfo[] | null = null;
  messageType: eMessageType = eMessageType.Message;
  helpMessage: string | null = null;
  /** Closes an open wait popup first. */
  closeWaitPopup = true;
  /** Opens that wait popup again after the answer; only web pages do. */
  reOpenWaitPopup = false;

  constructor(
    public message: string,
    public title: string,
    buttons: BoxButtons = MessageBoxButtons.Ok,
    public messageBoxIcon: MessageBoxIcon = MessageBoxIcon.None,
    /** Receives the answer once the box is closed. */
    public dialogResultCallback: Callback = null,
    public messageBoxDefaultButton: MessageBoxDefaultButton = MessageBoxDefaultButton.Button1,
  ) {
    if (typeof buttons === "number") this.messageBoxButtons = buttons;
    else if (isButtonInfos(buttons)) this.messageBoxButtonInfos = buttons;
    else this.dialogResultTextButtons = buttons;
  }

  addButtonInfo(button: ButtonInfo): void {
    this.messageBoxButtonInfos = [...(this.messageBoxButtonInfos ?? []), button];
  }

  /** The box's own buttons; without any, it shows its standard set. */
  getButtonInfos(): ButtonInfo[] | null {
    if (this.messageBoxButtonInfos || !this.dialogResultTextButtons) return this.messageBoxButtonInfos;
    this.refuseSharedResults(this.dialogResultTextButtons);
    return this.dialogResultTextButtons.map((button) =>
      ButtonInfo.forTextButton(button, this.getManagedWaitPopupDialogResultCallback()),
    );
  }

  /** The callback cannot tell two buttons apart that give the same answer. */
  private refuseSharedResults(buttons: readonly IDialogResultTextButton[]): void {
    const groups = groupBy(buttons, ({ dialogResult }) => dialogResult).filter(({ items }) => items.length > 1);
    if (!groups.length) return;
    throw new InvalidOperationException(
      [
        "Impossible d'exécuter l'action correspondant au bouton car plusieurs boutons de la MessageBox ont le même DialogResult :",
        ...groups.flatMap(({ items }) => items.map(describe)),
        `\n<u>Titre du message</u> :\n${this.title}`,
        `\n<u>Message</u> :\n${this.message}`,
      ].join("\n"),
    );
  }

  /** In a web page, the answer opens the wait popup again that the box had to close, and errors of the callback are shown. */
  getManagedWaitPopupDialogResultCallback(): Callback {
    if (!globals.KelmConfig.isInHtml) return this.dialogResultCallback;

    const answer: DialogResultCallback = (result) => {
      try {
        this.dialogResultCallback?.(result);
      } catch (error) {
        showError(error);
      }
    };
    const { TheWaitPopupManager } = globals;
    const waitPopup =
      this.closeWaitPopup && TheWaitPopupManager.isOpen() ? TheWaitPopupManager.getCurrentContext() : null;
    if (!waitPopup) return answer;

    return (result) => {
      if (!this.reOpenWaitPopup) return answer(result);
      // The wait popup must appear before a long treatment blocks the page.
      globals.TheWaitPopupManager.openPopup(waitPopup, () => setTimeout(() => answer(result), 100));
    };
  }
}

const isButtonInfos = (buttons: IDialogResultTextButton[] | ButtonInfo[]): buttons is ButtonInfo[] =>
  buttons[0] instanceof ButtonInfo;

const describe = ({ buttonText, dialogResult }: IDialogResultTextButton) =>
  `- Bouton « ${buttonText} » => <strong>DialogResult = ${getName(DialogResult, dialogResult)}</strong>`;
