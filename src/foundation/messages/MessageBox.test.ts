/*
 * Drives message boxes from the call that shows them to the answer that comes back, with the popup
 * managers replaced by mocks. `openPopup` receives the finished context and displays nothing;
 * `shownButtons` turns the latest context into buttons that the tests click. Closing is simulated
 * too: a click passes a function to `close`, and the answer is due when the test runs that
 * function. Tests that need a web page stub `KelmConfig` themselves.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { alertButtons } from "../../shell/bridge/alertButtons.js";
import { ButtonInfo } from "./ButtonInfo.js";
import { DialogResult } from "./DialogResult.js";
import { show, showAndCallback } from "./MessageBox.js";
import { MessageBoxButtons } from "./MessageBoxButtons.js";
import { MessageBoxIcon } from "./MessageBoxIcon.js";
import { MessageBoxInfo } from "./MessageBoxInfo.js";
import { UiElementType } from "./UiElementType.js";

const openPopup = vi.fn();
const waitPopup = { isOpen: vi.fn(), closePopup: vi.fn() };
// `mockReset` also drops return values, so `isOpen` must be set to false again. Were it true,
// `showAndCallback` would hand the opening to `closePopup`, whose mock never runs it.
beforeEach(() => {
  openPopup.mockReset();
  waitPopup.isOpen.mockReset().mockReturnValue(false);
  waitPopup.closePopup.mockReset();
  vi.stubGlobal("TheConfirmPopupManager", { openPopup });
  vi.stubGlobal("TheWaitPopupManager", waitPopup);
});

/** The buttons that the host's alert offers. */
const shownButtons = () => alertButtons(openPopup.mock.lastCall?.[0]);

test.each([
  [MessageBoxButtons.Ok, ["Ok"], [DialogResult.Ok]],
  [MessageBoxButtons.OkCancel, ["Ok", "Annuler"], [DialogResult.Ok, DialogResult.Cancel]],
  [MessageBoxButtons.YesNoCancel, ["Oui", "Non", "Annuler"], [DialogResult.Yes, DialogResult.No, DialogResult.Cancel]],
  [MessageBoxButtons.YesNoSecured, ["Oui", "Non"], [DialogResult.Yes, DialogResult.No]],
])(
  "on a phone, the buttons %i are %j, and each gives its answer after the box has closed",
  (buttons, texts, results) => {
    const answer = vi.fn();
    showAndCallback("Continuer ?\nVraiment ?", "Question", buttons, MessageBoxIcon.None, answer);
    expect(openPopup.mock.lastCall?.[0]).toMatchObject({
      title: "Question",
      content: "<p>Continuer ?<br />Vraiment ?</p>",
    });
    expect(shownButtons().map(({ text }) => text)).toEqual(texts);
    // The count taken before the click must not change until the function given to `close` runs.
    // With OkCancel, the second button starts at 1 call, stays at 1 after the click and brings it
    // to 2 once closed.
    for (const button of shownButtons()) {
      const close = vi.fn();
      const answers = answer.mock.calls.length;
      button.callback?.(close);
      expect(answer).toHaveBeenCalledTimes(answers);
      close.mock.calls[0]?.[1]();
    }
    expect(answer.mock.calls).toEqual(results.map((result) => [result]));
  },
);

test("an open wait popup is closed before the box opens, unless the box leaves it", () => {
  waitPopup.isOpen.mockReturnValue(true);
  const box = new MessageBoxInfo("m", "t");
  showAndCallback(box);
  expect(openPopup).not.toHaveBeenCalled();
  // The first argument of `closePopup` is the function that opens the box; running it plays the
  // end of the closing.
  waitPopup.closePopup.mock.calls[0]?.[0]();
  expect(openPopup).toHaveBeenCalledOnce();

  // `isOpen` still says true here, so it is this flag alone that makes the second showing open
  // directly.
  box.closeWaitPopup = false;
  showAndCallback(box);
  expect(openPopup).toHaveBeenCalledTimes(2);
});

test("a box that can't be shown is refused", () => {
  // The sets are numbered 0 to 6, so 7 has no name and no buttons can be chosen for it.
  const unknown = 7 as MessageBoxButtons;
  expect(() => showAndCallback("m", "t", unknown)).toThrow(
    "« 7 » ne fait pas partie de l'enum « KelmEnums.MessageBoxButtons »",
  );
  vi.stubGlobal("TheConfirmPopupManager", null);
  expect(() => showAndCallback("m", "t")).toThrow("TheConfirmPopupManager a une valeur null.");
});

test("a web page has an error popup, which answers when it is closed", () => {
  // This mock reports the popup as closed immediately, so the answer arrives before
  // `showAndCallback` returns.
  const showError = vi.fn((_error, onClosed) => onClosed());
  vi.stubGlobal("KelmConfig", { isInHtml: true });
  vi.stubGlobal("ThePopupHelper", { showError });
  const answer = vi.fn();
  showAndCallback("Serveur absent", "Erreur", MessageBoxButtons.Ok, MessageBoxIcon.ErrorWithGif, answer);
  expect(showError.mock.calls[0]?.[0]).toEqual({ name: "Erreur", message: "Serveur absent" });
  expect(answer).toHaveBeenCalledExactlyOnceWith(DialogResult.Ok);
  expect(openPopup).not.toHaveBeenCalled();
});

// A refused `confirm` gives No even for OkCancel, so callers of `show` must not wait for Cancel.
// YesNo is rejected by its name before a dialog appears.
test("the page's own dialogs offer two sets of buttons", () => {
  const confirm = vi.fn(() => false);
  vi.stubGlobal("confirm", confirm);
  expect(show("Quitter ?", "Départ", MessageBoxButtons.OkCancel)).toBe(DialogResult.No);
  expect(confirm).toHaveBeenCalledExactlyOnceWith("Départ\n\nQuitter ?");
  expect(() => show("", "", MessageBoxButtons.YesNo)).toThrow("la valeur YesNo pour MessageBoxButtons.");
});

test("a web page's box is answered by the first click, whatever is clicked while it closes", () => {
  vi.stubGlobal("KelmConfig", { isInHtml: true });
  const answer = vi.fn();
  const results = [DialogResult.Yes, DialogResult.No];
  const texts = results.map((dialogResult) => ({ buttonText: "", dialogResult }));
  const readyMade = results.map((result) => ButtonInfo.forResult("", result, answer));
  // The three forms take different paths: a standard set becomes methods on the context,
  // descriptions become new buttons, and ready-made buttons carry their own callback. The
  // ready-made ones must not trigger the box's callback as well, or `answer` would count two
  // calls.
  for (const buttons of [MessageBoxButtons.YesNo, texts, readyMade]) {
    const box = new MessageBoxInfo("Supprimer ?", "Question", buttons, MessageBoxIcon.None, answer);
    // The box may be shown again, and then takes an answer again.
    for (let showing = 0; showing < 2; showing++) {
      showAndCallback(box);
      const [yes, no] = shownButtons();
      answer.mockReset();
      const close = vi.fn();
      // Three clicks share one `close` before it has finished. The first, Yes, settles the answer;
      // the repeated Yes and the late No are dropped. The second showing must accept a click
      // again, so the block belongs to a showing and not to the button.
      for (const button of [yes, yes, no]) button?.callback?.(close);
      // A further close would take the box that the answer opens.
      expect(close).toHaveBeenCalledOnce();
      close.mock.calls[0]?.[1]();
      expect(answer).toHaveBeenCalledExactlyOnceWith(DialogResult.Yes);
    }
  }
});

test("a web page that closes its boxes itself gets one answer too, and at once", () => {
  vi.stubGlobal("KelmConfig", { isInHtml: true });
  const answer = vi.fn();
  for (const buttons of [MessageBoxButtons.Ok, [{ buttonText: "Supprimer", dialogResult: DialogResult.Ok }]]) {
    answer.mockReset();
    showAndCallback("Supprimer ?", "Question", buttons, MessageBoxIcon.None, answer);
    const context = openPopup.mock.lastCall?.[0];
    const [button] = context.uiElementManager.byType(UiElementType.ButtonInfo);
    // A standard set adds no `ButtonInfo` to the context, so its click goes through `onOk`; the
    // described button is found by its type. Neither gets a `close`, hence the answer comes during
    // the first click and the second adds nothing.
    for (const _click of [1, 2]) (button?.callback ?? context.onOk)();
    expect(answer).toHaveBeenCalledExactlyOnceWith(DialogResult.Ok);
  }
});
