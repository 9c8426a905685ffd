import { describe, expect, test, vi } from "vitest";
import type { QualifierCode } from "../../../codes/acts/QualifierCode.js";
import { RightsSupportType } from "../../../codes/amc/RightsSupportType.js";
import { PageControllerMode } from "../../../codes/dialogs/PageControllerMode.js";
import { CareIntervalType } from "../../../codes/prescriptions/CareIntervalType.js";
import { ePrescriptionEditingMode } from "../../../codes/prescriptions/ePrescriptionEditingMode.js";
import { InvoiceStep } from "../../../codes/prescriptions/InvoiceStep.js";
import { eCndaMode } from "../../../codes/runtime/eCndaMode.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { addMinutes } from "../../../foundation/dates/arithmetic.js";
import { toObservable } from "../../../foundation/model/Observable.js";
import { configure } from "../../../records/acts/acts.fixture.js";
import { attestationSupport } from "../../../records/amc/amcSupports.fixture.js";
import { aPatient } from "../../../records/people/people.fixture.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import {
  aCare,
  anAmoSupport,
  anEditingContext,
  anInterval,
  aPrescription,
  aTreatment,
  march,
  stored,
} from "../../../records/prescriptions/prescriptions.fixture.js";
import type { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";
import { InputsValidationResult } from "../../../services/popups/InputsValidationResult.js";
import { engine } from "../../../shared.js";
import { HostDouble } from "../../../shell/bridge/HostDouble.fixture.js";
import { stubEngine } from "../../../stubEngine.fixture.js";
import { alertsOf, answerPost } from "../contexts.fixture.js";
import { InvoiceStepContext } from "./InvoiceStepContext.js";
import { InvoiceStepTreatmentsBuilder } from "./InvoiceStepTreatmentsBuilder.js";

const { CreatePrescription, EditPrescription } = ePrescriptionEditingMode;
const { SV_Vitale, SV_Degraded, SV_Visite } = SecureType;

function contextOf(values: Partial<Prescription> = {}): InvoiceStepContext {
  const context = new InvoiceStepContext();
  context.setPrescription(toObservable(aPrescription({ editingMode: EditPrescription, ...values })));
  return context;
}

test("a run starts with the patient only where a prescription is created for nobody yet", () => {
  const context = new InvoiceStepContext();
  expect(context.currentTreatment.SecureType).toBeNull();
  expect(context.getStartingJumper()).toBeInstanceOf(engine.InvoiceStepSelectPatientJumper);
  context.setKnownPatient(aPatient({ Id: "a" }));
  expect(context.getFirstInvoiceStep()).toBe(InvoiceStep.SelectSecureType);
  Object.assign(context, { tlaBeneficiaryCache: {} });
  expect(context.getFirstInvoiceStep()).toBe(InvoiceStep.EditPrescriptionHeader);
  for (const other of [context, contextOf()]) {
    expect(other.getStartingJumper()).toBeInstanceOf(engine.InvoiceStepSelectSecureTypeJumper);
  }
});

test("the same patient keeps what was entered, and another starts the prescription that will be saved anew", () => {
  const context = new InvoiceStepContext();
  context.setPatient(aPatient({ Id: "a" }));
  context.currentTreatment.Treatments.push(aTreatment());
  context.setPatient(aPatient({ Id: "a" }));
  expect(context.currentTreatment.Treatments).toHaveLength(1);
  context.setPatient(aPatient({ Id: "b" }));
  const built = new InvoiceStepTreatmentsBuilder().buildPrescription(context);
  expect(built).toBe(context.currentTreatment);
  expect([built.PatientId, built.Treatments.length, built.editingMode]).toEqual(["b", 0, CreatePrescription]);
  expect(() => context.setPatient(null)).toThrow("« _patient »");
});

test("the prescription to save gets its identifiers once", () => {
  const builder = new InvoiceStepTreatmentsBuilder();
  const context = contextOf({ AmcSupportSourceType: RightsSupportType.PatientFile });
  const { Id, AmcSupportSourceType } = builder.buildPrescription(context);
  expect([Id?.length, AmcSupportSourceType]).toEqual([36, RightsSupportType.None]);
  context.currentTreatment.AmcSupport = attestationSupport({ Id: "amc" });
  expect(builder.buildPrescription(context)).toMatchObject({ Id, AmcSupportId: "amc" });
});

describe("the Vitale card", () => {
  function isRequired(
    mode: ePrescriptionEditingMode,
    before: SecureType,
    now: SecureType,
    age: number,
    isRead = false,
  ) {
    const Patient = aPatient({ VitaleRead: true, VitaleReadDate: addMinutes(new Date(), -age) });
    const context = contextOf({ editingMode: mode, SecureType: before, Patient });
    context.currentTreatment.SecureType = now;
    context.vitaleReadDuringPrescriptionEditing = isRead;
    return context.isVitaleReadRequired();
  }

  test.each([
    [CreatePrescription, SV_Vitale, SV_Vitale, 19, false],
    [CreatePrescription, SV_Vitale, SV_Vitale, 21, true],
    [CreatePrescription, SV_Vitale, SV_Visite, 21, false],
    [EditPrescription, SV_Vitale, SV_Vitale, 21, false],
    [EditPrescription, SV_Degraded, SV_Vitale, 21, true],
  ])("in mode %i, from type %i to %i, after %i minutes: read again %s", (mode, before, now, age, expected) => {
    expect(isRequired(mode, before, now, age)).toBe(expected);
  });

  test("certification tests want one read in each entry, whatever its age", () => {
    configure({ cndaMode: eCndaMode.Enabled });
    expect(isRequired(CreatePrescription, SV_Vitale, SV_Vitale, 1)).toBe(true);
    expect(isRequired(CreatePrescription, SV_Vitale, SV_Vitale, 90, true)).toBe(false);
  });
});

test("the default AMO support is the prescription's, then that of the rights service, then a copy of the patient's", () => {
  const onFile = anAmoSupport("016910001", stored("file"));
  const context = contextOf({ AmoSupport: null, Patient: aPatient({ AmoSupport: onFile }) });
  const prescription = context.currentTreatment;
  const copy = context.getPrescriptionDefaultAmoSupport();
  expect([copy?.Id, copy?.TimeStampDatas, copy?.getAmoCode()]).toEqual([null, null, "016910001"]);
  expect(prescription.Patient?.AmoSupport?.Id).toBe("file");

  const fromADRi = anAmoSupport();
  const callback = vi.fn();
  for (const success of [true, false]) {
    prescription.buildAmoSupportsFromVitaleSources = (done) => done(success, null, success ? fromADRi : null);
    context.initPrescriptionDefaultAmoSupports(callback);
    expect(callback).toHaveBeenLastCalledWith(success);
    expect(context.getPrescriptionDefaultAmoSupport()).toBe(fromADRi);
  }
  context.initNewAmoSupport();
  expect(context.getPrescriptionDefaultAmoSupport()).toBe(prescription.AmoSupport);
});

describe("editing a treatment", () => {
  const interval = anInterval(CareIntervalType.AllDays, { ...stored("interval"), isDeleted: true });

  function edit(mode: PageControllerMode, result = new InputsValidationResult(true)) {
    class TreatmentJPCModel {
      static buildNewTreatment = () => aTreatment({ Id: "new" });
      automaticMauAddingAllowed = false;
      automaticMciAddingAllowed = true;
      treatment: Treatment;
      constructor(...parts: [unknown, unknown, Treatment]) {
        this.treatment = parts[2];
      }
      updateCareBeginHp() {}
      validateInputs(done: (outcome: InputsValidationResult) => void) {
        this.treatment.TreatmentIntervals = [interval];
        done(result);
      }
    }
    stubEngine({ TreatmentJPCModel });
    const context = contextOf({ Treatments: [aTreatment({ Id: "a" }), aTreatment({ Id: "b" })] });
    context.buildTreatmentEditingModel(1, mode).treatment.CareComment = "changé";
    const callback = vi.fn();
    context.saveTreatment(mode, callback, 1);
    const treatments = context.currentTreatment.Treatments;
    return { context, callback, treatments, listed: treatments.map(({ Id, CareComment }) => `${Id}${CareComment}`) };
  }

  test.each([
    [PageControllerMode.Editing, ["a", "bchangé"]],
    [PageControllerMode.Unknown, ["a", "b", "newchangé"]],
  ])("in mode %i it is stored with the intervals that its validation prepared", (mode, expected) => {
    const { context, callback, treatments, listed } = edit(mode);
    expect(listed).toEqual(expected);
    expect(treatments.at(-1)).toMatchObject({ MauAddingDisabled: true, MciAddingDisabled: false });
    expect(treatments.at(-1)?.TreatmentIntervals).toEqual([interval]);
    expect(context.currentTreatmentEditingModel).toBeNull();
    expect(callback).toHaveBeenCalledExactlyOnceWith(true);
  });

  test("a refusal leaves the prescription alone and the model in place", () => {
    const host = HostDouble.install();
    const refusal = new InputsValidationResult("Hour", "Heure manquante.", "Heure");
    const { context, callback, listed } = edit(PageControllerMode.Editing, refusal);
    host.press("Ok");
    expect(listed).toEqual(["a", "b"]);
    expect(callback).toHaveBeenCalledExactlyOnceWith(false);
    expect(context.currentTreatmentEditingModel).toBeTruthy();
  });
});

test("the tables of act entry are kept once they are loaded", () => {
  const host = HostDouble.install();
  const context = new InvoiceStepContext();
  const callback = vi.fn();
  context.loadTreatmentEditingContext(callback);
  answerPost(host);
  host.press("Ok");
  context.loadTreatmentEditingContext(callback);
  answerPost(host, { Data: { executingHps: [{ HpExecuteId: "pair", FullName: "Anne" }] } });
  expect(callback.mock.calls).toEqual([[false], [true]]);
  expect(alertsOf(host)).toHaveLength(1);
  expect(context.getExcutingHps()).toMatchObject([{ value: "pair", text: "Anne" }]);
});

test.each([
  [["IFA"], "IFA"],
  [["IFA", "IFI"], ""],
])("with the travel codes %j a new act has %j, and the day of the act before it", (codes, IfdCode) => {
  const context = Object.assign(contextOf(), { treatmentEditingContext: anEditingContext(codes) });
  const previous = Object.assign(context.getNewSingleTreatmentCare(), { rdvDate: march(5), Hour: march(1, 8) });
  context.currentTreatment.treatmentSingleAllowances = [previous];
  expect(context.getNewSingleTreatmentCare()).toMatchObject({ IfdCode, rdvDate: march(5), Hour: march(1, 8) });
});

test.each<[string, QualifierCode, number | null, string | undefined]>([
  ["HN", "E", 10, "Qualificatif de dépense incompatible"],
  ["HN", "N", 0, "Montant des honoraires requis"],
  ["HN", "", 10, undefined],
  ["AMI", "F", null, "Montant du dépassement requis"],
  ["AMI", "E", 5, undefined],
  ["AMI", "G", 5, "Montant du dépassement erroné"],
  ["AMI", "G", 0, undefined],
])("%s with qualifier %j and the excess %s: %s", (AllowanceCode, CostQualifier, ExcessAmount, title) => {
  const result = contextOf().checkAllowanceExcessAmount(aCare({ AllowanceCode, CostQualifier, ExcessAmount }));
  expect([result.success, result.invalidMsgBoxInfo?.title]).toEqual([!title, title]);
});
