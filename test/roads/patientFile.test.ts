/*
 * Takes stored prescriptions through edits, renewals and invoicing while the patient's file or
 * card changes, and checks which rights win: those of the file, or those entered for the
 * prescription itself. store makes a prescription of two dressings, edit and renew save it again,
 * and claim has it invoiced beside a new act. In between, readCard or a direct change of
 * entry.patient alters the file. What repeats the file follows it, while what was entered
 * separately keeps a support of its own, which the comparisons of support Ids show.
 */
import { randomUUID } from "node:crypto";
import { describe, expect, test } from "vitest";
import { AmcSupportAction } from "../../src/codes/amc/AmcSupportAction.js";
import { BeneficiaryAmoServiceCode as Service } from "../../src/codes/amc/BeneficiaryAmoServiceCode.js";
import { AmoRightsDocumentType } from "../../src/codes/amo/AmoRightsDocumentType.js";
import { EditingAldQuestionResponse as Ald } from "../../src/codes/amo/EditingAldQuestionResponse.js";
import { EditingRiskType } from "../../src/codes/amo/EditingRiskType.js";
import { SecureType } from "../../src/codes/secureTypes/SecureType.js";
import { acsService, cards, Entry, views } from "./Entry.js";
import type { Json } from "./json.js";
import { insurerCode } from "./PracticeServer.js";
import { attestation, cardWith, disease, summary } from "./User.js";

const { Paper, SV_Degraded, SV_Visite } = SecureType;
const types = [Paper, SV_Degraded, SV_Visite];
const onlyThirdPaying = { thirdPayingMode: true };
const without = { amc: AmcSupportAction.IgnoreAmcSupport, thirdPayingMode: false };
const ald = { aldBeneficiary: true, amoCoverageText: "100 % si liés à une ALD sinon Non exonéré" };
const service = { amoServiceCode: Service.AcsTpiA, amoServiceBegin: "2021-01-01T00:00:00" };
const birth = { childRealBirthDate: "2021-02-10T00:00:00" };
/**
 * The new act's day also tells it from stored care in claim, where an item on any other day counts
 * as stored.
 */
const [newActDay, renewalDay] = ["2021-03-20T00:00:00", "2021-04-07T00:00:00"];
const otherFund = { P11: "341" };

/** Two dressings of 20.10 at the patient's home, on the first days of March. */
async function store(entry: Entry, { amo = onlyThirdPaying as object, amc = without as object, isAld = false } = {}) {
  await entry.create();
  await entry.fill(views.amo, amo);
  await entry.fill(views.amc, amc);
  await entry.chooseRisk(disease, isAld ? Ald.AllAldCare : undefined);
  await entry.addTreatment(isAld, "PLU");
  return entry.save();
}

async function edit(entry: Entry, { Id }: Json): Promise<Json> {
  // Passes the steps with nothing changed, so a difference in the result comes from the file and
  // not from her.
  await entry.edit(Id);
  await entry.passSteps();
  return entry.save();
}

/** The same dressings in April. */
async function renew(entry: Entry, { Id }: Json): Promise<Json> {
  // Only dates are entered: the prescription and its first treatment move to 7 April, which lies
  // beyond the ALD period of cardWithEndedAld. The remaining steps are passed as the renewal
  // proposes them.
  await entry.edit(Id, "renewPrescription");
  await entry.fill(views.header, { prescriptionDate: renewalDay });
  const period = { careBeginDate: renewalDay, careEndDate: "2021-04-08T00:00:00" };
  await entry.fill(views.treatment, period, entry.user.view.treatments[0].id);
  await entry.passSteps();
  return entry.save();
}

/** Has the stored care invoiced beside a new act, and gives its AMO part, its fund and the alerts. */
async function claim(entry: Entry): Promise<[amo: number, fund: string, alerts: string[]]> {
  // From here on the server offers stored prescriptions, so the new act below is invoiced together
  // with them.
  entry.host.server.offersStoredPrescriptions = true;
  await entry.create("startInvoicing");
  await entry.fill(views.amc, without);
  await entry.chooseRisk(disease);
  await entry.fill(views.newTreatment, entry.user.treatment({ "08:00": ["IM"] }, 1, 20));
  await entry.save();
  const isStored = ({ RdvDate }: Json) => !RdvDate.startsWith(newActDay.slice(0, 10));
  // Takes the first invoice that has at least one stored item. The new act may share it, so its
  // items are filtered out again below.
  const [invoice] = (await entry.confirmInvoices()).filter(({ InvoiceItems }) => InvoiceItems.some(isStored));
  // Summed in whole cents, as decimal fractions can add up inexactly and the tests compare with
  // toEqual. Two dressings paid in full give 2010 + 2010 = 4020, so 40.2.
  const cents = invoice.InvoiceItems.filter(isStored).map(({ TotalAmo }: Json) => Math.round(TotalAmo * 100));
  const amo = cents.reduce((sum: number, amount: number) => sum + amount, 0) / 100;
  return [amo, invoice.AmoSupport.AmoId, entry.alerts];
}

async function readCard({ user, host, patient }: Entry, card: object): Promise<void> {
  // The server's answer is copied onto the same patient object, so entry.patient shows the new
  // supports and their Ids to the lines that follow.
  Object.assign(patient, host.server.savePatient(await user.readCard(patient, card)));
}

async function getOtherFund({ host }: Entry): Promise<Json> {
  const request = { url: "Amo/GetOrCreateItems", params: { _amoCodes: ["013410001"] } };
  return JSON.parse(await host.server.answer(request)).Item[0];
}

/** The card's ALD ends on 31 March. */
function cardWithEndedAld(): object {
  const { G104, ...card }: Json = cardWith();
  // The two periods join without a gap: one ends on 31 March 2021, the next starts on 1 April.
  // Care in early March falls into the first, a renewal of 7 April into the second.
  const ald = { P01: "202001010000", P02: "202103310000", P03: "1", P04: "0100" };
  const usual = { P01: "202104010000", P02: "202512310000", P03: "0", P04: "0100" };
  return { ...card, G104: [{ ...G104[0], G106: [ald, usual] }, G104[1]] };
}

describe.each(types)("with the secure type %i", (secureType) => {
  test("a prescription that repeats the file follows it, edited or renewed", async () => {
    const entry = await Entry.open({ secureType });
    const stored = await store(entry);
    const Amo = await getOtherFund(entry);
    const changed = { AmoId: Amo.Id, AmoCoverageText: "100 % toutes prestations" };
    Object.assign(entry.patient.AmoSupport, { Amo, ...changed });
    // The file's own Id is expected, so the prescription must refer to the file's support and not
    // to a copy with equal values.
    const onFile = { AmoSupport: { Id: entry.patient.AmoSupport.Id, ...changed } };
    // The elements of an array literal are awaited in order, so the edit is finished before the
    // renewal opens.
    expect([await edit(entry, stored), await renew(entry, stored)]).toMatchObject([onFile, onFile]);
  });

  test("an ALD that the card has gained is asked about", async () => {
    const entry = await Entry.open({ secureType });
    const stored = await store(entry);
    await readCard(entry, cardWith(cards.ald));
    for (const open of [edit, renew]) {
      expect(await open(entry, stored)).toMatchObject({ PrescriptionAld: true, AldForcing: false });
      expect(entry.alerts).toContain("Prescription ALD ?");
    }
  });

  test("a renewal claims neither the ALD nor the CMU-C that has ended on the file", async () => {
    const onFile = { ...acsService, BeneficiaryAmoServiceCode: Service.CmuOperatedByAmo };
    const entry = await Entry.open({ secureType, card: cards.ald, onFile });
    const amc = { amc: AmcSupportAction.SelectAttestationAmo, thirdPayingMode: true };
    const stored = await store(entry, { amc, isAld: true });
    // Makes sure that both rights were there to begin with, or their absence after the renewal
    // would prove nothing.
    expect(stored).toMatchObject({ AmoSupport: { AldBeneficiary: true }, AmcPayingThird: true });
    await readCard(entry, cardWithEndedAld());
    // The service is ended after the card is read, since readCard copies the server's answer over
    // the patient.
    Object.assign(entry.patient.AmoSupport, { BeneficiaryAmoService: false, BeneficiaryAmoServiceCode: Service.None });
    // The complementary was chosen from the AMO attestation, so it goes when the service ends, and
    // its third paying with it.
    expect(await renew(entry, stored)).toMatchObject({
      AmoSupport: { AldBeneficiary: false, BeneficiaryAmoService: false },
      AldForcing: false,
      AmcSupport: null,
      AmcPayingThird: false,
    });
  });

  test.each([cards.ald, cards.localPlan])(
    "a renewal leaves the rights %j with the fund that gave them",
    async (card) => {
      const entry = await Entry.open({ secureType, card });
      const stored = await store(entry);
      await readCard(entry, { ...cardWith(), ...otherFund });
      const { Id, AmoId } = entry.patient.AmoSupport;
      // The other fund must have given the file a new support; under the same Id the check below
      // couldn't tell the two apart.
      expect(Id).not.toBe(stored.AmoSupport.Id);
      const ofNewFund = { Id, AmoId, AldBeneficiary: false, LocalPlan: false };
      expect((await renew(entry, stored)).AmoSupport).toMatchObject(ofNewFund);
    },
  );
});

describe("stored care", () => {
  test("is claimed from the file's new fund, with its new coverage", async () => {
    const entry = await Entry.open({ secureType: Paper });
    // A card would name the fund.
    delete entry.patient.__vitale;
    await store(entry);
    const Amo = await getOtherFund(entry);
    Object.assign(entry.patient.AmoSupport, { Amo, AmoId: Amo.Id, AmoCoverageText: "100 % toutes prestations" });
    // Full coverage of two dressings at 20.10.
    expect(await claim(entry)).toEqual([40.2, Amo.Id, []]);
  });

  test.each([
    [SV_Visite, []],
    // Paper goes by the file, so she confirms what it no longer shows.
    [Paper, ["Pas de prise en charge ALD"]],
  ])(
    "keeps an ALD that the card has ended since, and its renewal doesn't: secure type %i",
    async (secureType, alerts) => {
      const entry = await Entry.open({ secureType, card: cards.ald });
      const stored = await store(entry, { isAld: true });
      await readCard(entry, cardWithEndedAld());
      const fund = entry.patient.AmoSupport.AmoId;
      // The stored care is still paid in full, 2 times 20.10, while the renewal below gets 60 %: 2
      // times 12.06 is 24.12.
      expect(await claim(entry)).toEqual([40.2, fund, alerts]);
      await renew(entry, stored);
      expect(await claim(entry)).toEqual([24.12, fund, []]);
    },
  );

  test("asks before an ALD of the former fund is claimed from the new one", async () => {
    const entry = await Entry.open({ card: cards.ald });
    const stored = await store(entry, { isAld: true });
    await readCard(entry, { ...cardWith(), ...otherFund });
    const fund = entry.patient.AmoSupport.AmoId;
    // The question comes first, and then the full amount is claimed from the new fund.
    expect(await claim(entry)).toEqual([40.2, fund, ["Pas de prise en charge ALD"]]);

    entry.alerts.length = 0;
    const { AmoSupport, AldForcing } = await edit(entry, stored);
    expect(entry.alerts).toContain("Absence de prise en charge ALD");
    // The new fund's support shows no ALD, so the prescription has it by forcing.
    expect([AmoSupport, AldForcing]).toMatchObject([{ AmoId: fund, AldBeneficiary: false }, true]);
  });

  // A service or a birth entered for the prescription must not hold back the rest of its support
  // from following the file.
  test.each([service, birth])("has the ALD of the new fund beside its own %j", async (amo) => {
    const entry = await Entry.open({ card: cards.ald });
    const stored = await store(entry, { amo, isAld: true });
    await readCard(entry, { ...cardWith(cards.ald), ...otherFund });
    const ofFile = { AmoId: entry.patient.AmoSupport.AmoId, AldBeneficiary: true };
    expect((await edit(entry, stored)).AmoSupport).toMatchObject(ofFile);
  });
});

/**
 * Three secure types times two histories make six runs. The empty object stands for a reading of
 * the unchanged card, which brings the former fund back.
 */
const changes = types.flatMap((type) => [
  { type, name: "a change of fund", cards: [otherFund] },
  { type, name: "a return to the former fund", cards: [otherFund, {}] },
]);

describe.each(changes)("after $name, with the secure type $type,", ({ type: secureType, cards: readings }) => {
  const freeCare = { editingRiskType: EditingRiskType.FreeCare };

  // Each row gives the words for the title, the way the right is entered, and the fields expected
  // in the saved support.
  test.each<[string, (entry: Entry) => Promise<unknown>, object]>([
    ["an ALD", (entry) => entry.fill(views.amo, ald), { AldBeneficiary: true }],
    ["a service", (entry) => entry.fill(views.amo, service), { BeneficiaryAmoServiceCode: Service.AcsTpiA }],
    [
      "free care",
      async (entry) => [await entry.chooseRisk(freeCare), await entry.fill(views.freeCare, { smgAmount: 150 })],
      { SmgSupport: true, SmgAmount: 150 },
    ],
  ])("%s that is entered for one stored prescription leaves the other its support", async (_name, enter, expected) => {
    const entry = await Entry.open({ secureType });
    const [first, second] = [await store(entry), await store(entry)];
    // Both repeat the file and so share one support, which is why an entry for the first could
    // also change the second.
    expect(first.AmoSupport.Id).toBe(second.AmoSupport.Id);
    for (const fund of readings) await readCard(entry, { ...cardWith(), ...fund });
    await entry.edit(first.Id);
    await enter(entry);
    await entry.passSteps();
    const { AmoSupport: entered } = await entry.save();
    // The support is saved without an Id, so it gets a new record and doesn't replace the one that
    // the other prescription shares.
    expect([entered.Id, entered]).toMatchObject([undefined, expected]);
    // Its own record from now on, which an unchanged entry keeps.
    const { Id } = entry.host.server.getPrescription(first.Id).AmoSupport;
    expect((await edit(entry, first)).AmoSupport).toMatchObject({ Id, ...expected });
  });
});

describe("what was entered for the prescription itself", () => {
  test.each([
    [Paper, ald, { AldBeneficiary: true }],
    [SV_Degraded, ald, { AldBeneficiary: true }],
    [SV_Visite, ald, { AldBeneficiary: true }],
    [Paper, service, { BeneficiaryAmoServiceCode: Service.AcsTpiA }],
    [SV_Visite, service, { BeneficiaryAmoServiceCode: Service.AcsTpiA }],
  ])("stays, and never reaches the file: secure type %i, %j", async (secureType, amo, expected) => {
    const entry = await Entry.open({ secureType });
    // Compared as text at the end, so that a field added, removed or changed on the file would
    // show.
    const onFile = JSON.stringify(entry.patient.AmoSupport);
    const complementary = attestation({ AmcCode: insurerCode });
    const stored = await store(entry, { amo, amc: complementary });
    // Stored, edited and renewed in turn: the values must last through all three, each time under
    // an Id other than the file's.
    for (const saved of [stored, await edit(entry, stored), await renew(entry, stored)]) {
      expect(saved).toMatchObject({ AmoSupport: expected, AmcSupport: { AmcCode: insurerCode } });
      expect(saved.AmoSupport.Id).not.toBe(entry.patient.AmoSupport.Id);
    }
    expect(JSON.stringify(entry.patient.AmoSupport)).toBe(onFile);
  });

  test.each([birth.childRealBirthDate, null])(
    "a maternity exemption keeps the end that a web page has given it: birth %s",
    async (ChildBirthRealDate) => {
      const entry = await Entry.open();
      // The server's own record and not the answer to the save, so the assignment below changes
      // what the next edit loads.
      const stored = entry.host.server.prescriptions.get((await store(entry, { amo: birth })).Id);
      const exemption = { ChildBirthRealDate, MaternityRiskEndDate: "2021-03-20T00:00:00" };
      const { Id } = Object.assign(stored.AmoSupport, exemption);
      await entry.edit(stored.Id);
      // The AMO step is gone through with no field filled in, so the end date has to come out as
      // it was loaded, also where the birth is null.
      await entry.fill(views.amo);
      expect((await entry.save()).AmoSupport).toMatchObject({ Id, ChildBirthAtOtherDate: true, ...exemption });
    },
  );

  test("free care whose amount isn't known yet keeps its support", async () => {
    const entry = await Entry.open();
    await entry.create();
    await entry.chooseRisk({ editingRiskType: EditingRiskType.FreeCare });
    await entry.fill(views.freeCare, { smgAmount: null });
    await entry.addTreatment();
    const stored = await entry.save();
    const { Id } = entry.host.server.getPrescription(stored.Id).AmoSupport;
    // SmgSupport is false as long as the amount is missing. The Id must still be the same, so an
    // unchanged edit makes no further record.
    expect((await edit(entry, stored)).AmoSupport).toMatchObject({ Id, SmgSupport: false });
  });

  test("its amount is asked for at an alert before it is invoiced electronically", async () => {
    const entry = await Entry.open();
    const { host } = entry;
    entry.buttons = { "Problème de facturation": "Modifier la prescription" };
    await entry.create();
    await entry.fill(views.amc, without);
    await entry.chooseRisk({ editingRiskType: EditingRiskType.FreeCare });
    await entry.fill(views.freeCare, { smgAmount: null });
    await entry.addTreatment(false, "PLU");
    await entry.save();
    host.server.offersStoredPrescriptions = true;
    await entry.create("startInvoicing");
    await entry.fill(views.amc, without);
    await entry.chooseRisk(disease);
    await entry.fill(views.newTreatment, entry.user.treatment({ "08:00": ["IM"] }, 1, 20));
    await entry.save();
    // No invoice comes out yet; the alert has led her back to the summary of the prescription.
    expect([await entry.confirmInvoices(), entry.onShow]).toEqual([[], summary]);
    // Still without an amount, the save is turned down and gives null; the 100 entered below lets
    // it through.
    expect(await entry.save()).toBeNull();
    expect(entry.alerts.slice(-2)).toEqual(["Problème de facturation", "Montant SMG requis"]);
    await entry.fill(views.freeCare, { smgAmount: 100 });
    await entry.save();
    const invoices = await entry.confirmInvoices();
    expect(invoices.map(({ AmoSupport, TotalAmo }) => [AmoSupport.SmgAmount, TotalAmo])).toContainEqual([100, 40.2]);
  });

  test("a fund in the degraded mode stays, also in a renewal", async () => {
    const entry = await Entry.open({ secureType: SV_Degraded });
    // Without the card's data the fund comes from what she enters, both as the object and as its
    // Id.
    delete entry.patient.__vitale;
    const amo = await getOtherFund(entry);
    const stored = await store(entry, { amo: { amo, amoId: amo.Id } });
    const ofFund = { AmoSupport: { AmoId: amo.Id } };
    expect([stored, await edit(entry, stored), await renew(entry, stored)]).toMatchObject([ofFund, ofFund, ofFund]);
  });

  test.each([
    ["free care", { SmgSupport: true, SmgAmount: 150 }],
    ["free care beside a service", { SmgSupport: true, SmgAmount: 150, ...acsService }],
    ["an answer of the rights service", { AmoRightsDocumentType: AmoRightsDocumentType.VitaleADRi }],
  ])("%s outlives a change of fund", async (_name, own) => {
    const entry = await Entry.open();
    const stored = entry.host.server.prescriptions.get((await store(entry)).Id);
    const Id = randomUUID();
    // A copy under a new Id, which is set in both places, so that the prescription has its own
    // support and the one it shared with the file stays as it was.
    Object.assign(stored, { AmoSupportId: Id, AmoSupport: { ...stored.AmoSupport, ...own, Id } });
    await readCard(entry, { ...cardWith(), ...otherFund });
    for (const open of [edit, renew]) expect((await open(entry, stored)).AmoSupport).toMatchObject(own);
  });
});

test.each([
  [Paper, {}],
  [SV_Degraded, {}],
  [SV_Degraded, ald],
  [SV_Visite, service],
  [SV_Visite, birth],
])("the rights service that was ignored counts again: secure type %i, beside %j", async (secureType, amo) => {
  const entry = await Entry.open({ secureType });
  const stored = entry.host.server.prescriptions.get((await store(entry, { amo })).Id);
  stored.IgnoreADRiDatas = true;
  await entry.edit(stored.Id);
  // An edit that doesn't touch the setting keeps it. The prescription is then opened again, so
  // that the change starts from the stored state.
  expect((await entry.peekSave()).IgnoreADRiDatas).toBe(true);
  await entry.edit(stored.Id);
  await entry.fill(views.amo, { isADRiDatasIgnored: false });
  await entry.passSteps();
  expect(await entry.save()).toMatchObject({ IgnoreADRiDatas: false, AmoSupport: { AmoId: stored.AmoSupport.AmoId } });
});

// The sv locale writes local time in the form 2021-03-15 09:30:00, so replacing the blank with T
// gives the shape of the other dates, without a time zone.
test.each([
  ["in February", "2021-02-15T00:00:00"],
  // By the device's clock.
  ["just now", new Date().toLocaleString("sv").replace(" ", "T")],
])(
  "where the practice secures with both cards, a phone offers the mode that needs none at hand: card read %s",
  async (_when, VitaleReadDate) => {
    const entry = await Entry.open({ secureType: SecureType.SV_Vitale });
    Object.assign(entry.patient, { VitaleReadDate });
    entry.buttons = { Confirmation: "Basculer en SV Visite" };
    await entry.create("startInvoicing");
    await entry.fill(views.amc, without);
    await entry.chooseRisk(disease);
    await entry.addTreatment(false, "PLU");
    expect([await entry.save(), entry.alerts]).toMatchObject([{ SecureType: SV_Visite }, ["Confirmation"]]);
    // 60 % of 2 times 20.10 is 24.12.
    expect(await entry.confirmInvoices()).toMatchObject([{ SecureType: SV_Visite, TotalAmo: 24.12 }]);
  },
);

// Each row empties one field that third paying needs; a birth rank of 0 counts as missing.
test.each([
  ["SocialSecurityNumber", null, "N° de sécurité sociale requis"],
  ["Birthday", null, "Date de naissance requise"],
  ["BirthRank", 0, "Rang de naissance requis"],
])("without %s on file, a paper invoice can do without third paying", async (name, value, refusal) => {
  const entry = await Entry.open({ secureType: Paper });
  delete entry.patient.__vitale;
  entry.patient[name] = value;
  await entry.create("startInvoicing");
  await entry.fill(views.amc, without);
  await entry.chooseRisk(disease);
  await entry.addTreatment(false, "PLU");
  expect([await entry.save(), entry.alerts]).toEqual([null, [refusal]]);
  // The field is still missing; giving up third paying for the AMO part is all that changes before
  // the next save succeeds.
  await entry.fill(views.amo, { thirdPayingMode: false });
  expect(await entry.save()).toMatchObject({ AmoPayingThird: false });
  expect(await entry.confirmInvoices()).toMatchObject([{ AmoPayingThird: false, TotalAmo: 24.12 }]);
});
