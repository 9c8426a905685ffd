/*
 * Checks how nested operations share the wait popup, against a fake page popup whose whole state
 * is the variable `shown`. The fake opens and closes synchronously, so a test can read `shown`
 * right after a step, and `start` hands back an operation's ending so that tests can end
 * operations in the order they want. The manager's count of openings outlives a test, so each one
 * has to end what it starts or reset it.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { guarded } from "../../foundation/exceptions/guarded.js";
import type { WaitPopupContext } from "./WaitPopupContext.js";
import {
  closeStackedWaitPopup,
  openStackedWaitPopup,
  pushAndOpenWaitPopup,
  pushAndUpdateWaitPopupMessage,
  resetWaitPopup,
} from "./WaitPopupMessageStackManager.js";
import { withoutWaitPopup } from "./withoutWaitPopup.js";

/** What the user of a web page sees; null while the popup is closed. */
let shown: string | null;

const pagePopup = {
  isOpen: () => shown !== null,
  getCurrentContext: () => null,
  openPopup: (context: WaitPopupContext, onOpened: () => void) => {
    shown = context.message;
    onOpened();
  },
  closePopup: (onClosed?: () => void) => {
    shown = null;
    onClosed?.();
  },
  message: (text?: string) => {
    shown = text ?? shown;
    return shown;
  },
};

beforeEach(() => {
  shown = null;
  vi.stubGlobal("TheWaitPopupManager", pagePopup);
});

type End = (result: string) => void;

/** Starts an operation that shows a message, and gives what ends it. */
function start(message: string | null, callback: End = () => {}): End {
  let end: End | undefined;
  pushAndOpenWaitPopup(message, callback, (close: End) => {
    end = close;
  });
  // The fake calls `onOpened` at once, so `end` is assigned by the time it is returned.
  return end as End;
}

test("a nested operation puts the message back, and the outer one closes the popup before its callback", () => {
  const endings: unknown[] = [];
  const note = (result: string) => endings.push([result, shown]);
  const endOuter = start("Facture...", note);
  const endInner = start("AMO...", note);
  const restore = pushAndUpdateWaitPopupMessage("Localité...", note);
  expect(shown).toBe("Localité...");
  restore("found");
  endInner("filled");
  endOuter("saved");
  expect(endings).toEqual([
    ["found", "AMO..."],
    ["filled", "Facture..."],
    ["saved", null],
  ]);
});

test("after a message box has closed the popup, it stays open until its last operation ends", () => {
  const endOuter = start("Facture...");
  pagePopup.closePopup();
  const endInner = start("Envoi...");
  // The second start found the popup closed and raised the count from 1 to 2; this end only brings
  // it back to 1, which keeps the popup open.
  endInner("");
  expect(shown).toBe("Envoi...");
  endOuter("");
  expect(shown).toBeNull();
});

test("after an entry that can't be opened, the popup still closes with the operation that opened it", () => {
  const endOuter = start("Facture...");
  const fail = vi.fn();
  const open = () => {
    throw new Error("cassé");
  };
  guarded(
    fail,
    [],
    (done, resume) => withoutWaitPopup(open, done, resume),
    (_error, then) => then(),
  );
  expect([fail.mock.calls, shown]).toEqual([[[]], null]);
  // The popup is made open again by hand. That the outer end closes it shows the count is back at
  // 1: with 0, `closeStackedWaitPopup` would leave it open.
  shown = "Contrôles...";
  endOuter("");
  expect(shown).toBeNull();
});

test("a popup that another service opened stays open", () => {
  shown = "Lecture...";
  start("Patient...")("");
  // The popup wasn't opened through the manager, so the count is 0 here and this call must not
  // close it.
  closeStackedWaitPopup(() => {});
  expect(shown).toBe("Lecture...");

  shown = null;
  openStackedWaitPopup(null, () => {});
  expect(shown).toBe("Veuillez patienter...");
  closeStackedWaitPopup(() => {});
  expect(shown).toBeNull();
});

const fail = () => {
  throw new Error("panne");
};

test("an operation that throws leaves the popup as it found it", () => {
  expect(() => pushAndOpenWaitPopup("Lecture...", () => {}, fail)).toThrow("panne");
  expect(shown).toBeNull();

  const end = start("Facture...");
  // The popup is already open this time, so undoing means putting the former message back, not
  // closing.
  expect(() => pushAndOpenWaitPopup("AMO...", () => {}, fail)).toThrow("panne");
  expect(shown).toBe("Facture...");
  end("");
  expect(shown).toBeNull();
});

test("a callback that throws doesn't undo another operation's opening", () => {
  const endOuter = start("Facture...");
  pagePopup.closePopup();
  // The operation ends at once, so the callback's error passes through the `catch` in `run`. The
  // opening is already undone by then; undoing it twice would bring the count from 1 to 0 and
  // close the outer operation's popup.
  expect(() => pushAndOpenWaitPopup("Envoi...", fail, (close) => close())).toThrow("panne");
  expect(shown).not.toBeNull();
  endOuter("");
  expect(shown).toBeNull();
});

test("a reset forgets an operation that never ended", () => {
  start("Lecture...");
  resetWaitPopup();
  expect(shown).toBeNull();
  // If the lost opening still counted, this one would be the second, and its end would leave the
  // popup open.
  start("Facture...")("");
  expect(shown).toBeNull();
});
