import { globals } from "../../shared.js";
import { WaitPopupContext } from "./WaitPopupContext.js";

/** Runs an entry that the caller's wait popup would cover. The popup comes back once the entry has ended. */
export function withoutWaitPopup<Results extends unknown[]>(
  launch: (onEnded: (...results: Results) => void) => void,
  callback: (...results: Results) => void,
): void {
  const { TheWaitPopupManager } = globals;
  const [wasOpen, message] = [TheWaitPopupManager.isOpen(), TheWaitPopupManager.message()];
  let hasEnded = false;
  const end = (...results: Results) => {
    // Both clicks of a double click may answer. After the operation, nobody would close the popup again.
    if (hasEnded) return;
    hasEnded = true;
    if (wasOpen) showWaitPopup(message, () => callback(...results));
    else callback(...results);
  };
  if (wasOpen) TheWaitPopupManager.closePopup(() => launch(end));
  else launch(end);
}

function showWaitPopup(message: string | null, onShown: () => void): void {
  const { TheWaitPopupManager } = globals;
  if (TheWaitPopupManager.isOpen()) {
    TheWaitPopupManager.message(message);
    onShown();
  } else TheWaitPopupManager.openPopup(new WaitPopupContext(message), onShown);
}
