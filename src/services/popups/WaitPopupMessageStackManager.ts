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
  if (globals.TheWaitPopupManager.isOpen()) {
    const restoreMessage = pushAndUpdateWaitPopupMessage(message, (then: () => void) => then());
    run(onOpened, restoreMessage, callback);
  } else openStackedWaitPopup(message, () => run(onOpened, closeStackedWaitPopup, callback));
}

/** The opening is undone once: when the operation ends or when it throws, whichever comes first. */
function run<Results extends unknown[]>(
  operation: (close: (...results: Results) => void) => void,
  undoOpening: (then: () => void) => void,
  callback: (...results: Results) => void,
): void {
  let isUndone = false;
  const undo = (then: () => void) => {
    if (isUndone) return then();
    isUndone = true;
    undoOpening(then);
  };
  try {
    operation((...results) => undo(() => callback(...results)));
  } catch (error) {
    undo(() => {});
    throw error;
  }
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

/** For an entry within an operation, which the operation's popup must not cover. Afterwards its openings count again. */
export function setOpeningsAside(): () => void {
  const ofOperation = openings;
  openings = 0;
  return () => {
    openings = ofOperation;
  };
}

/** Forgets what an abandoned flow left open. For the moment when the host starts a wizard. */
export function resetWaitPopup(): void {
  openings = 0;
  if (globals.TheWaitPopupManager.isOpen()) globals.TheWaitPopupManager.closePopup();
}
