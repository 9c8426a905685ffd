import { vi } from "vitest";
import { closeNothing } from "../../foundation/messages/clickHandlers.js";
import type { AbsPopupPageContext } from "../../services/popups/AbsPopupPageContext.js";
import { AppendablePopupManager } from "../../shell/popups/AppendablePopupManager.js";

/** Stands in for the popup service of a web page, which can save and close the pages that it shows. */
export class PopupDouble extends AppendablePopupManager {
  static install(): PopupDouble {
    const popups = new PopupDouble();
    vi.stubGlobal("ThePopupManager", popups);
    return popups;
  }

  override openPopup(context: AbsPopupPageContext): void {
    this.contexts.push(context);
  }

  override popPage(onClosed?: () => void): void {
    this.closePopup(onClosed);
  }

  /** Changes the model of the newest page, and presses its saving button. */
  save(inputs: object = {}): void {
    const page = this.getCurrentContext();
    Object.assign(page?.model ?? {}, inputs);
    page?.onSave?.(closeNothing);
  }

  cancel(): void {
    const onCanceled = this.getCurrentContext()?.onCanceled;
    if (typeof onCanceled === "function") onCanceled((_success, onClosed) => this.closePopup(onClosed));
  }
}
