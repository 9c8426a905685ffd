/*
 * Runs the page controllers against doubles of the host, the popups and the server, so that each
 * test decides when a box is answered, a popup cancelled or a reply delivered. `openPopup` has to
 * come before a controller that works in a popup, because the constructor reads the top context
 * and a main controller hooks its validation into it; the returned `validate` then starts that
 * validation. `aPart` and `openComposite` build pages in parts on top of this. Checks that wait
 * are collected as callbacks, which lets a test answer them late or out of order.
 */
import { beforeEach, describe, expect, test, vi } from "vitest";
import { ButtonInfo } from "../../foundation/messages/ButtonInfo.js";
import { closeThen } from "../../foundation/messages/clickHandlers.js";
import { MessageBoxInfo } from "../../foundation/messages/MessageBoxInfo.js";
import { UiElementType } from "../../foundation/messages/UiElementType.js";
import { emptyDate } from "../../foundation/objects/Values.js";
import { ServerDouble } from "../../foundation/requests/ServerDouble.fixture.js";
import type { HtmlElement } from "../../platform/elements.js";
import { aPrescriber } from "../../records/people/people.fixture.js";
import { PopupDouble } from "../../records/settings/PopupDouble.fixture.js";
import { globals } from "../../shared.js";
import { HostDouble } from "../../shell/bridge/HostDouble.fixture.js";
import { PrescriberEditionViewModel } from "../edition/PrescriberEditionViewModel.js";
import { InputsValidationResult } from "../popups/InputsValidationResult.js";
import type { ValidateCallback } from "../popups/inputsValidation.js";
import { PopupSavePageContext } from "../popups/PopupSavePageContext.js";
import { CompositPageController } from "./CompositPageController.js";
import { PageController } from "./PageController.js";
import type { PageControllerModel } from "./PageControllerModel.js";
import { PopupPageController } from "./PopupPageController.js";

let host: HostDouble;
let popups: PopupDouble;

beforeEach(() => {
  // Installed anew before each test, since the top popup and the last alert would otherwise depend
  // on the tests before.
  [host, popups] = [HostDouble.install(), PopupDouble.install()];
});

/**
 * Gives undefined when no box was shown, which one test below relies on.
 */
const lastAlert = () => host.alerts().at(-1);

/** Opens a popup, and gives what pressing its validating button does. */
function openPopup(model: object | null) {
  // The model must be on the context before a controller is built, as the constructor copies it
  // from there.
  const context = Object.assign(new PopupSavePageContext(), { model });
  popups.openPopup(context);
  const validate = (callback = vi.fn()) => {
    // Looked up at each press, because a main controller sets `validateInputs` in its constructor,
    // after the popup was opened.
    context.validateInputs?.(model, null, null, callback);
    return callback;
  };
  return { context, validate };
}

test("unread news come one by one from the last, and one that can't be marked stays open", () => {
  const [server, done, ids] = [ServerDouble.install(), vi.fn(), ["a", "b&c", "d"]];
  new PageController().displayAllUnreadLatestNews(ids, done);
  const shown = () => popups.contexts.map(({ url }) => url);
  const markAsRead = () =>
    popups.getCurrentContext()?.uiElementManager.byType(UiElementType.ButtonInfo)[0]?.callback?.();
  markAsRead();
  expect(server.sent).toMatchObject([{ url: "News/SaveUserNewsPopupRead", params: { _newsId: "d" } }]);
  // A failed save shows an error and never calls `goOn`, so "d" stays open. Cancelling it does go
  // on, to "b&c", whose id must be encoded in the url.
  server.sent[0]?.fail(500);
  host.press("Ok");
  expect(shown()).toEqual(["Home/ShowNews?newsId=d"]);
  popups.cancel();
  expect(shown()).toEqual(["Home/ShowNews?newsId=b%26c"]);
  markAsRead();
  server.sent[1]?.reply({ Status: 0 });
  expect(done).not.toHaveBeenCalled();
  popups.cancel();
  // Cancelling "a" finds the list empty and calls `done`. The caller's own array is empty too,
  // since the ids are popped from it.
  expect([shown(), ids, done.mock.calls.length]).toEqual([[], [], 1]);
});

test("a news that is marked late, or twice, closes no other page", () => {
  const [server, done] = [ServerDouble.install(), vi.fn()];
  new PageController().displayAllUnreadLatestNews(["a"], done);
  const [markAsRead] = popups.getCurrentContext()?.uiElementManager.byType(UiElementType.ButtonInfo) ?? [];
  // Two clicks send two requests, and both are still unanswered when the popup is cancelled.
  for (const _click of [1, 2]) markAsRead?.callback?.();
  popups.cancel();
  openPopup(null);
  for (const request of server.sent) request.reply({ Status: 0 });
  // The cancellation has used up `goOn`. If the two late replies got through, they would close the
  // popup opened since and call `done` again.
  expect([popups.contexts.length, done.mock.calls.length]).toEqual([1, 1]);
});

test("the user's site opens in a tab, and the wait popup closes either way", () => {
  const [server, open] = [ServerDouble.install(), vi.fn()];
  vi.stubGlobal("open", open);
  new PageController().myWebSiteFeatureClicked();
  expect(globals.TheWaitPopupManager.isOpen()).toBe(true);
  // The wait popup passes the failed result on to `showError`; only a success whose data is a text
  // opens a tab.
  server.sent[0]?.fail(500, "Panne");
  expect(lastAlert()).toMatchObject({ message: "<p>Panne</p>" });
  host.press("Ok");
  new PageController().myWebSiteFeatureClicked();
  server.sent[1]?.reply({ Status: 0, Data: "https://site.example" });
  expect(open).toHaveBeenCalledExactlyOnceWith("https://site.example", "_blank", "noopener");
  expect(globals.TheWaitPopupManager.isOpen()).toBe(false);
});

test("only the main controller takes over its popup, and only a single validating button can be pressed", () => {
  // No popup is open yet, so there is no context from which the constructor could take its page.
  expect(() => new PopupPageController()).toThrow();
  const { context } = openPopup(null);
  const onClick = vi.fn();
  // Buttons are added before the controller is built, as its constructor reads them once. This one
  // lacks `validate` and is filtered out, which leaves "Valider" as the only candidate.
  context.addElement(new ButtonInfo("Aide", vi.fn()));
  context.addElement(new ButtonInfo("Valider", onClick, { validate: true }));
  const part = new PopupPageController(false);
  expect(context.controller).toBeNull();
  part._onValidateUi();
  expect(onClick).toHaveBeenCalledOnce();
  // The popup was opened with a null model. The constructor accepts that, and the getter throws
  // only when the model is asked for.
  expect(() => part._model).toThrow("La propriété _model n'a pas été initialisée.");

  context.addElement(new ButtonInfo("Suivant", onClick, { validate: true }));
  const main = new PopupPageController();
  expect(context.controller).toBe(main);
  // With "Valider" and "Suivant" both validating, neither is chosen, and `_onValidateUi` has
  // nothing to press.
  expect(() => main._onValidateUi()).toThrow("Le delegué de validation n'a pas été initialisé");
});

// In the last two rows the check throws at once. `runValidation` then puts the caller's callback
// in place of its own wrapper, which would only have stored the outcome, so that the Ok of the
// error box reaches the caller.
test.each<[string, object, string, boolean]>([
  ["Veuillez saisir le nom", new PrescriberEditionViewModel(aPrescriber({ LastName: "" })), "Ok", false],
  ["Que désirez-vous", new PrescriberEditionViewModel(aPrescriber({ InvoicingNumber: "" })), "Corriger", false],
  [
    "Que désirez-vous",
    new PrescriberEditionViewModel(aPrescriber({ InvoicingNumber: "" })),
    "Continuer l'enregistrement",
    true,
  ],
  ["doit implémenter la méthode validateInputs", {}, "Ok", false],
  ["retourne null", { validateInputs: (callback: (result: null) => void) => callback(null) }, "Ok", false],
])("a validation that shows “%s” reports once, after the answer", (message, model, button, isValid) => {
  const { validate } = openPopup(model);
  new PopupPageController();
  const callback = validate();
  expect(lastAlert()).toMatchObject({ message: expect.stringContaining(message) });
  expect(callback).not.toHaveBeenCalled();
  host.press(button);
  expect(callback).toHaveBeenCalledExactlyOnceWith(isValid);
});

test("what the popup throws after a success isn't reported to it as a refusal", () => {
  const { validate } = openPopup(new PrescriberEditionViewModel(aPrescriber()));
  new PopupPageController();
  const callback = vi.fn(() => {
    throw new Error("cassé");
  });
  // The success comes at once, is held back, and is handed over after the try block. The exception
  // of the callback therefore reaches the caller instead of the error box, and the callback isn't
  // called again with false.
  expect(() => validate(callback)).toThrow("cassé");
  expect([callback.mock.calls, lastAlert()]).toEqual([[[true]], undefined]);
});

describe("a second click while the first one's check waits", () => {
  const [valid, invalid] = [new InputsValidationResult(true), new InputsValidationResult("Name", "m", "t")];

  /** The checks of a page that wait for the server. */
  function openWaitingPage(onStart = (_waiting: ValidateCallback[]) => {}) {
    const checks: ValidateCallback[] = [];
    const model: Partial<PageControllerModel> = {
      validateInputs(callback) {
        // Runs before the new check is added, so `onStart` sees only the earlier ones.
        onStart(checks);
        checks.push(callback);
      },
    };
    const { validate } = openPopup(model);
    const [click, save] = [() => validate(save), vi.fn()];
    // All clicks share one mock, and only reports of true count: calls with true, false and true
    // make 2.
    return { checks, model, click, saves: () => save.mock.calls.flat().filter(Boolean).length };
  }

  test.each([
    ["page", () => new PopupPageController()],
    [
      "page in parts",
      (model: object) =>
        new (class extends CompositPageController {
          /**
           * A part built outside the popup has no model of its own, so it is given the popup's.
           */
          _buildControllers = () => [aPart({ _model: model })];
        })(),
    ],
  ])("saves a %s once, and a later click saves again", (_kind, build) => {
    const { checks, model, click, saves } = openWaitingPage();
    build(model);
    click();
    click();
    // Emptying the list lets `pop` below find the check of the latest click. The first report is
    // dropped, because the second click has replaced the callback it was started for.
    for (const report of checks.splice(0)) report(valid);
    expect(saves()).toBe(1);

    // The request has failed, and the next inputs are refused before they are corrected.
    for (const result of [valid, invalid, valid]) {
      click();
      checks.pop()?.(result);
      if (result === invalid) host.press("Ok");
    }
    // One save from the double click and one from each of the two valid rounds; the refused round
    // adds none.
    expect(saves()).toBe(3);
  });

  test("counts alone, since the inputs may have changed", () => {
    const { checks, click, saves } = openWaitingPage();
    new PopupPageController();
    click();
    click();
    checks[1]?.(invalid);
    host.press("Ok");
    // A refusal leaves its callback in place. The late yes still meets another callback than the
    // one it started with, and is ignored.
    checks[0]?.(valid);
    expect([saves(), host.alerts().length]).toEqual([0, 1]);
  });

  test("counts alone on a page in parts too, where the first one had got further", () => {
    const { checks, model, click, saves } = openWaitingPage();
    const firstPart: Partial<PageControllerModel> = { validateInputs: (callback) => callback(valid) };
    new (class extends CompositPageController {
      _buildControllers = () => [firstPart, model].map((_model) => aPart({ _model }));
    })();
    click();
    // From now on the first part never answers, so the second click doesn't reach the second part.
    // That part still accepts the answer to its first check, and it is the composite's own
    // comparison of callbacks that drops the result.
    firstPart.validateInputs = () => {};
    click();
    checks[0]?.(valid);
    expect(saves()).toBe(0);
  });

  test("still saves where the model then gives up the first check", () => {
    // On the first click the list is empty and nothing happens. On the second, the first check is
    // refused when the new callback is already set, so the refusal isn't taken for the second
    // check's. Only that one is left, at index 0.
    const { checks, click, saves } = openWaitingPage((waiting) => waiting.pop()?.(new InputsValidationResult(false)));
    new PopupPageController();
    click();
    click();
    checks[0]?.(valid);
    expect(saves()).toBe(1);
  });

  test("lets the first one save where the page refuses a second", () => {
    const { click, saves } = openWaitingPage();
    const controller = new PopupPageController();
    click();
    controller._validateInputs = () => controller._validateInputsCallback(false);
    click();
    // Called directly, this skips the comparison in `reportOfValidation`. The refusal before
    // didn't clear the callback, so the yes gets through by that of the second click, which shares
    // the same `save`.
    controller._validateInputsCallback(true);
    expect(saves()).toBe(1);
  });
});

test.each([
  ["a page has set", true],
  ["the popup service took when it built the button", false],
])("a page that is given up while its check waits isn't saved, with a handler that %s", (_name, isSetLate) => {
  const checks: ValidateCallback[] = [];
  const { context, validate } = openPopup({ validateInputs: (callback: ValidateCallback) => checks.push(callback) });
  context.___init();
  const { onCanceled } = context;
  new PopupPageController();
  if (isSetLate) context.onCanceled = closeThen(() => {});
  const save = validate();
  // Undoes whatever the watching assigned to `onCanceled`. What has to stop the save now is that
  // the popup is no longer among the manager's contexts.
  if (!isSetLate) context.onCanceled = onCanceled;
  popups.cancel();
  checks[0]?.(new InputsValidationResult(true));
  expect(save).not.toHaveBeenCalled();
});

test("a controller's own message refuses the inputs, unless its answer has a taker", () => {
  const { validate } = openPopup({});
  const controller = new PopupPageController();
  const taker = vi.fn();
  const checks = [
    () => controller._showValidationMessage("m", "t"),
    () => controller._showValidationMessage("m", "t", taker),
    () => controller._showValidationMessage(new MessageBoxInfo("m", "t", undefined, undefined, taker)),
  ];
  const reports = checks.map((check) => {
    controller._validateInputs = check;
    const callback = validate();
    host.press("Ok");
    return callback.mock.calls;
  });
  // Only the first check has no taker and reports false. The second runs `onClosed` instead, and
  // the third box brings its own callback, which `??=` keeps.
  expect(reports).toEqual([[[false]], [], []]);
  expect(taker).toHaveBeenCalledTimes(2);
});

test("a disabled field gets its entry back once, however often it was disabled", () => {
  const controller = new PopupPageController(false, false);
  const field = { value: "Paris" } as HtmlElement;
  controller._disableField(field);
  // The field is already cleared by now. Storing its value again would overwrite "Paris", so the
  // first stored value is kept.
  controller._disableField(field);
  expect(field).toEqual({ value: "", disabled: true });
  controller._enableField(field);
  expect(field).toEqual({ value: "Paris", disabled: false });
  field.value = "Lyon";
  // The stored entry was deleted when it was given back, so this call leaves "Lyon" alone.
  controller._enableField(field);
  expect(field.value).toBe("Lyon");
});

test("an empty bound leaves that of a date picker", () => {
  const [min, max] = [new Date(2020, 0, 1), new Date(2024, 0, 1)];
  const picker = { min, max: null };
  new PopupPageController(false, false)._setDatePickerLimit(picker, { min: emptyDate(), max });
  expect(picker).toEqual({ min, max });
});

function openComposite(parts: PopupPageController[]) {
  const { validate } = openPopup({});
  const composite = new (class extends CompositPageController {
    /**
     * A class field is only assigned after the base constructor has run. That is early enough,
     * since the parts are built when they are first asked for.
     */
    _buildControllers = () => parts;
  })();
  return { composite, validate };
}

/**
 * Built as neither main controller nor in a popup, a part leaves the open context alone.
 * `Object.assign` goes through the `_model` setter, while the methods given shadow those of the
 * class.
 */
const aPart = (members: Partial<PopupPageController> = {}) =>
  Object.assign(new PopupPageController(false, false), members);

// No parts count as valid. A refusal ends the chain, so the third of "valid", "invalid", "valid"
// is never asked. A broken part catches its own exception and refuses once its box is closed.
test.each([
  [[], 0, true],
  [["valid", "valid"], 2, true],
  [["valid", "invalid", "valid"], 2, false],
  [["broken", "valid"], 1, false],
])("a page with the parts %j validates %i of them and reports %s", (states, count, isValid) => {
  let validated = 0;
  const model = (state: string): Partial<PageControllerModel> => ({
    validateInputs(callback) {
      validated++;
      if (state === "broken") throw new Error("cassé");
      callback(state === "valid" ? new InputsValidationResult(true) : new InputsValidationResult("Name", "m", "t"));
    },
  });
  const callback = openComposite(states.map((state) => aPart({ _model: model(state) }))).validate();
  if (!isValid) host.press("Ok");
  expect([validated, callback.mock.calls]).toEqual([count, [[isValid]]]);
});

test("the parts start in turn, until one throws", () => {
  const steps: string[] = [];
  let finishLoading = () => {};
  // Keeps the callback instead of calling it, so the first part goes on loading until the test
  // ends it.
  const initAsynch = (done: () => void) => {
    finishLoading = done;
  };
  const { composite } = openComposite([
    aPart({ isAsync: () => true, initAsynch, terminateInit: () => steps.push("loaded") }),
    aPart({ init: () => steps.push("second") }),
    aPart({ isAsync: () => true }),
    aPart({ init: () => steps.push("never") }),
  ]);
  const done = vi.fn();
  composite.initAsync(done);
  expect(steps).toEqual([]);
  finishLoading();
  expect(steps).toEqual(["loaded", "second"]);
  expect(done.mock.calls).toMatchObject([[{ message: expect.stringContaining("« initAsynch »") }]]);
});

test("a part that can't reload shows why, and the next one still does", () => {
  const _onReload = vi.fn();
  // The composite calls `reload` on each part, not `_onReload`, so the exception of the first is
  // caught and shown inside that part and the loop goes on.
  openComposite([aPart(), aPart({ _onReload })]).composite.reload();
  expect(lastAlert()).toMatchObject({ message: "<p>Cette méthode est abstraite</p>" });
  expect(_onReload).toHaveBeenCalledExactlyOnceWith(true);
  host.press("Ok");
});
