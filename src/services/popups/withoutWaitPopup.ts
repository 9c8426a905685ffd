import { globals } from "../../shared.js";
import { setOpeningsAside, updateWaitPopupMessage } from "./WaitPopupMessageStackManager.js";

/**
 * Runs an entry that the caller's wait popup would cover, also after a request of the entry itself. The popup comes back
 * once the entry has ended.
 */
export function withoutWaitPopup<Results extends unknown[]>(
  launch: (onEnded: (...results: Results) => void) => void,
  callback: (...results: Results) => void,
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
  if (wasOpen) TheWaitPopupManager.closePopup(() => launch(end));
  else launch(end);
}
