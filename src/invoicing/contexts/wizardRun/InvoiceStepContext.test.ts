/*
 * Checks the state that the steps of the prescription wizard share: where a run starts, what a
 * change of patient clears, when the Vitale card must be read again, which AMO support is
 * proposed, and how an edited treatment gets back into the prescription. Most tests set up a
 * context over one prescription and call a single method. Those on treatments use a simulated
 * practice and wait for the validation, which answers later. Loading the tables goes through the
 * host double.
 */
import { describe, expect, test, vi } from "vitest";
import { configure } from "../../../../test/configure.fixture.js";
import type { QualifierCode } from "../../../codes/acts/QualifierCode.js";
import { RightsSupportType } from "../../../codes/amc/RightsSupportType.js";
import { PageControllerMode } from "../../../codes/dialogs/PageControllerMode.js";
import { CareIntervalType } from "../../../codes/prescriptions/CareIntervalType.js";
import { ePrescriptionEditingMode } from "../../../codes/prescriptions/ePrescriptionEditingMode.js";
import { InvoiceStep } from "../../../codes/prescriptions/InvoiceStep.js";
import { eCndaMode } from "../../../codes/runtime/eCndaMode.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { addMinutes } from "../../../foundation/dates/arithmetic.js";
import { first } from "../../../foundation/lists/elements.js";
import { toObservable } from "../../../foundation/model/Observable.js";
import { attestationSupport } from "../../../records/amc/amcSupports.fixture.js";
import { aPatient } from "../../../records/people/people.fixture.js";
import { TreatmentCareAgreement } from "../../../records/prescriptions/cares/TreatmentCareAgreement.js";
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
import { success } from "../../../services/popups/inputsValidation.js";
import { engine } from "../../../shared.js";
import { HostDouble } from "../../../shell/bridge/HostDouble.fixture.js";
import { openPractice } from "../../../simulation/practice/practice.fixture.js";
import { alertsOf, answerPost } from "../contexts.fixture.js";
import { InvoiceStepContext } from "./InvoiceStepContext.js";
import { InvoiceStepTreatmentsBuilder } from "./InvoiceStepTreatmentsBuilder.js";

const { CreatePrescription, EditPrescription } = ePrescriptionEditingMode;
const { SV_Vitale, SV_Degraded, SV_Visite } = SecureType;

/**
 * The prescription is in editing mode unless the values say otherwise, and it enters through
 * setPrescription, as some checks compare with what it was at that moment.
 */
function contextOf(values: Partial<Prescription> = {}): InvoiceStepContext {
  const context = new InvoiceStepContext();
  context.setPrescription(toObservable(aPrescription({ editingMode: EditPrescription, ...values })));
  return context;
}

test("a run starts with the patient only where a prescription is created for nobody yet", () => {
  const context = new InvoiceStepContext();
  // Without any call to setPrescription there is already a prescription to fill in, which has no
  // secure type yet.
  expect(context.currentTreatment.SecureType).toBeNull();
  expect(context.getStartingJumper()).toBeInstanceOf(engine.InvoiceStepSelectPatientJumper);
  context.setKnownPatient(aPatient({ Id: "a" }));
  expect(context.getFirstInvoiceStep()).toBe(InvoiceStep.SelectSecureType);
  // With this cache present the first step is the prescription's header instead of the secure
  // type. The starting jumper doesn't change, as the loop below shows.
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
  // Another object with the same Id is the same patient, so the treatment entered before stays.
  context.setPatient(aPatient({ Id: "a" }));
  expect(context.currentTreatment.Treatments).toHaveLength(1);
  context.setPatient(aPatient({ Id: "b" }));
  const built = new InvoiceStepTreatmentsBuilder().buildPrescription(context);
  // The builder returns the context's own prescription and not a copy. What setPatient has reset
  // is therefore exactly what will be saved.
  expect(built).toBe(context.currentTreatment);
  expect([built.PatientId, built.Treatments.length, built.editingMode]).toEqual(["b", 0, CreatePrescription]);
  expect(() => context.setPatient(null)).toThrow("« _patient »");
});

test("the prescription to save gets its identifiers once", () => {
  const builder = new InvoiceStepTreatmentsBuilder();
  const context = contextOf({ AmcSupportSourceType: RightsSupportType.PatientFile });
  const { Id, AmcSupportSourceType } = builder.buildPrescription(context);
  // 36 characters is the length of a UUID in text form. The same build turns the source
  // PatientFile into None.
  expect([Id?.length, AmcSupportSourceType]).toEqual([36, RightsSupportType.None]);
  context.currentTreatment.AmcSupport = attestationSupport({ Id: "amc" });
  // The second build must keep the identifier of the first, or the same prescription would go out
  // under two. It takes up only the support attached in between.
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
    // The type is changed after the prescription was handed to the context, which can so tell the
    // former type from the present one.
    context.currentTreatment.SecureType = now;
    context.vitaleReadDuringPrescriptionEditing = isRead;
    return context.isVitaleReadRequired();
  }

  // The limit lies between 19 and 21 minutes and counts only for a Vitale type. When an existing
  // prescription is edited, age alone asks for nothing, but a change from degraded to Vitale does.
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
    // A card read a minute ago isn't enough here, because it wasn't read during this entry. In the
    // next line one read 90 minutes ago is, because it was.
    expect(isRequired(CreatePrescription, SV_Vitale, SV_Vitale, 1)).toBe(true);
    expect(isRequired(CreatePrescription, SV_Vitale, SV_Vitale, 90, true)).toBe(false);
  });
});

test("the default AMO support is the prescription's, then that of the rights service, then a copy of the patient's", () => {
  const onFile = anAmoSupport("016910001", stored("file"));
  const context = contextOf({ AmoSupport: null, Patient: aPatient({ AmoSupport: onFile }) });
  const prescription = context.currentTreatment;
  const copy = context.getPrescriptionDefaultAmoSupport();
  // The copy has the rights but neither identifier nor time stamp, so it can't pass for the
  // patient's stored support, which keeps its own Id.
  expect([copy?.Id, copy?.TimeStampDatas, copy?.getAmoCode()]).toEqual([null, null, "016910001"]);
  expect(prescription.Patient?.AmoSupport?.Id).toBe("file");

  const fromADRi = anAmoSupport();
  const callback = vi.fn();
  // The order matters: the failure comes second and must leave in place what the success before it
  // brought.
  for (const success of [true, false]) {
    prescription.buildAmoSupportsFromVitaleSources = (done) => done(success, null, success ? fromADRi : null);
    context.initPrescriptionDefaultAmoSupports(callback);
    expect(callback).toHaveBeenLastCalledWith(success);
    expect(context.getPrescriptionDefaultAmoSupport()).toBe(fromADRi);
  }
  context.initNewAmoSupport();
  // Once the prescription has a support of its own, that one goes before the one from the rights
  // service, which the context still had a moment ago.
  expect(context.getPrescriptionDefaultAmoSupport()).toBe(prescription.AmoSupport);
});

test("another patient gets neither the rights nor the scans of the former one", () => {
  const context = new InvoiceStepContext();
  context.setPatient(aPatient({ Id: "a" }));
  // Stands for a rights answer and scans that came in for patient "a". Were they kept, the next
  // patient would be proposed 027510001 instead of the code on their own file.
  Object.assign(context, { _defaultAmoSupportFromADRi: anAmoSupport("027510001"), documents: [{}] });
  context.setPatient(aPatient({ Id: "b", AmoSupport: anAmoSupport("016910001") }));
  expect([context.getPrescriptionDefaultAmoSupport()?.getAmoCode(), context.documents]).toEqual(["016910001", null]);
});

describe("editing a treatment", () => {
  /** The second of two treatments, which has a stored rhythm that was given up. */
  async function edit(mode: PageControllerMode, agreement: TreatmentCareAgreement | null = null) {
    const practice = openPractice();
    const prescription = toObservable(await practice.prescribe({ "08:00": ["IM"] }, { days: 3 }));
    const treatments = prescription.Treatments;
    const original = first(treatments);
    Object.assign(first(original.TreatmentCares), {
      AgreementRequired: agreement != null,
      TreatmentCareAgreement: agreement,
    });
    // This interval is marked as deleted but known to the server. The tests below check that it
    // isn't dropped on the way through the copy.
    original.TreatmentIntervals.push(anInterval(CareIntervalType.AllDays, { ...stored("former"), isDeleted: true }));
    // The deleted treatment in front moves the edited one to index 1. Indexes therefore count
    // deleted treatments too.
    treatments.unshift(aTreatment({ isDeleted: true }));
    const context = Object.assign(new InvoiceStepContext(), { treatmentEditingContext: practice.editingContext });
    context.setPrescription(prescription);
    const model = context.buildTreatmentEditingModel(1, mode);
    const callback = vi.fn();
    async function save() {
      context.saveTreatment(mode, callback, 1);
      // The validation answers later, so the test has to wait for the callback before it looks at
      // the prescription.
      await vi.waitFor(() => expect(callback).toHaveBeenCalled());
    }
    return { practice, context, treatments, original, model, callback, save };
  }

  test("the copy takes its original's place, with the intervals that its validation prepared", async () => {
    const { practice, context, treatments, original, model, callback, save } = await edit(PageControllerMode.Editing);
    Object.assign(model, { automaticMauAddingAllowed: true, automaticMciAddingAllowed: false });
    await save();
    expect([practice.alerts(), callback.mock.calls]).toEqual([[], [[true]]]);
    // Still two treatments: the copy stands at index 1, where its original was, and the original
    // is no longer in the list.
    expect([treatments.length, treatments.indexOf(model.treatment), treatments.indexOf(original)]).toEqual([2, 1, -1]);
    // The model says what is allowed and the treatment what is disabled, so both values arrive
    // inverted: true becomes false, and false becomes true.
    expect(model.treatment).toMatchObject({ MauAddingDisabled: false, MciAddingDisabled: true });
    expect(model.treatment.TreatmentIntervals.filter(({ Id }) => Id === "former")).toMatchObject([stored("former")]);
    expect(context.currentTreatmentEditingModel).toBeNull();
  });

  test("the copy keeps the agreement that its acts share with those of other treatments", async () => {
    const agreement = toObservable(Object.assign(new TreatmentCareAgreement(), stored("sent"), { ResponseCode: "4" }));
    const { context, model, save } = await edit(PageControllerMode.Editing, agreement);
    await save();
    expect(context.currentTreatment.Treatments).toContain(model.treatment);
    // It must be the same object and not an equal one. With a copy, the acts of this treatment
    // would no longer follow changes made to the agreement through the others.
    expect(first(model.treatment.TreatmentCares).TreatmentCareAgreement).toBe(agreement);
  });

  test("a new one is added at the end", async () => {
    const { practice, treatments, original, model, save } = await edit(PageControllerMode.Unknown);
    const { CareBeginDate, CareEndDate, CareDuration, CareDurationType, TreatmentCares } = original;
    // A new treatment starts empty and would be refused, so it borrows the period and the acts of
    // the original.
    Object.assign(model.treatment, { CareBeginDate, CareEndDate, CareDuration, CareDurationType, TreatmentCares });
    original.isDeleted = true;
    await save();
    // Deleted treatments keep their places, so the new one lands at index 2, behind both. The
    // index 1 that was passed along has no effect in this mode.
    expect([practice.alerts(), treatments.indexOf(model.treatment)]).toEqual([[], 2]);
  });

  test("one that is validated again while the server is asked is added once, and not at all once it is given up", async () => {
    const { context, treatments, callback } = await edit(PageControllerMode.Unknown);
    const editTwice = () => {
      const model = context.buildTreatmentEditingModel(null, PageControllerMode.Unknown);
      // The validation is held back: its callbacks wait in the spy's calls until the test answers
      // them. This leaves time for a second click or a cancellation.
      const validate = vi.spyOn(model, "validateInputs").mockImplementation(() => {});
      for (const _click of [1, 2]) context.saveTreatment(PageControllerMode.Unknown, callback);
      return () => {
        for (const [answer] of validate.mock.calls) answer(success());
      };
    };
    // Both clicks get a successful answer, yet the list grows from two to three only and the
    // callback runs once. The second answer must find that the model is done with.
    editTwice()();
    expect([treatments.length, callback.mock.calls]).toEqual([3, [[true]]]);
    const answerLate = editTwice();
    // Given up before the answers arrive. They then neither add a treatment nor reach the
    // callback, so the counts stay as they were.
    context.cancelTreatment();
    answerLate();
    expect([treatments.length, callback.mock.calls]).toEqual([3, [[true]]]);
  });

  test("a refusal leaves the prescription alone and the model in place", async () => {
    const { practice, context, treatments, model, callback, save } = await edit(PageControllerMode.Unknown);
    // Nothing was filled in, so the validation refuses it.
    await save();
    expect(practice.alerts()).toHaveLength(1);
    expect([treatments.length, callback.mock.calls]).toEqual([2, [[false]]]);
    // The model stays, so the user can correct the entry and validate again.
    expect(context.currentTreatmentEditingModel).toBe(model);
  });
});

test("a date picker takes the bounds that the limit has", () => {
  const picker = { min: march(1), max: march(31) };
  new InvoiceStepContext().setDatePickerLimit(picker, { min: march(5), max: null });
  // Only the lower bound moves, from the 1st to the 5th. A limit without an upper bound leaves the
  // picker's own one in place instead of clearing it.
  expect(picker).toEqual({ min: march(5), max: march(31) });
});

test("the tables of act entry are kept once they are loaded", () => {
  const host = HostDouble.install();
  const context = new InvoiceStepContext();
  const callback = vi.fn();
  context.loadTreatmentEditingContext(callback);
  // The first load fails, and nothing may be kept from it: the second call has to ask the server
  // again.
  answerPost(host);
  host.press("Ok");
  context.loadTreatmentEditingContext(callback);
  answerPost(host, { Data: { executingHps: [{ HpExecuteId: "pair", FullName: "Anne" }] } });
  expect(callback.mock.calls).toEqual([[false], [true]]);
  expect(alertsOf(host)).toHaveLength(1);
  expect(context.getExcutingHps()).toMatchObject([{ value: "pair", text: "Anne" }]);
});

// A single travel code leaves no choice and is filled in. With two of them the field stays empty
// for the user to decide.
test.each([
  [["IFA"], "IFA"],
  [["IFA", "IFI"], ""],
])("with the travel codes %j a new act has %j, and the day of the act before it", (codes, IfdCode) => {
  const context = Object.assign(contextOf(), { treatmentEditingContext: anEditingContext(codes) });
  // The day and the hour sit in separate fields, and both are carried over. The date inside Hour
  // differs from rdvDate here, so a mix-up of the two would show.
  const previous = Object.assign(context.getNewSingleTreatmentCare(), { rdvDate: march(5), Hour: march(1, 8) });
  context.currentTreatment.treatmentSingleAllowances = [previous];
  expect(context.getNewSingleTreatmentCare()).toMatchObject({ IfdCode, rdvDate: march(5), Hour: march(1, 8) });
});

// The same letter can be right for one code and wrong for another: E is refused for HN but
// accepted for AMI. A missing amount and a zero amount are both tried, and for AMI with G the
// amount has to be zero.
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
  // A case without a title is one that is accepted: success is then true and there is no message
  // to show.
  expect([result.success, result.invalidMsgBoxInfo?.title]).toEqual([!title, title]);
});
