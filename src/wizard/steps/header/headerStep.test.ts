/*
 * Runs the header step's validation with a simulated screen, server and rights service. openHeader
 * builds the model and a validate function; openWithService adds a patient with a card and a
 * mocked client whose pending request the test answers itself. A test therefore goes in order:
 * validate up to the open request or message, answer or press, reply to the server's requests, and
 * only then read the outcomes. The cases cover dates, types and the ways a request about the
 * rights can end.
 */
import { describe, expect, test, vi } from "vitest";
import { settled } from "../../../../test/settled.fixture.js";
import { eADRiCallType } from "../../../codes/cards/eADRiCallType.js";
import { eADRiCallUsage } from "../../../codes/cards/eADRiCallUsage.js";
import { eADRiFeatureLevel } from "../../../codes/cards/eADRiFeatureLevel.js";
import { ePrescriptionType } from "../../../codes/prescriptions/ePrescriptionType.js";
import type { InvoiceStepMode } from "../../../codes/prescriptions/InvoiceStepMode.js";
import { eSuccess } from "../../../codes/runtime/eSuccess.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { required } from "../../../foundation/objects/required.js";
import { day } from "../../../records/acts/acts.fixture.js";
import { AmoSupportFromVitaleADRi } from "../../../records/amo/support/AmoSupportFromVitaleADRi.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import { aTreatment, stored } from "../../../records/prescriptions/prescriptions.fixture.js";
import { InvoicingParameter } from "../../../records/settings/InvoicingParameter.js";
import type { ADRiQueryResult } from "../../../records/vitale/frame/ADRiQueryResult.js";
import { adriAnswer } from "../../../records/vitale/vitale.fixture.js";
import type { TlsiApiManager } from "../../../services/adri/TlsiApiManager.js";
import { globals } from "../../../shared.js";
import { openSteps, submit } from "../steps.fixture.js";
import { anADRiResult } from "./adri.fixture.js";
import { EditTrtPrescriptionHeaderModel } from "./EditTrtPrescriptionHeaderModel.js";

function openHeader(values: (practice: ReturnType<typeof openSteps>) => Partial<Prescription>, mode?: InvoiceStepMode) {
  const practice = openSteps();
  const { context, prescription } = practice.contextOf(values(practice), mode);
  const model = new EditTrtPrescriptionHeaderModel(context, prescription);
  // Returns while a message or request may still be open. The array of outcomes fills later, when
  // the step calls back, which is why the tests read it after their answers.
  const validate = async () => {
    const outcomes = submit(model);
    await settled();
    return outcomes;
  };
  return { ...practice, model, prescription, validate };
}

test("a new date clears the answers about the rights, once", async () => {
  const { prescription, validate } = openHeader(() => ({ IsolatedCare: false, AmoRightsForcingAsked: true }));
  prescription.PrescriptionDate = day("10/03/2021");
  expect([await validate(), prescription.AmoRightsForcingAsked]).toEqual([[true], false]);
  // Set again by hand: the date is now the one already validated, so the second run leaves the
  // flag alone.
  prescription.AmoRightsForcingAsked = true;
  expect([await validate(), prescription.AmoRightsForcingAsked]).toEqual([[true], true]);
});

test.each([SecureType.HadSsiad, SecureType.HorsNomenclature])("care of secure type %i is a series", async (type) => {
  const { prescription, validate } = openHeader(() => ({ SecureType: type, IsolatedCare: true }));
  expect([await validate(), prescription.IsolatedCare]).toEqual([[true], false]);
});

test("a type that the acts don't fit is taken back", async () => {
  const { prescription, validate, host } = openHeader(() => ({ IsolatedCare: true, Treatments: [aTreatment()] }));
  // The prescription already holds a treatment that this type doesn't fit, so a message opens.
  prescription.Type = ePrescriptionType.RemoteInspection;
  const outcomes = await validate();
  // Refusing the change fails the validation, brings the former type back and keeps the treatment.
  host.press("Annuler");
  await settled();
  expect([outcomes, prescription.Type, prescription.Treatments.length]).toEqual([
    [false],
    ePrescriptionType.Standard,
    1,
  ]);
});

test("without the rights service, a visit needs a card that was read", async () => {
  const { validate, titles, host } = openHeader(() => ({ SecureType: SecureType.SV_Visite }));
  // The service is off, so no request goes out: the status is Error and the warning opens.
  const outcomes = await validate();
  host.press("Ok");
  expect([outcomes, titles()]).toEqual([[false], ["Appel du service ADR obligatoire"]]);
});

describe("with the rights service", () => {
  function openWithService(values: Partial<Prescription> = {}) {
    const header = openHeader(({ cardHolder }) => ({ Patient: cardHolder(), ...values }));
    header.config.isADRiFeatureActivated = true;
    InvoicingParameter.current().ADRiFeatureLevel = eADRiFeatureLevel.TargetedCall;
    const ask = vi.fn<TlsiApiManager["ADRi_RequestForPrescriptionEditing"]>();
    // _callADRi takes the client from globals, and would end in Error without one.
    vi.stubGlobal("TlsiApiManager", { ADRi_RequestForPrescriptionEditing: ask });
    // The third argument of the last request is its callback; before any request this does
    // nothing.
    const answer = (status: eSuccess, result?: ADRiQueryResult) => ask.mock.lastCall?.[2](status, result);
    // The patient at the start. Storing an answer may put another file on the prescription, so
    // such tests look at prescription.Patient.
    return { ...header, patient: required(header.prescription, "Patient"), ask, answer };
  }

  test("the answer is kept, and its certified number stored", async () => {
    const { validate, ask, answer, request, patient } = openWithService();
    const outcomes = await validate();
    expect(ask.mock.lastCall?.[1]).toEqual({
      type: eADRiCallType.TargetedVitaleMissing,
      usage: eADRiCallUsage.PrescriptionEditing,
    });
    // The 13 digits and the two of the key make the 15 that are stored.
    answer(eSuccess.Success, anADRiResult(adriAnswer({ CertifiedNirNumber: "2550814168025", CertifiedNirKey: 38 })));
    // Until this reply the step has no outcome, as the number is saved before the step goes on.
    request("UpdatePatientCertifiedNir").reply({});
    expect([outcomes, patient.CertifiedNir, patient.isADRiQueryResult()]).toEqual([[true], "255081416802538", true]);
    await validate();
    expect(ask).toHaveBeenCalledOnce();
  });

  test("the answer fills the file as it is by then, where no card was ever read", async () => {
    const { validate, answer, request, patient, prescription } = openWithService();
    // Sends the answer into the patient's file instead of storing just the number.
    patient.VitaleRead = false;
    const outcomes = await validate();
    answer(eSuccess.Success, anADRiResult(adriAnswer()));
    // Differs from the patient at hand, as if changed in the meantime; the save has to start from
    // this one.
    const newest = { Id: patient.Id, TimeStampDatas: "2", City: "Lyon" };
    request("GetItem").reply({ Data: newest });
    const save = request("SaveItem");
    expect(save.params).toMatchObject({ _toSave: newest });
    save.reply({ Item: { ...newest, TimeStampDatas: "3" } });
    expect([outcomes, prescription.Patient?.TimeStampDatas]).toEqual([[true], "3"]);
    expect(prescription.Patient?.isADRiQueryResult()).toBe(true);
  });

  test("the answer doesn't fill the file once a colleague has read the card", async () => {
    const { validate, answer, request, patient, prescription } = openWithService();
    patient.VitaleRead = false;
    const outcomes = await validate();
    answer(eSuccess.Success, anADRiResult(adriAnswer()));
    // The card has been read by now, so no SaveItem follows and the answer is only attached to the
    // loaded file.
    request("GetItem").reply({ Data: { Id: patient.Id, VitaleRead: true } });
    expect([outcomes, prescription.Patient?.VitaleRead]).toEqual([[true], true]);
    expect(prescription.Patient?.isADRiQueryResult()).toBe(true);
  });

  test("an answer for another date is renewed; going on without it drops all that came from it", async () => {
    const { validate, ask, answer, patient, prescription } = openWithService({
      AmoSupport: new AmoSupportFromVitaleADRi(),
      IgnoreADRiDatas: true,
    });
    patient.setADRiQueryResult(anADRiResult(adriAnswer(), day("20/02/2021")));
    const outcomes = await validate();
    expect(ask.mock.lastCall?.[1].type).toBe(eADRiCallType.ReferenceDateChange);
    // Ignored removes the answer, and with it the support and the choice to ignore its data.
    answer(eSuccess.Ignored);
    expect([outcomes, patient.isADRiQueryResult()]).toEqual([[true], false]);
    expect(prescription).toMatchObject({ AmoSupport: null, IgnoreADRiDatas: false });
  });

  test.each([eSuccess.Stopped, eSuccess.Canceled, eSuccess.Error])("status %i keeps the step", async (status) => {
    const { validate, answer } = openWithService();
    const outcomes = await validate();
    answer(status);
    expect([outcomes, globals.TheWaitPopupManager.isOpen()]).toEqual([[false], false]);
  });

  test("a visit that is left without an answer drops what its former date allowed, and asks again when it comes back", async () => {
    const { model, prescription, patient, validate, ask, answer, host } = openWithService({
      ...stored("P1"),
      SecureType: SecureType.SV_Visite,
      AmoRightsForcingAsked: true,
    });
    patient.VitaleRead = false;
    // Stored and with its date unchanged, the visit lacks no answer yet.
    expect(model.isSavingInputsWithoutValidationAllowed()).toBe(false);
    // From here the date differs from the stored one, so the visit needs an answer of its own.
    prescription.PrescriptionDate = day("10/03/2021");
    const outcomes = await validate();
    answer(eSuccess.Error);
    host.press("Ok");
    expect([outcomes, model.isSavingInputsWithoutValidationAllowed()]).toEqual([[false], true]);
    model.saveInputsWithoutValidation(() => {});
    expect(prescription.AmoRightsForcingAsked).toBe(false);

    // A second model on the same prescription plays the return to the step; the answer is still
    // missing, which makes the second request.
    submit(new EditTrtPrescriptionHeaderModel(model.context, prescription));
    await settled();
    expect(ask).toHaveBeenCalledTimes(2);
  });

  test("a stored prescription whose date stays asks nothing", async () => {
    // No answer is there either: isStoredWithSameDate alone spares the request.
    const { validate, ask } = openWithService(stored("P1"));
    expect([await validate(), ask.mock.calls]).toEqual([[true], []]);
  });
});
