/*
 * Checks the models of one act: which fields a line shows and locks, when it counts as outside the
 * nomenclature, which acts it is offered, and who must have done an act invoiced on its own. Most
 * cases build a line with `lineOf`, after `newPractice` has set up the settings and the fake
 * server. Requests are answered by hand through `request()`, so a callback is only expected after
 * a `reply`.
 */
import { expect, test, vi } from "vitest";
import { eNgapType } from "../../../codes/acts/eNgapType.js";
import { PageControllerMode } from "../../../codes/dialogs/PageControllerMode.js";
import { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { InvoiceStepMode } from "../../../codes/prescriptions/InvoiceStepMode.js";
import { eCndaMode } from "../../../codes/runtime/eCndaMode.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { toObservable } from "../../../foundation/model/Observable.js";
import type { NgapRule } from "../../../records/acts/ngap/NgapRule.js";
import { ManyTreatmentCare } from "../../../records/prescriptions/cares/ManyTreatmentCare.js";
import { SingleTreatmentCare } from "../../../records/prescriptions/cares/SingleTreatmentCare.js";
import { WithoutNgapTreatmentCareInfo } from "../../../records/prescriptions/cares/WithoutNgapTreatmentCareInfo.js";
import {
  aCare,
  anNgap,
  aPrescription,
  aTreatment,
  march,
} from "../../../records/prescriptions/prescriptions.fixture.js";
import { newPractice, verdict } from "../../../records/settings/settings.fixture.js";
import { aRunContext } from "../../stack/run.fixture.js";
import { openSteps } from "../steps.fixture.js";
import { TreatmentJPCModel } from "../treatment/TreatmentJPCModel.js";
import { ManyTreatmentCareJPCModel } from "./ManyTreatmentCareJPCModel.js";
import { SingleTreatmentCareJPCModel } from "./SingleTreatmentCareJPCModel.js";

/**
 * `values` is assigned last, so a case can replace the default `ngap` and `NgapId`, even with
 * null. The care is made observable because the model's constructor throws otherwise.
 */
function lineOf(rule: Partial<NgapRule> = {}, values: Partial<ManyTreatmentCare> = {}, type = SecureType.Paper) {
  const context = aRunContext(InvoiceStepMode.CreatingPrescription, aPrescription({ SecureType: type }));
  const care = Object.assign(new ManyTreatmentCare(), { ngap: anNgap("ACT", rule), NgapId: "N" }, values);
  return new ManyTreatmentCareJPCModel(
    context,
    aTreatment(),
    context.currentTreatment,
    toObservable(care),
    PageControllerMode.Unknown,
  );
}

const twoCodes = { AllowanceCodeList: "AMK;AMC" };
/**
 * Both the act and its id are removed, and the info without an act takes their place, which is
 * what makes the line count as external.
 */
const external = { ngap: null, NgapId: null, WithoutNgapTreatmentCareInfo: new WithoutNgapTreatmentCareInfo() };

// Two codes make the cotation controls visible, but a line without the certification or the
// physiotherapist's speciality stays locked. The certification unlocks the code yet hides quantity
// and coefficient, since `showsFigures` is then false. The external act has the certification on
// as well, to show that its origin wins: everything is shown and everything is locked.
test.each([
  ["an ordinary act", {}, {}, {}, "hidden hidden hidden"],
  ["a choice of codes", {}, twoCodes, {}, "locked locked locked"],
  ["a physiotherapist", { specialityCode: SpecialityCode.MasseurKine }, {}, {}, "hidden hidden locked"],
  ["a physiotherapist's choice", { specialityCode: SpecialityCode.MasseurKine }, twoCodes, {}, "hidden hidden open"],
  ["the certification", { cndaMode: eCndaMode.Enabled }, twoCodes, {}, "hidden hidden open"],
  ["an external act", { cndaMode: eCndaMode.Enabled }, {}, external, "locked locked locked"],
])("quantity, coefficient and code for %s", (_name, settings, rule, values, expected) => {
  Object.assign(newPractice().config, settings);
  const line = lineOf(rule, values);
  const fields = [
    [line.uiIsQuantitytVisible(), line.uiIsQuantityDisabled()],
    [line.uiIsCoefficientVisible(), line.uiIsCoefficientDisabled()],
    [line.uiIsAllowanceCodeVisible(), line.uiIsAllowanceCodeDisabled()],
  ];
  // A hidden field gives "hidden" whatever its lock says, so these cases don't check the lock of a
  // field that isn't shown.
  const stateOf = ([isShown, isLocked]: boolean[]) => (isShown ? (isLocked ? "locked" : "open") : "hidden");
  expect(fields.map(stateOf).join(" ")).toBe(expected);
});

// The first row passes with a qualifier of "N"; each of the others breaks one condition. The last
// fails earliest, as `isHN` returns false for a missing `NgapId` before it reads the coefficient.
test.each([
  [1, { CostQualifier: "N" }, true],
  [2, {}, false],
  [1, { AgreementRequired: true }, false],
  [1, { IncreaseCode: "N" }, false],
  [1, { NgapId: null }, false],
] as const)("an HN line with coefficient %s and %j is outside the nomenclature: %s", (Coefficient, values, isHn) => {
  newPractice();
  expect(lineOf({ AllowanceCodeList: "HN", Coefficient }, { AllowanceCode: "HN", ...values }).isHN()).toBe(isHn);
});

test("a prescription outside the nomenclature only offers such acts", () => {
  const { request, host, alerts } = newPractice();
  const line = lineOf({}, {}, SecureType.HorsNomenclature);
  const acts = ["HN", "HN;AMI", "AMI"].map((codes) => anNgap(codes, { AllowanceCodeList: codes }));
  // The whole list of codes is compared, so "HN;AMI" is dropped although it contains HN.
  expect(line.ngapFilter(acts, march(5))).toEqual([acts[0]]);
  expect([line.isHN(), line.uiIsIFDVisible()]).toEqual([true, false]);

  const onActs = vi.fn();
  // Without a date the list is passed on as it came, with no filter on the acts in force.
  line.getNgaps(null, onActs);
  expect(request().params).toEqual({ SecureType: SecureType.HorsNomenclature, Type: eNgapType.Standard });
  request().fail(500, "Panne");
  host.press("Ok");
  // The failure gives one message and no call of `onActs`, so the single call expected further
  // down can only come from the reply.
  expect([alerts().length, onActs.mock.calls]).toEqual([1, []]);
  line.getNgaps(null, onActs);
  request().reply({ Data: [{ Id: "N", NgapName: "PLU" }] });
  expect(onActs.mock.calls).toMatchObject([[[{ NgapName: "PLU" }]]]);
});

test("an act that is invoiced on its own needs who did it", () => {
  newPractice();
  const context = aRunContext(InvoiceStepMode.InvoicingNewPrescription, aPrescription());
  const build = (care: SingleTreatmentCare) =>
    new SingleTreatmentCareJPCModel(context, context.currentTreatment, care, PageControllerMode.Unknown);
  // The act is empty, yet only the missing professional is reported, because that check ends the
  // validation.
  expect(verdict(build(toObservable(new SingleTreatmentCare())))).toBe("PS: PS requis");
  expect(() => build(new SingleTreatmentCare())).toThrow("_treatmentCare n'est pas Observable");
});

test("beside an act that has ended, its successor is offered and chosen in the popup of one act", () => {
  const { request } = newPractice();
  // The old act ends on the 9th and the new one starts on the 10th, so at the 10th only the
  // successor is in force.
  const old = anNgap("OLD", { EndApplicationDate: march(9) });
  const successor = anNgap("NEW", { StartApplicationDate: march(10) });
  const onActs = vi.fn();
  lineOf().getNgaps(march(10), onActs);
  request().reply({ Data: [old, successor] });
  expect(onActs.mock.calls).toMatchObject([[[{ NgapName: "NEW" }]]]);

  // The `alerts` read at the end are those of this second setup, not of the practice opened above.
  const { contextOf, alerts } = openSteps();
  const ended = aCare({}, old);
  // The treatment begins one day after its act has ended.
  const treatment = aTreatment({ CareBeginDate: march(10), TreatmentCares: [ended] });
  const { context, prescription } = contextOf({ Treatments: [treatment] });
  const model = new TreatmentJPCModel(context, prescription, toObservable(treatment), PageControllerMode.Editing);
  const popup = model.buildNewTreatmentCareEditingModel(ended, PageControllerMode.Editing);
  popup.treatmentCare.setNgap(successor, march(10));
  // Quantity and coefficient would be null if no info were found at the reading date, so 1 and 1
  // show that the successor is read properly.
  expect([popup.Quantity(), popup.Coefficient(), popup.isHN()]).toEqual([1, 1, false]);
  expect([popup.isCotationControlsVisible(), verdict(popup), alerts()]).toEqual([false, "valid", []]);
});
