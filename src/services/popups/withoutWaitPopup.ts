import { type Resume, unguarded } from "../../foundation/exceptions/guarded.js";
import { globals } from "../../shared.js";
import { setOpeningsAside, updateWaitPopupMessage } from "./WaitPopupMessageStackManager.js";

/**
 * Runs an entry that the caller's wait popup would cover, also after a request of the entry itself. The popup comes back
 * once the entry has ended. `resume` guards the opening, which may have to wait.
 */
export function withoutWaitPopup<Results extends unknown[]>(
  launch: (onEnded: (...results: Results) => void) => void,
  callback: (...results: Results) => void,
  resume: Resume = unguarded,
): void {
  const { TheWaitPopupManager } = globals;
  const [wasOpen, message] = [TheWaitPopupManager.isOpen(), TheWaitPopupManager.message()];
  const popup = wasOpen ? TheWaitPopupManager.getCurrentContext() : null;
  const restoreOpenings = setOpeningsAside();
  let hasEnded = false;
  const end = (...results: Results) => {
    // Both clicks of a double click may answer. After the operation, nobody would close the popup again.
    if (hasEnded) return;
    hasEnded = true;
    restoreOpenings();
    if (!wasOpen) return callback(...results);
    const goOn = () => {
      updateWaitPopupMessage(message);
      callback(...results);
    };
    if (TheWaitPopupManager.isOpen()) goOn();
    else TheWaitPopupManager.openPopup(popup, goOn);
  };
  const start = resume(() => {
    try {
      launch(end);
    } catch (error) {
      // Nobody will call back, and the caller's operation must still close its popup.
      if (!hasEnded) restoreOpenings();
      throw error;
    }
  });
  if (wasOpen) TheWaitPopupManager.closePopup(start);
  else start();
}
