import { globals } from "../../shared.js";
import { WaitPopupContext } from "./WaitPopupContext.js";

/** Runs an entry that the caller's wait popup would cover. The popup comes back once the entry has ended. */
export function withoutWaitPopup<Results extends unknown[]>(
  launch: (onEnded: (...results: Results) => void) => void,
  callback: (...results: Results) => void,
): void {
  if (!globals.TheWaitPopupManager.isOpen()) {
    launch(callback);
    return;
  }
  const message = globals.TheWaitPopupManager.message();
  globals.TheWaitPopupManager.closePopup(() =>
    launch((...results) => showWaitPopup(message, () => callback(...results))),
  );
}

function showWaitPopup(message: string | null, onShown: () => void): void {
  const { TheWaitPopupManager } = globals;
  if (TheWaitPopupManager.isOpen()) {
    TheWaitPopupManager.message(message);
    onShown();
  } else TheWaitPopupManager.openPopup(new WaitPopupContext(message), onShown);
}
