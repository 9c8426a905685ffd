/*
 * Plays invoicing from sign-in to the confirmed claim and checks which insurer each claim names
 * and how the amounts are split. A test opens its own host, user and server with openPhone, or an
 * Entry, so nothing carries over between tests. The usual path is to admit a patient, start the
 * invoicing, enter a prescription, reach the invoices and confirm them, in that order. Results are
 * read in two places: the groups sent to be formatted, and the invoices that the server received.
 */
import { randomUUID } from "node:crypto";
import { describe, expect, test } from "vitest";
import { AmcManagementType } from "../../src/codes/amc/AmcManagementType.js";
import { AmcSupportAction } from "../../src/codes/amc/AmcSupportAction.js";
import { BeneficiaryAmoServiceCode } from "../../src/codes/amc/BeneficiaryAmoServiceCode.js";
import { RightsSupportType } from "../../src/codes/amc/RightsSupportType.js";
import { PhaseAmcAction } from "../../src/codes/amcPhase/PhaseAmcAction.js";
import { EditingDiseaseSpecificity } from "../../src/codes/amo/EditingDiseaseSpecificity.js";
import { EditingRiskType } from "../../src/codes/amo/EditingRiskType.js";
import { RiskType } from "../../src/codes/amo/RiskType.js";
import { SecureType } from "../../src/codes/secureTypes/SecureType.js";
import { groupsOf } from "./cardServices.js";
import { accident, cards, Entry, type Situation, views } from "./Entry.js";
import { Host } from "./Host.js";
import { InvoicingRoad } from "./InvoicingRoad.js";
import type { Json } from "./json.js";
import { NodePage } from "./NodePage.js";
import { mutualNumber } from "./PracticeServer.js";
import { today } from "./simulation.js";
import { attestation, cardWith, disease, header, invoicesScreen, User } from "./User.js";

const { SV_Visite, Paper } = SecureType;
const saved = "PW_PrescriptionSaved";
const amcView = "PW_SelectAmcSupportAction";
const fromCard = { amc: AmcSupportAction.SelectVitaleCardAmc, thirdPayingMode: true };
const fromFile = { amc: AmcSupportAction.SelectPatientFileAmc, thirdPayingMode: true };
/**
 * Third paying is off here because there is no complementary to pay, unlike in the two answers
 * above.
 */
const without = { amc: AmcSupportAction.IgnoreAmcSupport, thirdPayingMode: false };
/** Field 1321-2 where the mandatory insurer pays the complementary part. */
const paidByAmo = "M".padStart(10);

/**
 * Signs the user in on the given day. An earlier day lets a test read a card at that time and sign
 * in again afterwards for the invoice.
 */
async function openPhone(type = SV_Visite, day = today) {
  const host = await Host.open(new NodePage());
  const user = new User(host);
  await user.signIn(type, day);
  return { host, user, server: host.server };
}

/** The usual card, with changes to its insured's group 104. */
function cardOf(changes: object): object {
  // Only the first entry of G104 is changed and the second is kept as it is. Changes replace whole
  // fields: a new G107 drops the former one with all its periods.
  const { G104, ...card }: Json = cardWith();
  return { ...card, G104: [{ ...G104[0], ...changes }, G104[1]] };
}

/**
 * Gives the first and last day of a year, each followed by four zeros: year(2021) runs from
 * 202101010000 to 202112310000.
 */
const year = (number: number) => ({ P01: `${number}01010000`, P02: `${number}12310000` });
/**
 * Several years give several periods under the same mutual, so mutualFor(2020, 2021) is one mutual
 * with two entries in G108.
 */
const mutualFor = (...years: number[]) => ({ G107: { P01: mutualNumber, P02: "OOOOOOOO", G108: years.map(year) } });
/**
 * Takes the days without a time and adds the four zeros itself: 20190101 becomes 201901010000.
 */
const service = (P15: string, P16: string, P17: string) => ({ P15, P16: `${P16}0000`, P17: `${P17}0000` });

interface Entries {
  amo?: object;
  amc: object;
  isCmuC?: boolean;
  /** In March 2021. */
  day?: number;
}

/** A dressing at home: 12.60, its IFA (2.50) and its MCI (5.00). Gives the summary's name of the complementary. */
async function enter(user: User, { amo, amc, isCmuC, day = 1 }: Entries): Promise<string> {
  await user.fill("PW_EditPrescriptionHeader", header);
  // The AMO view is answered just when there is something to change in it.
  if (amo) await user.fill("PW_SelectAmoDataToEdit", amo);
  await user.fill(amcView, amc);
  // Where isCmuC isn't set this is false or undefined, and spreading that below adds nothing to
  // the disease.
  const specificity = isCmuC && { editingDiseaseSpecificity: EditingDiseaseSpecificity.CmuC };
  await user.fill("PW_EditAmoSupportedCareType", { ...disease, ...specificity });
  await user.fill("PW_CreateTreatment", user.treatment({ "08:00": ["PLU"] }, 1, day));
  // Read before saving, so that the name is the one shown for this prescription.
  const { amcCoverage } = user.view;
  await user.save();
  return amcCoverage;
}

/** Takes the first convention and the first formula, which pays all that the AMO leaves. */
async function reachInvoices({ host }: User): Promise<void> {
  // The same reply is sent each time the step is shown, since it holds both indexes and so fits
  // the choice of a convention as well as that of a formula.
  while (host.screen?.name === "JumpToUiStep") {
    await host.answer(host.screen.subject, { success: true, amcConventionIndex: 0, formulaIndex: 0 });
  }
  // Any other step that still waits for an answer has json and fails here, rather than later as a
  // puzzling amount.
  expect(host.screen?.json).toBeUndefined();
}

/** Gives the groups that were formatted, by the day of the care. */
async function confirm({ host }: User): Promise<Json[]> {
  await host.run(invoicesScreen.confirm);
  expect([host.subjects().at(-1), host.page.errors]).toEqual([saved, []]);
  const formatted = host.requestsOf("SSV_FormaterFactures").map(groupsOf);
  // Claims may be formatted in another order than expected, so they are sorted by the P02 of their
  // first line. Expected lists can then be written by day of care.
  return formatted.sort((one, other) => one.G16X0[0].P02.localeCompare(other.G16X0[0].P02));
}

describe("two prescriptions with the file's mutual are invoiced together, and one has a CMU-C service", () => {
  const withService = {
    amo: {
      amoServiceCode: BeneficiaryAmoServiceCode.CmuOperatedByAmo,
      amoServiceBegin: "2021-01-01T00:00:00",
      amoServiceEnd: "2021-12-31T00:00:00",
    },
    amc: fromFile,
    isCmuC: true,
    day: 2,
  };
  // Its care is on 1 March and that of the other on 2 March, which puts this claim first in the
  // sorted result whichever was entered first.
  const ordinary = { amc: fromFile, day: 1 };

  async function invoiceTogether(stored: Entries, entered: Entries) {
    const phone = await openPhone();
    const { host, user, server } = phone;
    // Has to be set before the invoicing starts, so that the stored prescription can join the new
    // one.
    server.offersStoredPrescriptions = true;
    const { amcSupport } = attestation({ Mutnum: mutualNumber, ManagementType: AmcManagementType.Single });
    const onFile = { ...amcSupport, Id: randomUUID(), RightsSupportType: RightsSupportType.PatientFile };
    // The mutual goes on the file before either prescription is entered, because both take it from
    // there.
    const patient = server.savePatient({ ...(await user.admit()), AttestationAmcSupport: onFile });
    await host.call("createPrescription", patient, null);
    await enter(user, stored);
    await host.call("startInvoicing", patient);
    await enter(user, entered);
    // The stored prescription brings up the invoicing entry once the new one is saved, and
    // confirming it leads on to the invoices of both.
    expect(await user.isAtInvoicingEntry()).toBe(true);
    await host.run(invoicesScreen.confirm);
    await reachInvoices(user);
    return { ...phone, onFile: patient.AttestationAmcSupport };
  }

  // In order of care: the ordinary prescription goes to the mutual, the one with the service to
  // the AMO. An empty G1330 here asks just that the group be present.
  const payers = [{ G1321: { P02: mutualNumber }, G1330: {} }, { G1321: { P01: "89", P02: paidByAmo } }];

  test.each([
    ["stored", withService, ordinary],
    ["new", ordinary, withService],
  ])("the %s one: each claim goes to its own payer", async (_name, stored, entered) => {
    const { user, server, onFile } = await invoiceTogether(stored, entered);
    expect(await confirm(user)).toMatchObject(payers);
    const [{ Id }, { TimeStampDatas }] = [onFile, server.invoices[0].AmcSupport];
    // Checked by itself, as the expected invoice below takes its stamp from the first invoice and
    // would otherwise match even without one.
    expect(TimeStampDatas).toBeTruthy();
    // The fees are 12.60 + 2.50 + 5.00 = 20.10, of which the AMO pays 60 %, 12.06, and the
    // complementary 8.04. Both invoices keep the file's mutual as their record, although just one
    // claim is addressed to it.
    const invoice = { TotalAmo: 12.06, TotalAmc: 8.04, AmcSupportId: Id, AmcSupport: { Id, TimeStampDatas } };
    expect(server.invoices).toMatchObject([invoice, invoice]);
    // Two, not three: the stored prescription wasn't saved a second time as a new one.
    expect(server.prescriptions.size).toBe(2);
  });

  test.each([0, 1])("choosing that mutual again for invoice %i leaves the other's payer", async (index) => {
    const { host, user } = await invoiceTogether(ordinary, withService);
    await host.run(`MobileUiProvider.singleton.ui2engine.openSelectEditStsActionOnInvoice(${index}, () => {})`);
    await host.answer("SelectEditStsAction", { success: true, action: PhaseAmcAction.CorrectAmcInfos });
    // The answer is the mutual that both prescriptions already have. For the one with a CMU-C
    // service it must not replace the AMO as payer, whichever invoice is opened.
    await user.validate(amcView, fromFile);
    await reachInvoices(user);
    expect(await confirm(user)).toMatchObject(payers);
  });
});

const toMutual = { G1321: { P02: mutualNumber }, G1330: {} };

// The card is read on readOn but the care is on 1 March 2021, so a period or service has to be
// chosen by the day of care. A CMU-C that ended on 31 March 2021 still pays, while one that ended
// in 2019 doesn't.
test.each<[string, readOn: string, card: object, Partial<Entries>, groups: object]>([
  ["a mutual that was read in the first of its two periods", "2020-12-15", mutualFor(2020, 2021), {}, toMutual],
  [
    "a mutual beside a CMU-C that has ended",
    today,
    { ...service("01", "20190101", "20191231"), ...mutualFor(2021) },
    {},
    toMutual,
  ],
  [
    "a mutual with two periods beside an ACS that has ended",
    "2020-12-15",
    { ...service("12", "20190101", "20191231"), ...mutualFor(2020, 2021) },
    {},
    toMutual,
  ],
  [
    "a CMU-C that has ended since the care, beside a mutual",
    today,
    { ...service("01", "20200401", "20210331"), ...mutualFor(2021) },
    { isCmuC: true },
    { G1321: { P01: "89", P02: paidByAmo } },
  ],
])("from the card, %s pays", async (_name, readOn, card, entries, groups) => {
  const { host, user, server } = await openPhone(SV_Visite, readOn);
  const patient = await user.admit(cardOf(card));
  // The patient keeps the data that were read on the earlier day; signing in again changes just
  // the session in which the care is invoiced.
  await user.signIn();
  await host.call("startInvoicing", patient);
  const name = await enter(user, { amc: fromCard, ...entries });
  // A service that has ended must not appear in the summary either, even where the claim itself is
  // right.
  if (!entries.isCmuC) expect(name).not.toMatch(/CMU|ACS/);
  await reachInvoices(user);
  expect(await confirm(user)).toMatchObject([groups]);
  expect(server.invoices).toMatchObject([{ TotalAmc: 8.04, TotalPatientToPay: 0 }]);
});

test("after the card has ended an ALD, a paper prescription is invoiced at the usual rate", async () => {
  const { host, user, server } = await openPhone(Paper, "2020-12-15");
  const ald = { ...year(2020), P03: "1", P04: "0100" };
  // One card holds both years, and P03 changes from 1 in 2020 to 0 in 2021. The same card
  // therefore gives an ALD when read in December and none when read again later.
  const card = cardOf({ G106: [ald, { ...year(2021), P03: "0", P04: "0100" }] });
  const before = await user.admit(card);
  expect(before.AmoSupport.AldBeneficiary).toBe(true);
  await user.signIn(Paper);
  const patient = server.savePatient(await user.readCard(before, card));
  expect(patient.AmoSupport).toMatchObject({ AldBeneficiary: false, AmoCoverageText: "Non exonéré" });
  await host.call("startInvoicing", patient);
  await enter(user, { amc: without });
  await confirm(user);
  // 12.06 is 60 % of 20.10; with the ALD still in force the AMO's part would be higher.
  expect(server.invoices).toMatchObject([{ TotalAmo: 12.06 }]);
});

test("a long work-accident series that is invoiced as a disease is saved in parts that each stand alone", async () => {
  const { host, user, server } = await openPhone();
  await host.call("startInvoicing", await user.admit());
  await user.fill("PW_EditPrescriptionHeader", header);
  await user.fill(amcView, without);
  await user.fill("PW_EditAmoSupportedCareType", { editingRiskType: EditingRiskType.WorkAccident });
  await user.press("Oui");
  // Deliberately another fund than the patient's own, so that the claims below show which of the
  // two was used.
  const fund = { amoCodeExists: true, regimeCode: "02", caisseCode: "341", centreCode: "0000" };
  await user.fill("PW_EditWorkAccidentInfos", { atDate: "2021-02-26T00:00:00", atNumberExists: false, ...fund });
  await user.fill("PW_CreateTreatment", user.treatment({ "08:00": ["PLU"], "12:00": ["PLU"], "18:00": ["PLU"] }, 25));
  await user.save();
  // The series was entered as an accident, and this reply turns its invoices into ones for a
  // disease, paid by the patient's own fund.
  await user.press("Etablir la facture pour le risque Maladie");
  const toOwnFund = { G1310: { P01: "01", P02: "751", P03: "0001", P04: "751" } };
  expect(await confirm(user)).toMatchObject([toOwnFund, toOwnFund]);
  const { AmoSupport } = server.invoices[0];
  // The rights were made for these invoices: they have an Id but no stamp yet, and the patient's
  // regime 01 instead of the accident's 02.
  expect(AmoSupport).toMatchObject({ Id: expect.any(String), TimeStampDatas: null, RegimeCode: "01" });
  expect(server.invoices).toHaveLength(2);
  for (const { Id, AmoSupportId, InvoiceItems } of server.invoices) {
    // The set shrinks to one value if all items name the same invoice. Each part must own its
    // items, while both parts share one record of rights.
    expect([AmoSupportId, ...new Set(InvoiceItems.map(({ InvoiceId }: Json) => InvoiceId))]).toEqual([
      AmoSupport.Id,
      Id,
    ]);
  }
});

async function enterAccident(entry: Entry): Promise<void> {
  await entry.chooseRisk({ editingRiskType: EditingRiskType.WorkAccident });
  await entry.fill(views.accident, accident);
}

const enterDisease = (entry: Entry) => entry.chooseRisk(disease);

// The AMO's part tells whether the situation reached the invoice: 14 for the accident and the
// maternity, 12.62 under the local plan.
test.each<[string, Situation, (entry: Entry) => Promise<unknown>, invoice: object]>([
  ["an accident", {}, enterAccident, { RiskType: RiskType.WorkAccident, TotalAmo: 14 }],
  ["a disease in a maternity", { card: { coverage: "0103" } }, enterDisease, { ExemptionCode: "5", TotalAmo: 14 }],
  ["a disease under the local plan", { card: cards.localPlan }, enterDisease, { LocalPlan: true, TotalAmo: 12.62 }],
])("two injections for %s are invoiced as such", async (_name, situation, enter, invoice) => {
  const entry = await Entry.open(situation);
  await entry.create("startInvoicing");
  await entry.fill(amcView, without);
  await enter(entry);
  await entry.addTreatment();
  await entry.save();
  expect(await entry.confirmInvoices()).toMatchObject([invoice]);
});

describe("kilometres", () => {
  /** The first four kilometres aren't paid. */
  async function openPhoneFarAway(KilometersNumberPlain: number, type?: SecureType) {
    // The distance lies in the patient's locality, so it is saved with her before any care is
    // entered. From 9.5 kilometres 5.5 are left to invoice, from 10 there are 6.
    const phone = await openPhone(type);
    const Locality = { Id: randomUUID(), Name: "LES HAUTS", KilometersNumberPlain };
    return { ...phone, patient: phone.server.savePatient({ ...(await phone.user.admit()), Locality }) };
  }

  async function invoiceHalfKilometers(type: SecureType) {
    const phone = await openPhoneFarAway(9.5, type);
    await phone.host.call("startInvoicing", phone.patient);
    await enter(phone.user, { amc: without });
    // Stops right after confirming, without a check, because one caller expects a refusal on the
    // screen and the other an invoice.
    await phone.host.run(invoicesScreen.confirm);
    return phone;
  }

  test("with a half are refused in an FSE, and the user is told why", async () => {
    const { host, server } = await invoiceHalfKilometers(SV_Visite);
    expect(host.screen?.request.message).toContain("Le nombre de kilomètres (5,5)");
    await host.answer(`${host.screen?.subject}`, { selectedIndex: 0 });
    await host.run(invoicesScreen.cancel);
    expect(host.subjects().at(-1)).toBe("PW_PrescriptionCanceled");
    // After cancelling, nothing may have been formatted or saved, not even the lines without
    // kilometres.
    expect([host.requestsOf("SSV_FormaterFactures"), server.invoices]).toEqual([[], []]);
  });

  test("with a half are invoiced on paper", async () => {
    const { server } = await invoiceHalfKilometers(Paper);
    expect(server.invoices[0].InvoiceItems).toContainEqual(expect.objectContaining({ InvoiceQuantity: 5.5 }));
  });

  test("cost the patient nothing where her mutual pays what the AMO leaves", async () => {
    const { user, patient, server } = await openPhoneFarAway(10);
    await new InvoicingRoad(user, patient, { days: 1 }).play();
    // The six kilometres cost 1.26 + 0.84 = 2.10, split 60 to 40 like the care, so nothing is left
    // for the patient.
    const line = { AllowanceCode: "IK", InvoiceQuantity: 6, TotalAmo: 1.26, TotalAmc: 0.84, TotalPatientToPay: 0 };
    expect(server.invoices[0].InvoiceItems).toContainEqual(expect.objectContaining(line));
  });
});
