/*
 * Calls the host's functions against runs opened with the phone fixture, and checks their answers
 * on the step that is on show. The fixture plays both the user, who closes alerts and jumps
 * between views, and the server, whose reply to a save the test gives by hand.
 */
import { expect, test, vi } from "vitest";
import { first } from "../../foundation/lists/elements.js";
import { patientSupport } from "../../records/amc/amcSupports.fixture.js";
import { PrescriptionJPCModelBase } from "../../wizard/steps/models/PrescriptionJPCModelBase.js";
import * as DaxoWrapper from "./DaxoWrapper.js";
import { openPhone, prescriber } from "./phone.fixture.js";
import { modelOnShow } from "./stepOnShow.js";

test("without a step on show, or on another step, a question is refused", async () => {
  const phone = openPhone();
  expect(DaxoWrapper.daxoIsAgreementRequired).toThrow("Aucune étape");
  expect(DaxoWrapper.daxoIsAmcInVitale).toThrow("Aucune étape");
  const AttestationAmcSupport = patientSupport({ Id: "M1" });
  await phone.create(phone.patient({ AttestationAmcSupport, AttestationAmcSupportId: "M1" }));
  expect([DaxoWrapper.daxoIsComplementaryInPatient(), DaxoWrapper.daxoIsMutualInVitale()]).toEqual([true, false]);
  // The run stands on a step with another model, and the error names the model that was wanted.
  expect(() => DaxoWrapper.daxoSaveTreatmentAgreementResponse("4")).toThrow("TreatmentCareAgreementModel");
});

test("a new prescriber is validated, then saved, with one answer each time", async () => {
  const phone = openPhone();
  await phone.create();
  const done = vi.fn();
  DaxoWrapper.daxoCreateNewPrescriber();
  DaxoWrapper.daxoSavePrescriber(done);
  await phone.press("Ok");
  // The empty prescriber fails validation, and the callback gets false and no prescriber once the
  // alert is closed.
  expect(done.mock.calls).toEqual([[{ result: false, prescriber: null }]]);

  Object.assign(modelOnShow(PrescriptionJPCModelBase).prescriberCreationModel ?? {}, prescriber, { SpecialityCode: 1 });
  DaxoWrapper.daxoSavePrescriber(done);
  expect(phone.titles().slice(1)).toEqual([]);
  phone.request("SaveItem").reply({ Item: { ...prescriber, TimeStampDatas: "v1" } });
  // Skips the first, failed answer, so exactly one more must have come, with the prescriber that
  // the server sent back.
  expect(done.mock.calls.slice(1)).toMatchObject([[{ result: true, prescriber: { LastName: "Martin" } }]]);
});

test("the steps of the treatments know a stored prescription, and take a known response only", async () => {
  const phone = openPhone();
  const prescription = await phone.prescribe({ "08:00": ["IM"] });
  first(prescription.getNotDeletedTreatmentCares()).AgreementRequired = true;
  phone.edit(prescription);
  // The prescription is stored, yet the step on show can't tell and the answer is true; on the
  // agreement's step it is false below.
  expect([DaxoWrapper.daxoCurrentPrescriptionIsNew(), DaxoWrapper.daxoIsAgreementRequired()]).toEqual([true, true]);
  const agreement = first(phone.prescription().getNotDeletedTreatmentCares()).TreatmentCareAgreement;
  await phone.jump("PW_EditTreatmentAgreement", agreement?.Id);
  // "X" comes second and must leave "4" in place.
  for (const response of ["4", "X"]) DaxoWrapper.daxoSaveTreatmentAgreementResponse(response);
  expect([DaxoWrapper.daxoCurrentPrescriptionIsNew(), agreement?.ResponseCode]).toEqual([false, "4"]);
});
