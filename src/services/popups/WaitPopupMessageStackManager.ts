import { globals } from "../../shared.js";
import { WaitPopupContext } from "./WaitPopupContext.js";

/**
 * Shares the one wait popup between nested operations. Each shows its own message and then puts the former one
 * back, and the popup closes with the operation that opened it:
 *
 *     pushAndOpenWaitPopup("Enregistrement...", callback, (close) => save(patient, close));
 */

/** The openings that nothing has closed yet. */
let openings = 0;

/** Opens the wait popup, then runs an operation. What the operation gives to `close` goes on to the callback. */
export function pushAndOpenWaitPopup<Results extends unknown[]>(
  message: string | null,
  callback: (...results: Results) => void,
  onOpened: (close: (...results: Results) => void) => void,
): void {
  if (globals.TheWaitPopupManager.isOpen()) onOpened(pushAndUpdateWaitPopupMessage(message, callback));
  else openStackedWaitPopup(message, () => onOpened((...results) => closeStackedWaitPopup(() => callback(...results))));
}

/** Shows a message until the returned function is called, which passes its arguments on to the callback. */
export function pushAndUpdateWaitPopupMessage<Results extends unknown[]>(
  message: string | null,
  callback: (...results: Results) => void,
): (...results: Results) => void {
  const formerMessage = globals.TheWaitPopupManager.message();
  updateWaitPopupMessage(message);
  return (...results) => {
    updateWaitPopupMessage(formerMessage);
    callback(...results);
  };
}

/** Changes the message of an open wait popup. */
export function updateWaitPopupMessage(message: string | null): void {
  const { TheWaitPopupManager } = globals;
  if (message !== null && TheWaitPopupManager.isOpen()) TheWaitPopupManager.message(message);
}

export function openStackedWaitPopup(message: string | null, onOpened: () => void): void {
  const { TheWaitPopupManager } = globals;
  openings++;
  if (!TheWaitPopupManager.isOpen()) {
    TheWaitPopupManager.openPopup(new WaitPopupContext(message), onOpened);
    return;
  }
  updateWaitPopupMessage(message);
  onOpened();
}

/** Closes the wait popup unless another opening still needs it. A message box may have closed it meanwhile. */
export function closeStackedWaitPopup(onClosed: () => void): void {
  const { TheWaitPopupManager } = globals;
  const isLast = openings === 1;
  if (openings > 0) openings--;
  if (isLast && TheWaitPopupManager.isOpen()) TheWaitPopupManager.closePopup(onClosed);
  else onClosed();
}
