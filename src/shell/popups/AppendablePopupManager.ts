import { InvalidOperationException } from "../../foundation/exceptions/InvalidOperationException.js";
import { NotImplementedException } from "../../foundation/exceptions/NotImplementedException.js";
import type { AbsPopupPageContext } from "../../services/popups/AbsPopupPageContext.js";
import { globals } from "../../shared.js";

/** Shows popups as alerts of the host. */
export class AppendablePopupManager {
  /** The open popups, the newest last. */
  readonly contexts: AbsPopupPageContext[] = [];

  /**
   * Whether the user must log in again before a request can succeed; `retry` then repeats it. On a phone the host
   * sees to the login.
   */
  isReconnectionNeeded(_client: object, _result: object, _retry: () => void): boolean {
    return false;
  }

  getCurrentContext(): AbsPopupPageContext | null {
    return this.contexts.at(-1) ?? null;
  }

  openPopup(context: AbsPopupPageContext, onOpened?: () => void): void {
    this.contexts.push(context);
    globals.TheWebBridgeWrapper.alertOpen(this, context, onOpened);
  }

  closePopup(onClosed?: () => void): void {
    if (!this.contexts.pop()) {
      throw new InvalidOperationException("Le contexte ne peut pas être dépilé car la pile est vide.");
    }
    onClosed?.();
  }

  /** Closes pages that the engine shows; only web pages do. */
  popPage(_onClosed?: () => void): void {
    throw new NotImplementedException();
  }
}
