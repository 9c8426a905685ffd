import { InvalidOperationException } from "../../foundation/exceptions/InvalidOperationException.js";
import { WaitPopupContext } from "../../services/popups/WaitPopupContext.js";

type WaitPopup = WaitPopupContext | string;

/** A phone shows no wait popup. It only keeps whether one counts as open, so that operations don't open a second. */
export class WaitPopupManager {
  private popup: WaitPopup | null = null;

  isOpen(): boolean {
    return this.popup !== null;
  }

  getCurrentContext(): WaitPopup | null {
    return this.popup;
  }

  /** Operations that had to close the popup open it again with the message that it showed, which may be null. */
  openPopup(popup?: WaitPopup | null, onOpened?: () => void): void {
    if (this.isOpen()) throw new InvalidOperationException("La fenêtre d'attente est déjà ouverte");
    this.popup = popup ?? WaitPopupContext.DEFAULT_MESSAGE;
    onOpened?.();
  }

  closePopup(onClosed?: () => void): void {
    this.popup = null;
    onClosed?.();
  }

  /** Shows a question in place of the popup, which the question opens again with the function that it receives. */
  closeAndReopen(onClosed: (reopen: () => void) => void, onReopened: () => void): void {
    onClosed(onReopened);
  }

  /** The message on show, or null. A message that is given is shown in its place. */
  message(_text?: string | null): string | null {
    return null;
  }
}
