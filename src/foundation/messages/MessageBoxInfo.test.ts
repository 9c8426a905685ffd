/*
 * Checks what a `MessageBoxInfo` makes of its arguments, without showing a box. The constructor
 * sorts the buttons into one of three members by their form, and `getButtonInfos` turns
 * descriptions into real buttons only when asked, which is also when clashing answers are refused.
 * The last test follows the callback that brings the wait popup back before answering.
 */
import { afterEach, expect, test, vi } from "vitest";
import { ButtonInfo } from "./ButtonInfo.js";
import { DialogResult } from "./DialogResult.js";
import { MessageBoxButtons } from "./MessageBoxButtons.js";
import { MessageBoxDefaultButton } from "./MessageBoxDefaultButton.js";
import { MessageBoxIcon } from "./MessageBoxIcon.js";
import { type BoxOptions, MessageBoxInfo } from "./MessageBoxInfo.js";

// Restores the clock even when the test with fake timers fails halfway, so that later tests don't
// inherit it.
afterEach(() => {
  vi.useRealTimers();
});

const callback = () => {};
const { YesNo } = MessageBoxButtons;
const { Question } = MessageBoxIcon;
const { Button2 } = MessageBoxDefaultButton;
const stop = { buttonText: "Arrêter", dialogResult: DialogResult.Cancel };
const print = new ButtonInfo("Imprimer", () => {});

// A number selects a standard set; for an array, the first element decides between ready-made
// buttons and descriptions. `[stop]` therefore lands in `dialogResultTextButtons`, `[print]` in
// `messageBoxButtonInfos`.
test.each<[BoxOptions, object]>([
  [[], { messageBoxButtons: MessageBoxButtons.Ok, messageBoxIcon: MessageBoxIcon.None, dialogResultCallback: null }],
  [
    [YesNo, Question, callback],
    { messageBoxButtons: YesNo, messageBoxIcon: Question, messageBoxDefaultButton: 0, dialogResultCallback: callback },
  ],
  [[[stop], Question, null, Button2], { dialogResultTextButtons: [stop], messageBoxDefaultButton: Button2 }],
  [[[print], Question], { messageBoxButtonInfos: [print], dialogResultTextButtons: null }],
])("options %#: each goes to its member", (options, expected) => {
  expect(new MessageBoxInfo("m", "t", ...options)).toMatchObject(expected);
});

test("the buttons follow later changes of their descriptions; added buttons replace them", () => {
  const goOn = { buttonText: "Continuer", dialogResult: DialogResult.Ok };
  const box = new MessageBoxInfo("m", "t", [stop, goOn]);
  // The box keeps the description objects themselves, so a caption changed before `getButtonInfos`
  // runs is the one that appears.
  goOn.buttonText = "Continuer quand même";
  expect(box.getButtonInfos()?.map(({ text }) => text)).toEqual(["Arrêter", "Continuer quand même"]);
  box.addButtonInfo(print);
  expect(box.getButtonInfos()).toEqual([print]);
});

// Building the box succeeds; the error comes from `getButtonInfos`. Both buttons answer Cancel,
// which makes one group of two, and each of them is listed.
test("two buttons can't give the same answer", () => {
  const box = new MessageBoxInfo("Poursuivre ?", "Carte absente", [stop, { ...stop, buttonText: "Annuler" }]);
  expect(() => box.getButtonInfos()).toThrow(
    `Impossible d'exécuter l'action correspondant au bouton car plusieurs boutons de la MessageBox ont le même DialogResult :
- Bouton « Arrêter » => <strong>DialogResult = Cancel</strong>
- Bouton « Annuler » => <strong>DialogResult = Cancel</strong>

<u>Titre du message</u> :
Carte absente

<u>Message</u> :
Poursuivre ?
`,
  );
});

test("in a web page, the answer waits until the wait popup that the box closed is back", () => {
  vi.useFakeTimers();
  const openPopup = vi.fn((_context, onOpened) => onOpened());
  vi.stubGlobal("KelmConfig", { isInHtml: true });
  vi.stubGlobal("TheWaitPopupManager", { isOpen: () => true, getCurrentContext: () => "Lecture...", openPopup });
  const answer = vi.fn();
  const box = new MessageBoxInfo("m", "t", YesNo, Question, answer);
  box.reOpenWaitPopup = true;
  // The wait popup's context is captured here, while `isOpen` is true, and not when the answer
  // comes.
  const reply = box.getManagedWaitPopupDialogResultCallback();

  reply?.(DialogResult.Ok);
  expect(openPopup).toHaveBeenCalledExactlyOnceWith("Lecture...", expect.any(Function));
  expect(answer).not.toHaveBeenCalled();
  // The mock reports the popup as opened at once, so the remaining delay is the 100 ms timer that
  // lets the page draw it.
  vi.advanceTimersByTime(100);
  expect(answer).toHaveBeenCalledExactlyOnceWith(DialogResult.Ok);

  // The flag is read at each answer, so the same `reply` now skips the popup and the timer and
  // answers directly.
  box.reOpenWaitPopup = false;
  reply?.(DialogResult.Ok);
  expect(answer).toHaveBeenCalledTimes(2);
  expect(openPopup).toHaveBeenCalledOnce();
});
