/*
 * Checks which attestation record a prescription or an invoice ends up with when another payer is
 * entered for it. The prescription tests store two prescriptions on one attestation, give the
 * patient's file another one and edit the first prescription, then compare the saved record with
 * the old one by Id and TimeStampDatas. The last test does the same for an invoice, whose payer is
 * corrected after the save.
 */
import { randomUUID } from "node:crypto";
import { expect, test } from "vitest";
import { AmcManagementType } from "../../src/codes/amc/AmcManagementType.js";
import { AmcSupportAction } from "../../src/codes/amc/AmcSupportAction.js";
import { CmuOrAmeType } from "../../src/codes/amc/CmuOrAmeType.js";
import { PhaseAmcAction } from "../../src/codes/amcPhase/PhaseAmcAction.js";
import { Entry, views } from "./Entry.js";
import { insurerCode, mutualNumber } from "./PracticeServer.js";
import { attestation, disease, invoicesScreen } from "./User.js";

async function chooseFromFile(entry: Entry): Promise<void> {
  await entry.fill(views.amc, { amc: AmcSupportAction.SelectPatientFileAmc, thirdPayingMode: true });
  await entry.chooseRisk(disease);
}

/** Two stored prescriptions have the attestation of the file, which then gets another. The first is edited. */
async function editOneOfTwo() {
  // The two stores run one after the other, and the id kept is that of the first prescription, so
  // the second still refers to the record while the first is edited.
  const entry = await Entry.open({ hasMutual: true });
  const { patient } = entry;
  const store = () => entry.store(() => chooseFromFile(entry));
  const [id] = [await store(), await store()];
  const shared = patient.AttestationAmcSupport;
  // The file gets a new object under a new id instead of a change in place, so `shared` keeps the
  // old Id for the comparisons.
  patient.AttestationAmcSupportId = randomUUID();
  patient.AttestationAmcSupport = { ...shared, Id: patient.AttestationAmcSupportId, AmcCode: "0033333333" };
  await entry.edit(id);
  await entry.jump(views.amc);
  return { entry, shared, shown: entry.user.view.prescriptionAmcSupport };
}

// Each case changes something that identifies the payer: its code, its kind of number, or the type
// of cover. A new record shows in an Id other than the shared one and in empty TimeStampDatas.
test.each([
  { AmcCode: "0044444444" },
  { Mutnum: mutualNumber, AmcCode: "", ManagementType: AmcManagementType.Single },
  { CmuOrAmeType: CmuOrAmeType.CmuC },
])("another payer that is typed over a shared attestation, %j, is a record of its own", async (payer) => {
  const { entry, shared, shown } = await editOneOfTwo();
  await entry.answer({ amcSupport: { ...shown, ...payer } });
  await entry.back();
  const { AmcSupport, AmcSupportId } = await entry.save();
  expect(AmcSupport).toMatchObject({ ...payer, Id: AmcSupportId, TimeStampDatas: null });
  expect(AmcSupportId).not.toBe(shared.Id);
});

test.each([
  ["a corrected number", "NEW"],
  ["an unchanged answer", ""],
])("%s keeps the record for all its prescriptions", async (_name, MembershipNumber) => {
  const { entry, shared, shown } = await editOneOfTwo();
  await entry.answer({ amcSupport: { ...shown, MembershipNumber } });
  await entry.passSteps();
  // Id and time stamp must both survive the save. The expected insurerCode also proves that the
  // file's newer payer, 0033333333, has not slipped into the edited prescription.
  const { Id, TimeStampDatas } = shown;
  expect(Id).toBe(shared.Id);
  expect((await entry.save()).AmcSupport).toMatchObject({
    Id,
    TimeStampDatas,
    AmcCode: insurerCode,
    MembershipNumber,
  });
});

test("another mutual that is typed for an invoice leaves the file its own", async () => {
  const entry = await Entry.open({ hasMutual: true });
  const { host, patient, user } = entry;
  await entry.create("startInvoicing");
  await chooseFromFile(entry);
  await entry.addTreatment();
  await entry.save();
  // One answer carries the fields for whichever question is open, and the loop ends when no screen
  // is left.
  const choose = async () => {
    while (host.screen)
      await host.answer(host.screen.subject, { success: true, amcConventionIndex: 0, formulaIndex: 0 });
  };
  await choose();
  await host.run(invoicesScreen.openActions);
  await host.answer("SelectEditStsAction", { success: true, action: PhaseAmcAction.CorrectAmcInfos });
  // The typed payer is sent with the Id of the file's attestation, so the different Id at the end
  // can only have been given after the answer.
  const { Id } = patient.AttestationAmcSupport;
  const typed = { Id, Mutnum: mutualNumber, AmcCode: "", ManagementType: AmcManagementType.Single };
  await user.validate(views.amc, attestation(typed));
  await choose();
  const [{ AmcSupport }] = await entry.confirmInvoices();
  expect(AmcSupport.Mutnum).toBe(mutualNumber);
  expect(AmcSupport.Id).not.toBe(Id);
});
