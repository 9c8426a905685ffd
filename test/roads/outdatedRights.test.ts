/*
 * Changes a patient's rights on the server between the entry of a prescription and its save, and
 * checks which values the prescription ends up with. openStrict gives an entry on a server that
 * refuses outdated supports, enter fills it in without saving, and changeFile then stores the
 * patient again, so that the next save is refused. saveTwice asserts that refusal and the success
 * after it. The later tests have the invoices on show when the rights change, or correct one
 * prescription while another waits to be saved.
 */
import { describe, expect, test } from "vitest";
import { AmcSupportAction } from "../../src/codes/amc/AmcSupportAction.js";
import { PhaseAmcAction } from "../../src/codes/amcPhase/PhaseAmcAction.js";
import { EditingDiseaseSpecificity } from "../../src/codes/amo/EditingDiseaseSpecificity.js";
import { ePrescriptionType } from "../../src/codes/prescriptions/ePrescriptionType.js";
import { SecureType } from "../../src/codes/secureTypes/SecureType.js";
import { ResultStatus } from "../../src/foundation/requests/ResultStatus.js";
import { Entry, views } from "./Entry.js";
import type { Json } from "./json.js";
import { insurerCode, mutualNumber } from "./PracticeServer.js";
import { attestation, cardWith, disease, header, invoicesScreen } from "./User.js";

const { Paper, SV_Visite } = SecureType;
const fromFile = { amc: AmcSupportAction.SelectPatientFileAmc, thirdPayingMode: true };
const fromCard = { amc: AmcSupportAction.SelectVitaleCardAmc, thirdPayingMode: true };
const refusal = "Erreur lors de l'enregistrement de la prescription";
const newCoverage = { AmoCoverageText: "100 % toutes prestations" };

async function openStrict(secureType = SV_Visite): Promise<Entry> {
  const entry = await Entry.open({ secureType, hasMutual: true });
  entry.host.server.refusesOutdated = true;
  return entry;
}

/**
 * Stops short of the save, so that a test can change the file while the entry still holds the
 * former supports.
 */
async function enter(entry: Entry, amc: object, risk: object = disease, run?: "startInvoicing"): Promise<void> {
  await entry.create(run);
  await entry.fill(views.amc, amc);
  await entry.chooseRisk(risk);
  await entry.addTreatment();
}

/** A colleague changes the file, or reads the card. Gives the supports as they are then stored. */
function changeFile({ host, patient }: Entry, changes: Record<string, object> = {}): Json {
  // Works on a clone, so that the edits below reach the server's record only through savePatient.
  const { __vitale, ...file } = structuredClone(host.server.patients.get(patient.Id));
  // A name in changes has to be a support that the file already has, since Object.assign throws on
  // a target that is null or undefined.
  for (const [name, fields] of Object.entries(changes)) Object.assign(file[name], fields);
  return host.server.savePatient(file);
}

/** She validates, is refused, and validates again. Gives what is stored then. */
async function saveTwice(entry: Entry): Promise<Json> {
  entry.alerts = [];
  await entry.save();
  // The refusal leaves her on the summary, from where the second save is made.
  expect([entry.alerts, entry.onShow]).toEqual([[refusal], "PW_PrescriptionSummary"]);
  const saved = await entry.save();
  expect([entry.alerts, entry.onShow]).toEqual([[refusal], undefined]);
  return saved;
}

describe("after a colleague has changed the patient's rights, the second save", () => {
  test.each([
    [Paper, "a new"],
    [Paper, "a stored"],
    [SV_Visite, "a new"],
    [SV_Visite, "a stored"],
  ])("has them: secure type %i, %s prescription", async (secureType, kind) => {
    const entry = await openStrict(secureType);
    await enter(entry, fromFile);
    // The inner save comes before the file changes and so isn't refused; edit then opens the same
    // prescription by its Id.
    if (kind === "a stored") await entry.edit((await entry.save()).Id);
    await entry.passSteps();
    const file = changeFile(entry, { AmoSupport: newCoverage, AttestationAmcSupport: { MembershipNumber: "NEW" } });
    await entry.save();
    // The refused save must already have brought the new rights into the entry, so the view shows
    // them before she saves again.
    await entry.jump(views.amo);
    expect(entry.user.view.amoCoverageText).toBe(newCoverage.AmoCoverageText);
    await entry.answer();
    await entry.passSteps();
    // Id and stamp come from the answer to the colleague's save. The prescription must have both,
    // so it refers to the file's current record and not to a copy.
    const { Id, TimeStampDatas } = file.AmoSupport;
    expect(await entry.save()).toMatchObject({
      AmoSupport: { Id, TimeStampDatas, ...newCoverage },
      AmcSupport: { Id: file.AttestationAmcSupportId, MembershipNumber: "NEW" },
    });
    expect(entry.onShow).toBeUndefined();
  });

  test("keeps the attestation that she has typed over the file's", async () => {
    const entry = await openStrict();
    const onFile = entry.patient.AttestationAmcSupport;
    await enter(entry, attestation({ ...onFile, MembershipNumber: "TYPED" }));
    // No field differs here; storing the file again is enough to get the first save refused, as
    // saveTwice checks.
    changeFile(entry);
    const { AmcSupport, AmcSupportId } = await saveTwice(entry);
    // The typed attestation becomes a record of its own: its Id isn't the file's, and it has no
    // stamp that could be outdated.
    expect(AmcSupport).toMatchObject({ Id: AmcSupportId, TimeStampDatas: null, MembershipNumber: "TYPED" });
    expect(AmcSupportId).not.toBe(onFile.Id);
  });

  test("keeps a birth that she has entered", async () => {
    const entry = await openStrict();
    await enter(entry, fromFile);
    await entry.fill(views.amo, { childRealBirthDate: "2021-02-10T00:00:00" });
    changeFile(entry);
    expect((await saveTwice(entry)).AmoSupport.ChildBirthRealDate).toBe("2021-02-10T00:00:00");
  });

  test("keeps the rights of a former fund, which a colleague's save of another prescription has renewed", async () => {
    const entry = await openStrict();
    const { host, patient, user } = entry;
    await enter(entry, fromFile);
    const { Id } = await entry.save();
    const { AmoSupport: former } = host.server.getPrescription(Id);
    // The patient gets the support of another fund under another Id, as the next line makes sure.
    // The stored prescription still has the former one, to which the file no longer refers.
    Object.assign(patient, host.server.savePatient(await user.readCard(patient, { ...cardWith(), P11: "341" })));
    expect(patient.AmoSupportId).not.toBe(former.Id);
    await entry.edit(Id);
    const answer = host.server.answer.bind(host.server);
    // Refuses a prescription that is sent with the former support's Id, and hands other requests
    // on. It goes on refusing, so the second save gets through only if it has dropped that Id.
    host.server.answer = async (request) => {
      const { AmoSupport } = request.params?._prescriptionSavingInfo?.PrescriptionToSave ?? {};
      return AmoSupport?.Id === former.Id
        ? JSON.stringify({ Status: ResultStatus.ConcurrencyAccessUpdated })
        : answer(request);
    };
    const { AmoId } = former;
    expect((await saveTwice(entry)).AmoSupport).toMatchObject({ TimeStampDatas: null, AmoId });
  });

  /** Her complementary is on the card, which was read last year. */
  async function openWithCard(complementary: object): Promise<Entry> {
    const entry = await openStrict();
    const { user, host, patient } = entry;
    // The card is read as of December 2020; the second signIn below returns to the default day
    // before the entry begins.
    await user.signIn(SV_Visite, "2020-12-15");
    const { G104, ...card }: Json = cardWith();
    const read = await user.readCard(patient, { ...card, G104: [{ ...G104[0], ...complementary }, G104[1]] });
    Object.assign(patient, host.server.savePatient(read));
    await user.signIn();
    return entry;
  }

  test("keeps the periods of the card's mutual, of which the server has one", async () => {
    // Two periods, one for each year: for 2020 the strings run from 202001010000 to 202012310000.
    const G108 = [2020, 2021].map((year) => ({ P01: `${year}01010000`, P02: `${year}12310000` }));
    const entry = await openWithCard({ G107: { P01: mutualNumber, P02: "OOOOOOOO", G108 } });
    await enter(entry, fromCard);
    changeFile(entry);
    await entry.save();
    await entry.passSteps();
    expect(await entry.save()).toMatchObject({ AmcPayingThird: true, AmcSupport: { Mutnum: mutualNumber } });
    // The list isn't emptied between the saves, so this also shows that only one of them was
    // refused.
    expect(entry.alerts).toEqual([refusal]);
  });

  test("keeps her answer that the card's insurer gives a CMU-C", async () => {
    const period = { P05: "202101010000", P06: "202112310000" };
    const entry = await openWithCard({ G109: { P01: insurerCode, P04: "62", ...period } });
    // Done step by step instead of with enter, because her answer is set in the current treatment,
    // which create has to open first.
    await entry.create();
    await entry.host.run("TheMainContext.currentTreatment.Patient.VitaleAmcSupport.set('AmoCmuAttestation', true)");
    await entry.fill(views.amc, fromCard);
    await entry.chooseRisk({ ...disease, editingDiseaseSpecificity: EditingDiseaseSpecificity.CmuC });
    await entry.addTreatment();
    changeFile(entry);
    // The card that was stored doesn't contain this answer, so it lasts through the retry only if
    // it is carried over from the entry.
    expect((await saveTwice(entry)).AmcSupport.AmoCmuAttestation).toBe(true);
  });
});

// One prescription is stored first, and the invoicing of a second brings it up. She corrects the
// first from an alert, goes back and saves the second again. As the server is strict, outdated
// supports in that entry would raise an alert.
test("a correction of another prescription at an alert leaves the entry valid", async () => {
  const entry = await openStrict();
  const { host, user } = entry;
  await entry.create();
  await entry.fill(views.header, { ...header, type: ePrescriptionType.RemoteInspection });
  await entry.fill(views.amc, fromFile);
  await entry.chooseRisk(disease);
  await entry.fill(views.newTreatment, user.treatment({ "08:00": ["TLS"] }, 1));
  await entry.save();

  // Switched on only after the first save, so that the second entry is the one that gets stored
  // care beside it.
  host.server.offersStoredPrescriptions = true;
  await entry.create("startInvoicing");
  await entry.fill(views.amc, fromFile);
  await entry.chooseRisk(disease);
  await entry.fill(views.newTreatment, user.treatment({ "08:00": ["IM"] }, 1, 8));
  await entry.save();
  await host.run(invoicesScreen.confirm);
  await user.press("Non");
  await user.press("Modifier la prescription");
  await user.fill(views.treatment, { cares: [user.care("08:00", "TLD")] }, user.view.treatments[0].id);
  await user.save();
  await host.answer("AmcConventionList", { success: true, amcConventionIndex: 0 });
  await host.run(invoicesScreen.goBack);
  await host.run(invoicesScreen.goBack);
  await entry.save();
  expect([entry.alerts, await user.isAtInvoicingEntry()]).toEqual([[], true]);
});

describe("with the invoices on show", () => {
  // The list may come up several times in a row, or not at all; each time the first convention is
  // taken.
  const choose = async ({ host }: Entry) => {
    while (host.screen?.subject === "AmcConventionList")
      await host.answer("AmcConventionList", { success: true, amcConventionIndex: 0 });
  };

  /** An invoice for each prescriptions' date. Both name the attestation of the file. */
  async function showTwo(): Promise<Entry> {
    const entry = await openStrict();
    await enter(entry, fromFile);
    await entry.save();
    entry.host.server.offersStoredPrescriptions = true;
    await entry.create("startInvoicing");
    await entry.fill(views.header, { ...header, prescriptionDate: "2021-03-04T00:00:00" });
    await entry.fill(views.amc, fromFile);
    await entry.chooseRisk(disease);
    await entry.fill(views.newTreatment, entry.user.treatment({ "08:00": ["IM"] }, 1, 8));
    await entry.save();
    await entry.host.run(invoicesScreen.confirm);
    await choose(entry);
    return entry;
  }

  test("a colleague changes the rights: the next try saves what was invoiced, and leaves the file its own", async () => {
    const entry = await showTwo();
    const { MembershipNumber } = entry.patient.AttestationAmcSupport;
    const file = changeFile(entry, { AmoSupport: newCoverage, AttestationAmcSupport: { MembershipNumber: "NEW" } });
    // Names the button to press at an alert of that title, so that the invoices are sent a second
    // time.
    entry.buttons = { "Echec serveur": "Recommencer" };
    const invoices = await entry.confirmInvoices();
    expect(entry.alerts.filter((title) => title === "Echec serveur")).toHaveLength(1);
    expect(invoices.map(({ AmcSupport }) => AmcSupport.MembershipNumber)).toEqual([MembershipNumber, MembershipNumber]);
    // Neither invoice may be saved under an Id of the file's supports, or the former values would
    // replace what the colleague has entered.
    const ids = invoices.flatMap(({ AmoSupportId, AmcSupportId }) => [AmoSupportId, AmcSupportId]);
    expect(ids).not.toContain(file.AmoSupportId);
    expect(ids).not.toContain(file.AttestationAmcSupportId);
  });

  test("she goes back to the entry, and saves it again with the formula of the file's attestation", async () => {
    const entry = await openStrict();
    const { AttestationAmcSupport: onFile } = entry.patient;
    // Put on file before the entry, so that the attestation she chooses already has it.
    onFile.AmcSupportFormula = { Id: onFile.Id, TimeStampDatas: "v1", FormulaCode: "021", FormulaExpression: "TM" };
    await enter(entry, fromFile, disease, "startInvoicing");
    await entry.save();
    await choose(entry);
    await entry.host.run(invoicesScreen.goBack);
    await entry.save();
    expect([entry.alerts, entry.onShow]).toEqual([[], "AmcConventionList"]);
  });

  test.each([
    ["on the file", AmcSupportAction.SelectPatientFileAmc],
    ["for the invoice", AmcSupportAction.EditPrescriptionAmcSupport],
  ])("she corrects the attestation of one, %s: the other keeps what it was made with", async (_name, amc) => {
    const entry = await showTwo();
    const { host, patient, user } = entry;
    // Id and number are split off, so that the correction can reuse the Id with another number.
    const { Id, MembershipNumber, ...onFile } = patient.AttestationAmcSupport;
    await host.run(invoicesScreen.openActions);
    await host.answer("SelectEditStsAction", { success: true, action: PhaseAmcAction.CorrectAmcInfos });
    const amcSupport = { ...onFile, Id, MembershipNumber: "NEW" };
    await user.validate(views.amc, { amc, thirdPayingMode: true, amcSupport });
    await choose(entry);
    const [corrected, other] = await entry.confirmInvoices();
    expect(entry.alerts).toEqual([]);
    expect(corrected.AmcSupport).toMatchObject({ Id, MembershipNumber: "NEW" });
    // Both invoices named the same attestation, so the other one needs a record of its own to keep
    // the former number: another Id, and no stamp.
    expect(other.AmcSupport).toMatchObject({ AmcCode: insurerCode, MembershipNumber, TimeStampDatas: null });
    expect(other.AmcSupportId).not.toBe(Id);
  });
});
