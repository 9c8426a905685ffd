import { expect, test, vi } from "vitest";
import { eAbsenceReason } from "../../codes/people/patients/eAbsenceReason.js";
import { eRdvType } from "../../codes/planning/eRdvType.js";
import { eRtcDoneState } from "../../codes/planning/eRtcDoneState.js";
import { toObservable } from "../../foundation/model/Observable.js";
import type { HtmlElement } from "../../platform/elements.js";
import { Absence } from "../../records/people/patients/Absence.js";
import { CovidPositiveTest } from "../../records/people/patients/CovidPositiveTest.js";
import { RdvItem } from "../../records/planning/agenda/RdvItem.js";
import { RdvTreatmentCareItem } from "../../records/planning/agenda/RdvTreatmentCareItem.js";
import { HostDouble } from "../../shell/bridge/HostDouble.fixture.js";
import { AbsenceEditionViewModel } from "./AbsenceEditionViewModel.js";
import { CovidPositiveTestEditionViewModel } from "./CovidPositiveTestEditionViewModel.js";
import { DocViewerViewModel } from "./DocViewerViewModel.js";
import { mergeEditionViewModelHandlers } from "./EditionViewModelHandlers.js";
import { RdvEditionViewModel } from "./RdvEditionViewModel.js";
import { SvTrustTransmitterEditionViewModel } from "./SvTrustTransmitterEditionViewModel.js";
import { EditionModelFactory } from "./VqaEditionModelFactory.js";

/**
 * With an identifier and a time stamp the record counts as already saved, which turns the
 * absence's title from "Déclarer" into "Finaliser".
 */
const stored = { Id: "x", TimeStampDatas: "1" };

test("merged handlers call the first set, then the added one", () => {
  const heard: string[] = [];
  const added = { onModelPropertyChanged: () => heard.push("added"), onVmPropertyChange: () => heard.push("vm") };
  const merged = mergeEditionViewModelHandlers({ onModelPropertyChanged: (name) => heard.push(name) }, added);
  merged.onModelPropertyChanged?.("Reason");
  merged.onVmPropertyChange?.("flag");
  expect(heard).toEqual(["Reason", "added", "vm"]);
  // With no first set the added one comes back as it is, not wrapped. The reverse, a null added
  // set, is refused.
  expect(mergeEditionViewModelHandlers(null, added)).toBe(added);
  expect(() => mergeEditionViewModelHandlers(added, null)).toThrow("« _new »");
});

test("an absence loses the end and the text that its page hides, but only in the copy", () => {
  // The text looks like a date on purpose: it has to come through the copy as a string.
  const values = { Reason: eAbsenceReason.Other, ReasonText: "2024-03-05", EndDateTime: new Date(2024, 2, 9) };
  const absence = Object.assign(new Absence(), values);
  const form = new AbsenceEditionViewModel(absence);
  const announced: string[] = [];
  form.initialize({ onVmPropertyChange: (name) => announced.push(name) });
  expect([form.uiIsEndDateVisible(), form.uiReasonTextVisible(), form.model.ReasonText]).toEqual([
    false,
    true,
    "2024-03-05",
  ]);
  // The end was hidden until now, yet its value is still in the copy and comes back with the
  // field. The names announced cover both the flag and the visibility that depends on it.
  form.set("uiIsEndDateKnown", true);
  expect([form.uiIsEndDateVisible(), form.model.EndDateTime]).toEqual([true, values.EndDateTime]);
  expect(announced).toEqual(["uiIsEndDateKnown", "uiIsEndDateVisible()"]);
  form.set("uiIsEndDateKnown", false);
  form.setModel("Reason", eAbsenceReason.Hospital);
  expect(announced.at(-1)).toBe("uiReasonTextVisible()");
  // Both hidden values are null by now: the text since the reason changed, the end since it was
  // marked unknown again.
  expect([form.uiReasonTextVisible(), form.model.ReasonText, form.model.EndDateTime]).toEqual([false, null, null]);
  expect(absence).toMatchObject(values);
  const finalized = new AbsenceEditionViewModel(stored);
  expect([form.getTitle(), finalized.getTitle(), finalized.uiIsEndDateVisible()]).toEqual([
    "Déclarer une absence ",
    "Finaliser l'absence ",
    true,
  ]);
});

test("the factory goes by the exact name, and else gives the record as an observable", () => {
  const period = new CovidPositiveTest();
  const form = EditionModelFactory.buildEditionModel("CovidPositiveTest", period);
  expect(form).toBeInstanceOf(CovidPositiveTestEditionViewModel);
  expect(form.get("model.PatientPeriodType")).toBe(period.PatientPeriodType);
  const observable = toObservable(new Absence());
  // The lower-case name matches no entry, so the record is returned, and as it is observable
  // already, it is the very same instance.
  expect(EditionModelFactory.buildEditionModel("absence", observable)).toBe(observable);
  // Every plain object inherits a "constructor" property, so a lookup in an object literal would
  // find something here. The factory's Map doesn't.
  expect(EditionModelFactory.buildEditionModel("constructor", null)).toEqual(toObservable());
});

test("a transmitter prepared for a professional has that link and a locked address", () => {
  const form = SvTrustTransmitterEditionViewModel.build({ SvTrustTransmitterName: "oct@flux.fr", PsId: "hp" });
  expect([form.model.Email, form.model.SvTrustTransmitterHps?.map(({ HpId }) => HpId)]).toEqual([
    "oct@flux.fr",
    ["hp"],
  ]);
  // Only build locks the address; a form made with the constructor leaves it editable.
  expect([form.uiIsEmailReadonly(), new SvTrustTransmitterEditionViewModel(null).uiIsEmailReadonly()]).toEqual([
    true,
    false,
  ]);
});

test("the viewer's contrast stops at its bounds, where it disables the link", () => {
  expect(() => new DocViewerViewModel({})).toThrow("observable");
  const disabled = new Set<string>();
  // Just enough of an element for the viewer to add and remove a class. The set then holds the
  // names of the links that are disabled.
  const link = (name: string) =>
    ({ classList: { add: () => disabled.add(name), remove: () => disabled.delete(name) } }) as unknown as HtmlElement;
  const viewer = new DocViewerViewModel(toObservable());
  Object.assign(viewer, { previousThresholdLink: link("previous"), nextThresholdLink: link("next") });
  // Each step is turned into text at once, because the set goes on changing. The value moves by 75
  // between 25 and 175, and a press at a bound changes nothing. A text that ends with a space
  // means that no link is disabled.
  const steps = (["Previous", "Previous", "Next", "Next", "Next", "Previous"] as const).map((way) => {
    viewer[`set${way}Threshold`]();
    return `${viewer.tresholdStartValue} ${[...disabled]}`;
  });
  expect(steps).toEqual(["25 previous", "25 previous", "100 ", "175 next", "175 next", "100 "]);
  expect(viewer.uiIsTresholdRecomputingAvailable()).toBe(false);
});

class PersoForm {
  getTypeRdv = () => eRdvType.Perso;
  /**
   * True for good, so that the form's own answer depends on hasChanged alone.
   */
  needReloadPage = () => true;
  setInformationToRdv(rdv: RdvItem) {
    rdv.description = "Banque";
  }
}
/**
 * Adds nothing, but its distinct constructor shows which kind was built. As it is also an instance
 * of PersoForm, a personal kind has to be recognised by its constructor.
 */
class PatientForm extends PersoForm {}

function openRdv(values: Partial<RdvItem>, zonesLoaded = true) {
  vi.stubGlobal("kelm", { agenda: { RdvPatientViewModel: PatientForm, RdvPersoViewModel: PersoForm } });
  // Made observable before the form gets it, so that tests can expect the form to hold this same
  // instance.
  const rdv = toObservable(Object.assign(new RdvItem(), values));
  const removeEvent = vi.fn();
  // The repetition mode is passed as true, so finding it false afterwards proves that the
  // constructor stopped early.
  const form = new RdvEditionViewModel({ scheduler: { removeEvent } }, rdv, true, zonesLoaded, true);
  form.initialize();
  return { rdv, form, removeEvent };
}

test("a new appointment gets its kind from the user, and is edited itself", () => {
  const { rdv, form, removeEvent } = openRdv({ start: new Date(2021, 2, 5, 14, 30) });
  expect([form.showToggle(), form.getTitle()]).toEqual([true, "Rendez-vous du 05/03/2021 à 14:30"]);
  // The personal kind is second in the list, after the patient's.
  const [, data] = form.getRdvsPossibility();
  if (data) form.showTemplateForEditRdv({ data });
  expect(form.getFinalizedRdvItem()).toBe(rdv);
  expect([form.showToggle(), rdv.Type, rdv.description]).toEqual([false, eRdvType.Perso, "Banque"]);
  // The elements are evaluated in order: the first call still sees hasChanged at false, and the
  // second comes after the assignment.
  expect([form.needReloadPage(), Object.assign(form, { hasChanged: true }).needReloadPage()]).toEqual([false, true]);
  form.deleteRdv(rdv);
  expect(removeEvent).toHaveBeenCalledWith(rdv);
  // An identifier without a patient is enough for initialize to choose the personal kind by
  // itself.
  expect(openRdv({ Id: "r" }).form.selectedAction?.constructor).toBe(PersoForm);
});

test("an agenda that lacks its data asks for a reload", () => {
  // Installed first, because the constructor itself opens the box.
  const host = HostDouble.install();
  const { form } = openRdv({}, false);
  expect(host.sent.at(-1)?.request).toMatchObject({ title: "Création/modification de rendez-vous" });
  expect([form.schedulerManager, form.ismodeRepetition]).toEqual([undefined, false]);
  host.press("Ok");
});

test("the done button cycles the state of every act, and multiplies none", () => {
  const { rdv, form } = openRdv({ Id: "r", PatientId: "p" });
  expect(form.selectedAction).toBeInstanceOf(PatientForm);
  // Makes a new instance for each identifier, so the two "shared" acts are separate objects that
  // match by Id, and the two without one match only themselves.
  const acts = (...ids: (string | undefined)[]) => ids.map((Id) => Object.assign(new RdvTreatmentCareItem(), { Id }));
  const selectedPrescriptions = [{ Actes: acts("a", "shared", undefined) }, { Actes: acts("shared", undefined) }];
  Object.assign(form.selectedAction ?? {}, { selectedPrescriptions });
  const { Done, Unaccomplished, Unknown } = eRtcDoneState;
  for (const [state, flags] of [
    [Done, { isCheck: true, isClose: false, isDone: true, isUndone: false, isUnknown: false }],
    [Unaccomplished, { isCheck: false, isClose: true, isDone: false, isUndone: true, isUnknown: false }],
    [Unknown, { isCheck: true, isClose: false, isDone: false, isUndone: false, isUnknown: true }],
  ] as const) {
    form.uiOnDoneStateButtonClicked();
    expect(form).toMatchObject(flags);
    // Five instances at every press: a, both shared ones and both without an identifier.
    expect(rdv.allActes?.map(({ DoneState }) => DoneState)).toEqual(Array(5).fill(state));
    // The first list gains the other "shared" act and goes from 3 to 4, the second from 2 to 3.
    // The sizes then hold through all three presses.
    expect(selectedPrescriptions.map(({ Actes }) => Actes.length)).toEqual([4, 3]);
  }
  // Number gives the general type number, which the compiler accepts for a numeric enum, so the
  // check at run time is reached.
  expect(() => form.switchDoneState(Number("9"))).toThrow("eRtcDoneState");
});
