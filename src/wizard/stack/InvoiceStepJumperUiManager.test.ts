/*
 * Checks the stack of steps, the ways of cancelling and the end of a run, first on a wizard
 * without screens and then on the real manager with a double for the popups. The tests push steps
 * straight onto a prepared context, so neither the choice of a first step nor the check of the
 * holidays takes part. What they compare is the stack that remains, the number of pages closed and
 * the arguments that reach the starter.
 */
import { describe, expect, test, vi } from "vitest";
import { InvoiceStepJumperReloadType as Reload } from "../../codes/prescriptions/InvoiceStepJumperReloadType.js";
import { InvoiceStepMode as Mode } from "../../codes/prescriptions/InvoiceStepMode.js";
import { UiElementType } from "../../foundation/messages/UiElementType.js";
import { aPrescription, stored } from "../../records/prescriptions/prescriptions.fixture.js";
import { PopupDouble } from "../../records/settings/PopupDouble.fixture.js";
import { OpenPageContext } from "../../services/popups/OpenPageContext.js";
import { InvoiceStepJumperUiManager } from "./InvoiceStepJumperUiManager.js";
import { aRunContext, EmptyStep, openWizardPractice, ScreenlessWizard } from "./run.fixture.js";

/**
 * The context is set before the first push, because every pushed step receives it and starts
 * immediately.
 */
function runOf(mode: Mode, ...steps: EmptyStep[]) {
  const practice = openWizardPractice();
  const wizard = new ScreenlessWizard();
  wizard._invoiceStepContext = aRunContext(mode);
  for (const step of steps) wizard.pushJumper(step);
  return { ...practice, wizard, context: wizard._invoiceStepContext };
}

/**
 * A silent step would normally lead on by itself; the empty `next` keeps it in the stack, where
 * the test pushes its successor by hand.
 */
const silent = (step: number) => new EmptyStep(step, { isSilent: true, next: () => {} });

describe("going back", () => {
  test("passes silent steps, counts only screens, and takes the progress back", () => {
    const { wizard, context } = runOf(Mode.InvoicingNewPrescription, new EmptyStep(20), silent(40), new EmptyStep(250));
    // From 250 the nearest step below with a screen is 20, so 40 and 250 both leave the stack.
    wizard.popJumper();
    expect(wizard.steps).toEqual([20]);
    // The flag is that of step 40, the lowest one popped, while the count is 1 because 40 has no
    // screen.
    expect(wizard._popUI).toHaveBeenCalledExactlyOnceWith(true, 1, Reload.None);
    expect(context.progressionPercent).toBeCloseTo(-100 / 11);
  });

  test("to a step pops the top even if it is that step, and a creation always reloads", () => {
    const { wizard } = runOf(Mode.CreatingPrescription, ...[170, 250, 240, 250].map((step) => new EmptyStep(step)));
    // The search leaves out the top: below it lie 170, 250 and 240, so the lower 250 is the
    // target, and 240 and the upper 250 are popped.
    wizard.popJumper(250, Reload.None);
    expect(wizard.steps).toEqual([170, 250]);
    // None was asked for, but the creating mode replaces it by Reload.
    expect(wizard._popUI).toHaveBeenCalledWith(true, 2, Reload.Reload);
  });

  // Without an argument the only step below is silent and so no target; 90 isn't in the stack at
  // all.
  test.each([undefined, 90])("without a target (%s) pops nothing", (step) => {
    const { wizard } = runOf(Mode.CreatingPrescription, silent(20), new EmptyStep(40));
    expect(wizard.isPreviousButtonVisible()).toBe(false);
    expect(() => wizard.popJumper(step)).toThrow("Impossible de revenir en arrière");
    // The target is looked for before anything is removed, so the refusal leaves the stack whole.
    expect(wizard.steps).toEqual([20, 40]);
  });

  test("a count from the top must lie within the stack", () => {
    const { wizard } = runOf(Mode.CreatingPrescription, new EmptyStep(20), new EmptyStep(40));
    expect([wizard.peekJumper()?.getStep(), wizard.peekJumper(2)?.getStep()]).toEqual([40, 20]);
    // Zero needs its own refusal, since counting back by zero would give the bottom step; 3
    // reaches beyond a stack of two.
    for (const count of [0, 3]) expect(() => wizard.peekJumper(count)).toThrow("count n'est pas valide");
  });
});

describe("cancelling", () => {
  test("a silent step that fails cancels the run once its box is closed", () => {
    const { wizard, host } = runOf(
      Mode.CreatingPrescription,
      new EmptyStep(20, { isSilent: true, isValid: () => false }),
    );
    // The step failed as soon as it was pushed, but the run waits until the user has read the box.
    expect(wizard.terminate).not.toHaveBeenCalled();
    host.press("Ok");
    // There is no screen to stay on, so the whole run ends, with a notice saying so.
    expect(wizard.terminate).toHaveBeenCalledWith(false, null, "La saisie de la prescription a été annulée.");
  });

  test.each([
    [Mode.CreatingPrescription, {}, "Abandonner la prescription", "Revenir à la saisie"],
    [Mode.CreatingPrescription, stored("P"), "Abandonner la modification de la prescription", "Revenir à la saisie"],
    [Mode.InvoicingNewPrescription, {}, "Abandonner la facture", "Revenir à la saisie"],
    [Mode.InvoicingExistingPrescription, {}, "Abandonner la facturation", "Revenir à la facturation"],
  ])("is confirmed first in mode %s, %j", (mode, values, abandon, goBack) => {
    const step = new EmptyStep(20);
    const { wizard, context, host, alert } = runOf(mode, step);
    // An id on the treatment is what turns the wording from a new prescription to a modification.
    // It is set after the push, so the question must read it when it is asked.
    Object.assign(context.currentTreatment, values);
    step.askCancelConfirmation();
    expect(alert()).toMatchObject({ title: `${abandon} ?`, buttonsText: [abandon, goBack] });
    host.press(goBack);
    expect(wizard.terminate).not.toHaveBeenCalled();
    // Asked a second time to show that going back to the entry has left the run able to be
    // cancelled.
    step.askCancelConfirmation();
    host.press(abandon);
    expect(wizard.terminate).toHaveBeenCalledOnce();
  });

  test("a consultation ends without a question, and heeds nothing afterwards", () => {
    const next = vi.fn();
    const step = new EmptyStep(20, { next });
    const { wizard, alerts } = runOf(Mode.ConsultingPrescription, step);
    // Nothing was entered that could be lost, so this ends the run at once.
    step.askCancelConfirmation();
    wizard.cancel();
    // Presses the button of a screen that is still there after the end; the step's own `next` must
    // not run.
    wizard.shown[0]?.next();
    expect(wizard.terminate).toHaveBeenCalledExactlyOnceWith(false, null, undefined);
    expect([alerts(), next.mock.calls]).toEqual([[], []]);
  });

  test("a failed deletion can be left for later, tried again or given up", () => {
    const { wizard, context, host, request, actions, notices } = runOf(
      Mode.InvoicingNewPrescription,
      new EmptyStep(20),
    );
    const failure = "L'annulation de la saisie de la prescription a échoué.";
    // A prescription already saved on the server makes the cancel delete it first, and that
    // request can fail.
    context.serverPrescriptions = [aPrescription(stored("P1"))];
    wizard.cancel();
    // Pressed while the deletion is under way, and ignored: a single DeleteItem is found below.
    wizard.cancel();
    request().fail(500);
    // Leaving it for later keeps the run alive: the user is warned, and moves are heeded again.
    host.press("Annuler");
    expect([actions(), notices, wizard.acceptsMoves()]).toEqual([["DeleteItem"], [`warning: ${failure}`], true]);

    wizard.cancel();
    request().fail(500);
    // Tries the deletion once more, within the same cancel.
    host.press("Oui");
    request().fail(500);
    host.press("Non");
    host.press("Ok");
    // One request from the first cancel, one from the second and one from the retry make three.
    expect(actions()).toHaveLength(3);
    // Giving up ends the run although the prescription wasn't deleted, and the notice tells of the
    // failure.
    expect(wizard.terminate).toHaveBeenCalledExactlyOnceWith(false, null, failure);
  });
});

describe("on a web page", () => {
  function pageRun(mode: Mode) {
    const practice = openWizardPractice();
    const wizard = new InvoiceStepJumperUiManager();
    wizard._invoiceStepContext = aRunContext(mode);
    return { ...practice, wizard, popups: PopupDouble.install() };
  }

  test("an invoicing step is a page with its own buttons", () => {
    const { wizard, popups, config } = pageRun(Mode.InvoicingExistingPrescription);
    wizard.pushJumper(Object.assign(new EmptyStep(350, { isInvoicing: true }), { lateBinding: true }));
    // Switched on between the two pushes, so only the second page gets the extra button. It also
    // is the first with a screen below it, hence the way back.
    config.isDebug = true;
    wizard.pushJumper(new EmptyStep(400, { isInvoicing: true }));
    const buttons = popups.contexts.map(({ uiElementManager }) => uiElementManager.byType(UiElementType.ButtonInfo));
    expect(buttons.map((bar) => bar.map(({ text }) => text))).toEqual([
      ["Suivant >", "Annuler"],
      ["< Précédent", "Debug", "Suivant >", "Annuler"],
    ]);
    // The first button of the second page goes back, which closes that page and leaves the first
    // one as it was opened.
    buttons[1]?.[0]?.callback?.();
    expect(popups.contexts).toMatchObject([
      { url: "InvoiceSteps/GetView?_viewName=InvoicingEntry", lateBinding: true },
    ]);
  });

  test("the end closes the run's pages, of which the prescription has one, and reports the invoices", () => {
    const { wizard, popups, notices } = pageRun(Mode.InvoicingNewPrescription);
    const onEnd = vi.fn();
    wizard._initTerminateCallBack(onEnd);
    // A page of the host, opened before the run; it must survive the end.
    popups.openPopup(new OpenPageContext());
    for (const step of [20, 40, 400]) wizard.pushJumper(new EmptyStep(step, { isInvoicing: step === 400 }));
    // The host's page, one shared by the prescription steps 20 and 40, and one for step 400.
    expect(popups.contexts).toHaveLength(3);
    wizard.endRun(true);
    // Of three screens one has its own page, and the other two add a single page: 1 + 1 = 2 are
    // closed and the host's remains.
    expect([popups.contexts.length, notices]).toEqual([1, ["success: Bravo ! La facturation est terminée."]]);
    // No invoice context was given to this run, so the list of invoices is empty, not null.
    expect(onEnd).toHaveBeenCalledExactlyOnceWith(true, []);
  });

  test("a creation reports its prescription, and a run that nobody waits for is disposed", () => {
    const { wizard } = pageRun(Mode.CreatingPrescription);
    const onEnd = vi.fn();
    wizard._initTerminateCallBack(onEnd);
    wizard.terminateCore(false);
    // No prescription was passed, so the one held by the context is reported, even on a failure.
    expect(onEnd).toHaveBeenCalledWith(false, wizard._invoiceStepContext.currentTreatment);

    // Without a callback the same call takes the other path and disposes the run.
    wizard._initTerminateCallBack(null);
    wizard.pushJumper(silent(20));
    const seen: number[] = [];
    // Records the height of the stack at the moment of disposal: the hook still sees the step, and
    // the stack is emptied only afterwards.
    wizard.onDispose = () => seen.push(wizard._jumpers.length);
    wizard.terminateCore(false);
    expect([seen, wizard._jumpers]).toEqual([[1], []]);
  });
});
