/*
 * Checks how a result reads its status, chooses its texts and reaches the user as a message box, a
 * question or a text prompt. The results come from plain replies through `buildWithProperties`, or
 * are filled by hand, and the assertions read their getters, their box or what the stubbed
 * `openPopup` received. That stub is shared by the tests and emptied before each one, so call
 * counts and indexes concern the current test alone.
 */
import { beforeEach, expect, test, vi } from "vitest";
import type { TextPromptPopupContext } from "../../services/popups/prompts/TextPromptPopupContext.js";
import { alertButtons } from "../../shell/bridge/alertButtons.js";
import { closeNothing } from "../messages/clickHandlers.js";
import { DialogResult } from "../messages/DialogResult.js";
import { MessageBoxIcon } from "../messages/MessageBoxIcon.js";
import { MessageButtons } from "../messages/MessageButtons.js";
import { PromptType } from "../messages/PromptType.js";
import { buildWithProperties } from "../model/Prototype.js";
import { DeleteResult } from "./DeleteResult.js";
import { EntityState } from "./EntityState.js";
import { ResultBase } from "./ResultBase.js";
import { ResultStatus } from "./ResultStatus.js";
import { SaveResult } from "./SaveResult.js";

const openPopup = vi.fn();
// The popup manager is looked up as a global, so the stub has to be installed there. Without the
// reset, `mock.calls[0]` could be the popup of an earlier test.
beforeEach(() => {
  openPopup.mockReset();
  vi.stubGlobal("TheConfirmPopupManager", { openPopup });
});

const { Success, Message, ConcurrencyAccessUpdated, ConcurrencyAccessDeleted, InterruptionMessage } = ResultStatus;

test("a conflict without a text of the server names what changed", () => {
  const result = buildWithProperties(
    {
      Status: ConcurrencyAccessUpdated,
      Item: {
        ConcurrencyStamp: null,
        EntityName: "Patient",
        EntityState: EntityState.Modified,
        ServerItem: { Id: "7", TimeStamp: "10:30", UserStamp: "dupont" },
      },
    },
    SaveResult,
  );
  // The item has a `ConcurrencyStamp` key, and the key alone marks a conflict, even with a null
  // value. The description then moves to `ConcurrencyContext` and leaves no item behind.
  expect(result.Item).toBeNull();
  expect(result.Title).toBe("Donnée mise à jour");
  // The reply has no `Error`, so the getter joins the text of the status, the action of
  // `SaveResult` and the description of the conflict.
  expect(result.Error).toBe(`Un autre utilisateur ou un autre processus a modifié une ou plusieurs données.

L'enregistrement n'a pas pu être réalisé sur le serveur.

Informations complémentaire sur le contexte de cette erreur :

Type d'entité en erreur : Patient
Etat de l'entité : Modifié

Identifiant de l'entité : 7
Timestamp : 10:30
Userstamp : dupont
`);
});

test("a deletion that the server refused is no success", () => {
  const result = buildWithProperties({ Status: Success, DeleteStatus: ConcurrencyAccessDeleted }, DeleteResult);
  // `DeleteStatus` counts once `Status` is Success: here 0 and 6 give 6, which is a message and
  // brings the title of a deletion.
  expect(result.isSuccess()).toBe(false);
  expect(result.isMessage()).toBe(true);
  expect(result.Title).toBe("Donnée supprimée(s)");
});

// Each row gives a reply and the members its box must have; null means that there is no box.
test.each([
  ["a success", { Status: Success }, null],
  ["a success with a message", { Status: Success, Message: "Pensez au bilan" }, { message: "Pensez au bilan" }],
  ["a message", { Status: Message, Message: "m", Title: "t" }, { message: "m", title: "t", messageBoxIcon: 1 }],
  ["a missing message", { Status: Message, Error: "e" }, { message: "e" }],
  [
    "an error",
    { Status: ResultStatus.Error, Error: "e" },
    { message: "e", messageBoxIcon: MessageBoxIcon.ErrorWithGif },
  ],
  ["an error with a message", { Status: ResultStatus.Error, Error: "e", Message: "m" }, { message: "m" }],
])("the message box of %s", (_case, reply, expected) => {
  // No callback is needed here, because none of the rows is a question.
  const box = buildWithProperties(reply, ResultBase).toMessageBoxInfo();
  if (expected) expect(box).toMatchObject(expected);
  else expect(box).toBeNull();
});

test("showError shows the error even where there is a message, and a conflict as a message", () => {
  // The status Error isn't one of the message statuses, so the box takes `Error` and leaves "m"
  // aside. The conflict below goes through `showMessage`, which prefers "m".
  buildWithProperties({ Status: ResultStatus.Error, Error: "e", Message: "m" }, ResultBase).showError();
  buildWithProperties({ Status: ConcurrencyAccessUpdated, Error: "e", Message: "m" }, ResultBase).showError();
  expect(openPopup.mock.calls.map(([context]) => context.content)).toEqual(["<p>e</p>", "<p>m</p>"]);
});

test("showMessage calls back at once when there is nothing to show", () => {
  const callback = vi.fn();
  ResultBase.buildSuccess().showMessage(callback);
  // With no box to close, `showMessage` has to call back itself, or the caller would wait for an
  // answer that never comes.
  expect(callback).toHaveBeenCalledOnce();
  expect(openPopup).not.toHaveBeenCalled();
});

test("a question of the server has its buttons, and its answer tells whether the server goes on", () => {
  const question = buildWithProperties(
    {
      Status: InterruptionMessage,
      Message: "Remplacer ?",
      DialogResultTextButtons: [
        { ButtonText: "Remplacer", DialogResult: DialogResult.Yes, ImportantButton: true, ValidatingButton: true },
        { ButtonText: "Garder", DialogResult: DialogResult.No, ImportantButton: false, ValidatingButton: false },
      ],
      ContinueResult: [DialogResult.Yes],
      InterruptionExceptionId: "i1",
    },
    ResultBase,
  );
  // A question is useless without someone to receive the answer, so building its box without a
  // callback throws.
  expect(() => question.toMessageBoxInfo()).toThrow("_dialogResultCallback ne peut pas être null");

  const callback = vi.fn();
  question.showInterruption(callback);
  const buttons = alertButtons(openPopup.mock.calls[0]?.[0]);
  expect(buttons.map(({ text }) => text)).toEqual(["Remplacer", "Garder"]);
  // Presses both buttons in turn. Yes is in `ContinueResult` and gives true, No isn't and gives
  // false; the text stays null because no prompt was asked for.
  for (const button of buttons) button.callback?.();
  expect(callback.mock.calls).toEqual([
    [true, [DialogResult.Yes], null, "i1"],
    [false, [DialogResult.No], null, "i1"],
  ]);
});

test("a server that asks for a text receives what the user typed", () => {
  const question = new ResultBase();
  Object.assign(question, {
    Status: InterruptionMessage,
    PromptType: PromptType.String,
    MessageButtons: MessageButtons.OKCancel,
    ContinueResult: [DialogResult.Ok],
    InterruptionExceptionId: "i2",
  });
  const callback = vi.fn();
  // Plays the user, who types and then confirms. The text must be set before `onOk`, since the
  // answer's handler reads `result` from the context at that moment.
  vi.stubGlobal("ThePromptManager", {
    openPopup(context: TextPromptPopupContext) {
      context.result = "12 rue des Lilas";
      context.onOk?.(closeNothing);
    },
  });
  question.showInterruption(callback);
  expect(callback).toHaveBeenCalledExactlyOnceWith(true, [DialogResult.Ok], "12 rue des Lilas", "i2");
});

test("a message that the server omitted is the error from its first box on", () => {
  const result = buildWithProperties({ Status: Message, Error: "E" }, ResultBase);
  // The order of these checks matters: `hasMessage` reads the stored text, and building the box
  // stores the error "E" there, which changes the later answer.
  expect(result.hasMessage()).toBe(false);
  expect(result.toMessageBoxInfo()?.message).toBe("E");
  expect([result.Message, result.hasMessage()]).toEqual(["E", true]);
});

test("only a title of the server counts as one", () => {
  // Reads the stored title, since the `Title` getter would replace null with the text of the
  // status.
  const hasTitle = (Title: string | null) => buildWithProperties({ Title }, ResultBase).hasTitle();
  expect(["T", "", null].map(hasTitle)).toEqual([true, false, false]);
});
