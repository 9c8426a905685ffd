/*
 * Exercises the prescription editor together with the wizard that drives it, on fake tabs and
 * panes instead of a real page. openEditor starts the wizard at step 40, binds the popup to a fake
 * strip and returns handles to click tabs, press buttons and inspect the outcome. The tests vary
 * the prescription, the steps that refuse to be left or the route out of a step, and mostly click
 * a tab to start a walk. They then check where the walk ended and which tabs and buttons are
 * usable.
 */
import { expect, test, vi } from "vitest";
import { AmoSupportedCareType } from "../../codes/amo/AmoSupportedCareType.js";
import { RiskType } from "../../codes/amo/RiskType.js";
import { InvoiceStepMode as Mode } from "../../codes/prescriptions/InvoiceStepMode.js";
import { SecureType } from "../../codes/secureTypes/SecureType.js";
import { last } from "../../foundation/lists/elements.js";
import { UiElementType } from "../../foundation/messages/UiElementType.js";
import { emptySection } from "../../platform/elements.js";
import type { Prescription } from "../../records/prescriptions/prescription/Prescription.js";
import { aCare, aPrescription, aTreatment, stored } from "../../records/prescriptions/prescriptions.fixture.js";
import { PopupDouble } from "../../records/settings/PopupDouble.fixture.js";
import { globals } from "../../shared.js";
import { InvoiceStepJumperUiManager } from "../../wizard/stack/InvoiceStepJumperUiManager.js";
import { aRunContext, EmptyStep, openWizardPractice } from "../../wizard/stack/run.fixture.js";
import { ISPrescriptionPageController } from "../../wizard/steps/tabs/ISPrescriptionPageController.js";

/** The little that a strip asks of its tabs and panes. */
function elementsOf(steps: number[]) {
  const list = steps.map((step) => {
    const classes = new Set<string>();
    const toggle = (name: string, isSet: boolean) => (isSet ? classes.add(name) : classes.delete(name));
    const element = {
      ...emptySection,
      step,
      hidden: false,
      click: () => {},
      classList: { toggle, add: (name: string) => toggle(name, true), contains: (name: string) => classes.has(name) },
      // The attribute's name is ignored: whichever is asked for, the answer is the step, which is
      // what StepTabs reads from a tab.
      getAttribute: () => String(step),
      // Whatever the event's name, the latest listener replaces click, so calling click() on the
      // element fires it.
      addEventListener: (_name: string, click: () => void): unknown => Object.assign(element, { click }),
      // Shortens the same array that the strip exposes, so later look-ups by index no longer count
      // this element.
      remove: (): unknown => list.splice(list.indexOf(element), 1),
    };
    return element;
  });
  return list;
}

/**
 * The steps that the wizard passes unless a test reroutes it. Tabs 20 and 86, for instance, are in
 * the strip but not on this route.
 */
const route = [40, 42, 51, 85, 170, 250];

function openEditor(mode = Mode.CreatingPrescription, values: Partial<Prescription> = {}) {
  const practice = openWizardPractice();
  const popups = PopupDouble.install();
  const wizard = new InvoiceStepJumperUiManager();
  wizard._invoiceStepContext = aRunContext(mode, aPrescription({ RiskType: RiskType.Disease, ...values }));
  const invalid = new Set<number>();
  const otherRoutes = new Map<number, () => void>();
  const validated: number[] = [];
  // Pushes the step at this index. Its next pushes the one after it, unless otherRoutes holds
  // another way out of that step.
  const push = (index: number) => {
    const step = route[index] ?? 0;
    // Array push returns the new length, at least 1, so the left side only records the call and
    // the invalid set decides the answer.
    const isValid = () => validated.push(step) > 0 && !invalid.has(step);
    const next = () => (otherRoutes.get(step) ?? push)(index + 1);
    wizard.pushJumper(new EmptyStep(step, { isValid, next }));
  };
  push(0);

  const steps = [10, 20, 40, 42, 51, 85, 86, 90, 110, 170, 250, 300];
  const [tabs, panes] = [elementsOf(steps), elementsOf(steps)];
  const strip = {
    firstElementChild: { children: tabs },
    // Read afresh each time, so that a pane taken out by removeTab disappears from the panels as
    // well.
    get children() {
      return [this.firstElementChild, ...panes];
    },
  };
  const popup = last(popups.contexts);
  // Must come before onBinded, which looks for "#tabstrip" in the popup's page and throws when
  // there is none.
  Object.assign(popup, { page: { querySelectorAll: (selector: string) => (selector === "#tabstrip" ? [strip] : []) } });
  popup.onBinded();
  const buttons = popup.uiElementManager.byType(UiElementType.ButtonInfo);
  return {
    ...practice,
    prescription: wizard._invoiceStepContext.currentTreatment,
    wizard,
    push,
    invalid,
    otherRoutes,
    validated,
    click: (step: number) => tabs.find((tab) => tab.step === step)?.click(),
    // The text must match exactly, with the leading space of " < Précédent". A disabled button
    // would still run its callback here.
    press: (text: string) => buttons.find((button) => button.text === text)?.callback?.(),
    buttons: () => buttons.map(({ text, enabled }) => (enabled ? text : `(${text})`)),
    usable: () => tabs.filter((tab) => !tab.hidden && !tab.classList.contains("disabled")).map(({ step }) => step),
    // The one visible pane and the wizard's top step must agree, and the wait popup of a walk must
    // be closed again.
    expectAt(step: number) {
      const shown = panes.filter(({ hidden }) => !hidden).map((pane) => pane.step);
      expect([shown, wizard.peekJumper()?.getStep(), globals.TheWaitPopupManager.isOpen()]).toEqual([
        [step],
        step,
        false,
      ]);
    },
  };
}

// A stored prescription loses the patient's tab, 10. A work accident shows 90 in the place of 86.
// The last two secure types disable the insurance tabs, and the very last also the header's, 40.
test.each([
  [{ Id: null }, [10, 20, 40, 42, 51, 85, 86, 170, 250]],
  [{ ...stored("P"), RiskType: RiskType.WorkAccident }, [20, 40, 42, 51, 85, 90, 170, 250]],
  [{ ...stored("P"), SecureType: SecureType.HadSsiad }, [20, 40, 86, 250]],
  [{ ...stored("P"), SecureType: SecureType.HorsNomenclature }, [20, 86, 250]],
])("the tabs of %j", (values, steps) => {
  expect(openEditor(Mode.CreatingPrescription, values).usable()).toEqual(steps);
});

// Five validations for six steps: a walk validates the steps it leaves, 40 to 170, but not 250,
// where it lands. In a consultation the steps aren't asked at all.
test.each([
  [Mode.CreatingPrescription, [" < Précédent", "(Suivant >)", "Enregistrer", "Annuler"], 5],
  [Mode.InvoicingNewPrescription, [" < Précédent", "Facturer >", "Annuler"], 5],
  [Mode.ConsultingPrescription, [" < Précédent", "(Suivant >)", "Fermer"], 0],
])("in mode %s a click walks to the last tab, whose buttons are %j", (mode, texts, validations) => {
  const { click, expectAt, buttons, validated } = openEditor(mode);
  click(250);
  expectAt(250);
  expect([buttons(), validated]).toEqual([texts, route.slice(0, validations)]);
});

// After the refusal at 51 the walk must be over, so that "Suivant >" moves one step to 85 instead
// of running on to 250. The last click walks back over 42 to 40.
test("a walk ends at the step that refuses it, and the buttons go on from there", () => {
  const { click, invalid, host, expectAt, press } = openEditor();
  invalid.add(51);
  click(250);
  host.press("Ok");
  expectAt(51);
  invalid.clear();
  press("Suivant >");
  expectAt(85);
  press(" < Précédent");
  expectAt(51);
  click(40);
  expectAt(40);
});

// The first route pushes nothing and the second throws a SyntaxError, which the user has to
// acknowledge. Were the walk still pending, the later "Suivant >" would carry on towards 250
// instead of showing 51.
test.each([
  ["leads nowhere", () => {}, []],
  ["throws", () => JSON.parse("{"), ["Ok"]],
])("a walk ends at a step whose route %s, and isn't taken up by the next move", (_case, otherRoute, answers) => {
  const { click, otherRoutes, expectAt, press, host } = openEditor();
  otherRoutes.set(42, otherRoute);
  click(250);
  for (const answer of answers) host.press(answer);
  expectAt(42);
  otherRoutes.clear();
  press("Suivant >");
  expectAt(51);
});

test.each([
  [true, 250],
  [false, 42],
])("a walk waits for a step without a screen, which is valid: %s", (isValid, end) => {
  const { click, otherRoutes, expectAt, wizard, push, host } = openEditor();
  // Its route goes on with index 2, which is step 51, so a valid silent step puts the walk back on
  // the usual way.
  const silent = new EmptyStep(43, { isSilent: true, isValid: () => isValid, next: () => push(2) });
  const fill = vi.spyOn(silent, "initContextNoUi").mockImplementation(() => {});
  const cancel = vi.spyOn(wizard, "cancel").mockImplementation(() => wizard.popJumper());
  otherRoutes.set(42, () => wizard.pushJumper(silent));
  click(250);
  expect(globals.TheWaitPopupManager.isOpen()).toBe(true);
  // The mocked fill keeps its callback until the test calls it here, which is why the wait popup
  // is still open just above.
  const [model = {}, onFilled] = fill.mock.lastCall ?? [];
  onFilled?.(model);
  if (!isValid) host.press("Ok");
  expectAt(end);
  expect(cancel).toHaveBeenCalledTimes(isValid ? 0 : 1);
});

// The route goes from 85 straight to 170. As 170 is beyond 86, the walk counts as over there
// instead of running to the end or turning back.
test("a walk to a tab that the route skips stops after it", () => {
  const { click, expectAt } = openEditor();
  click(86);
  expectAt(170);
});

// The tabs are refreshed only when the wizard reaches 42. Tab 170 is then found disabled, and the
// wizard is popped back to step 40, where the walk began.
test("a walk whose tab is disabled on the way returns to its origin", () => {
  const { click, expectAt, prescription } = openEditor();
  prescription.SecureType = SecureType.HadSsiad;
  click(170);
  expectAt(40);
});

test("the page's own controllers are read-only in a consultation, and an ALD act changes the care type", () => {
  const [setReadOnly, notify] = [vi.fn(), vi.fn()];
  class ISEditTreatmentListPageController extends ISPrescriptionPageController {
    /**
     * A field instead of a method, so that the spy itself sits on the instance and counts the
     * call.
     */
    override setReadOnly = setReadOnly;
    constructor(jumper: EmptyStep, onChanged: () => void) {
      super(jumper);
      notify.mockImplementation(onChanged);
    }
  }
  // The class's name is also the key under which the editor looks up the controller for tab 250,
  // so renaming it would leave the spies unused.
  vi.stubGlobal("kelm", { jumpers: { ISEditTreatmentListPageController } });
  const { click, prescription } = openEditor(Mode.ConsultingPrescription);
  click(250);
  expect(setReadOnly).toHaveBeenCalledOnce();
  prescription.Treatments.push(aTreatment({ TreatmentCares: [aCare({ AldRelated: true })] }));
  notify();
  expect(prescription.amoSupportedCareType).toBe(AmoSupportedCareType.AnyAld);

  // The care type's tab would take the exemption away when it is passed again.
  for (const exempted of [AmoSupportedCareType.Particular, AmoSupportedCareType.Prevention]) {
    prescription.amoSupportedCareType = exempted;
    notify();
    expect(prescription.amoSupportedCareType).toBe(exempted);
  }
});
