/*
 * Checks when InvoiceVitaleRequiredReadChecker reads a Vitale card again before securing, what it
 * then copies to the invoices, and which eSuccess it ends with. The open helper simulates the card
 * reader, the patient update and the prescription editor, and its check function starts a pass
 * over some invoices. Where the user must answer, a test keeps the pending outcome, replies to the
 * request for prescriptions, presses a button and only then awaits the result.
 */
import { describe, expect, it, vi } from "vitest";
import { settled } from "../../../../test/settled.fixture.js";
import { stubEngine } from "../../../../test/stubEngine.fixture.js";
import { RiskType } from "../../../codes/amo/RiskType.js";
import { eSuccess } from "../../../codes/runtime/eSuccess.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { toObservable } from "../../../foundation/model/Observable.js";
import { AmoCodificationManager } from "../../../invoicing/referenceData/AmoCodificationManager.js";
import { isObservableObject } from "../../../platform/isObservableObject.js";
import { cardSupport, rightsOfYear } from "../../../records/amc/amcSupports.fixture.js";
import { Amo } from "../../../records/amo/Amo.js";
import { AmoSupport } from "../../../records/amo/support/AmoSupport.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { aLine, anAmoSupport } from "../../../records/invoices/invoices.fixture.js";
import type { Patient } from "../../../records/people/patients/Patient.js";
import { aPatient } from "../../../records/people/people.fixture.js";
import type { VitaleCard } from "../../../records/vitale/insured/VitaleCard.js";
import { chosenCard } from "../../../records/vitale/vitale.fixture.js";
import { engine } from "../../../shared.js";
import { aCardHolder, invoiceOf, securingPractice } from "../securing.fixture.js";
import { InvoiceVitaleRequiredReadChecker } from "./InvoiceVitaleRequiredReadChecker.js";

const { SV_Vitale, SV_Desynchro, SV_Degraded } = SecureType;
const { Success, Canceled, Stopped, Retry } = eSuccess;

/** The reader gives this card, and its update this patient. */
function open(card: VitaleCard | null, updated: Patient | null = aCardHolder()) {
  // The practice comes first, because the stubs below replace parts of the engine on top of it.
  const practice = securingPractice();
  const read = vi.fn().mockResolvedValue(card);
  const update = vi.fn().mockResolvedValue(updated);
  const verify = vi.fn();
  // The other prescription helpers stay real, as the spread keeps them.
  stubEngine({
    PatientManager: { readVitaleAndSelectBeneficiary: read, updatePatientsForVitale: update },
    KelmToolsPrescriptionHelper: {
      ...engine.KelmToolsPrescriptionHelper,
      editToVerifyForInvoicingPrescriptions: verify,
    },
  });
  // A new checker for each pass, so nothing is carried over from one pass to another.
  const check = (...invoices: Invoice[]) =>
    new InvoiceVitaleRequiredReadChecker(undefined, new AmoCodificationManager()).checkVitaleRequiredRead(invoices);
  return { ...practice, read, update, verify, check };
}

it("reads no card that doesn't sign, or that was read during the run", async () => {
  // With no card to give, a read would end the pass as Canceled, so Success also speaks against
  // one.
  const { check, read } = open(null);
  // It signs with the card and has no mark of an earlier read, so what keeps it from being read is
  // that it is already stored.
  const stored = invoiceOf(3, SV_Vitale, { Id: "i", TimeStampDatas: "1" });
  const outcome = check(
    invoiceOf(1, SV_Degraded),
    invoiceOf(2, SV_Vitale, { vitaleReadDuringInvoicing: true }),
    stored,
  );
  expect([await outcome, read.mock.calls]).toEqual([Success, []]);
});

it("reads an unchanged card once, and gives all the patient's invoices one updated patient", async () => {
  const { check, read } = open(chosenCard(), aCardHolder("patient-1", { TimeStampDatas: "2" }));
  // Each invoice starts with its own patient object of the same Id. The list is observable, so the
  // patient put in must become observable too.
  const invoices = toObservable([SV_Vitale, SV_Desynchro, SV_Degraded].map((type) => invoiceOf(1, type)));
  expect(await check(...invoices)).toBe(Success);
  expect(read.mock.calls).toMatchObject([[expect.anything(), { Birthday: "05/05/1955", BirthRank: 1 }]]);
  // The set compares by identity, so an empty rest proves that the three invoices share one
  // object.
  const [patient, ...others] = new Set(invoices.map(({ Patient }) => Patient));
  expect([patient?.TimeStampDatas, isObservableObject(patient), others]).toEqual(["2", true, []]);
  // The degraded invoice receives the patient but is not marked as read, since its type doesn't
  // call for the card.
  expect(Array.from(invoices, (invoice) => invoice.vitaleReadDuringInvoicing)).toEqual([true, true, undefined]);
});

it("takes over the supports that the read has saved in the file, but none of the prescription's own", async () => {
  // The Ids stay the same while the timestamp tells the versions apart: "2" is on file after the
  // read, "1" is what the invoices still hold.
  const supports = (TimeStampDatas: string, AmoCoverageText: string) => ({
    AmoSupport: anAmoSupport({ Id: "amo", TimeStampDatas, AmoCoverageText }),
    VitaleAmcSupport: cardSupport({ Id: "amc", TimeStampDatas, ...rightsOfYear(2024) }),
  });
  const { check } = open(chosenCard(), aCardHolder("patient-1", supports("2", "ALD")));
  const { AmoSupport, VitaleAmcSupport } = supports("1", "");
  const ownSupport = cardSupport({ Id: "own", TimeStampDatas: "1" });
  // The file knows the first complementary by its Id "amc". It has no record "own", so the second
  // must keep its timestamp "1".
  const invoices = [VitaleAmcSupport, ownSupport].map((AmcSupport) =>
    invoiceOf(1, SV_Vitale, { AmoSupport, AmcSupport }),
  );
  await check(...invoices);
  expect(invoices.map(({ AmcSupport }) => AmcSupport?.TimeStampDatas)).toEqual(["2", "1"]);
  for (const invoice of invoices) {
    expect(invoice.AmoSupport).toMatchObject({ TimeStampDatas: "2", AmoCoverageText: "ALD" });
    // The complementary must point to the replaced main support, or it would go on working with
    // the old one.
    expect(invoice.AmcSupport?.getAmoSupport()).toBe(invoice.AmoSupport);
  }
});

it("gives the patient's fund its recipient, which an accident that goes as a disease needs", async () => {
  const onFile = Object.assign(new AmoSupport(), { Amo: new Amo("017510001") });
  const { check } = open(chosenCard(), aCardHolder("patient-1", { AmoSupport: onFile }));
  // The invoice's own fund starts with 02 and the one on file with 01. Once the risk is a disease,
  // the regime expected is the 01 of the file.
  const invoice = invoiceOf(1, SV_Vitale, {
    RiskType: RiskType.WorkAccident,
    AmoSupport: anAmoSupport({}, "027510001"),
  });
  await check(invoice);
  invoice.setRiskType(RiskType.Disease);
  expect(invoice.AmoSupport?.Amo).toMatchObject({ RegimeCode: "01", svRecipientCode: "751" });
});

const onCard = (Id: string, mutnum: string) => cardSupport({ Id, mutnum, ...rightsOfYear(2024) });

// With undefined the card is read during the pass. With true that read is skipped, and the
// complementary must still be compared with the file.
it.each([
  ["none, and the card is read again", undefined, {}],
  ["none, and the card was read at an entry", true, {}],
  ["another one, read at an entry", true, { VitaleAmcSupport: onCard("new", "22222222") }],
])(
  "asks about a complementary that the card has lost, also when it was put off: the file shows %s",
  async (_, wasRead, onFile) => {
    const { check, request, alert, host, verify } = open(chosenCard());
    verify.mockResolvedValue(true);
    const values = { Patient: aCardHolder("patient-1", onFile), vitaleReadDuringInvoicing: wasRead };
    // The lost complementary is on the second invoice, so the request must name the treatment of
    // that invoice alone.
    const InvoiceItems = [aLine({ RdvTreatmentCareId: "old" })];
    // Not awaited yet, because the pass stays pending until the request has its reply and the user
    // has pressed a button.
    const outcome = check(
      invoiceOf(1, SV_Vitale, values),
      invoiceOf(2, SV_Vitale, { ...values, AmcSupport: onCard("amc", "11111111"), InvoiceItems }),
    );
    await settled();
    expect(request().params).toEqual({ _rdvTreatmentCareIds: ["old"] });
    request().reply({ Data: { old: "P1" } });
    await settled();
    expect(alert().title).toBe("Données Vitale incohérentes");
    host.press("Vérifier la prescription");
    expect(await outcome).toBe(Retry);
  },
);

// Either match is enough: the same Id "amc" with another mutnum, or another Id with the same
// mutnum 11111111.
it.each([
  ["a later version of its record", onCard("amc", "22222222")],
  ["it again, in another record", onCard("new", "11111111")],
])("asks nothing about a complementary where the file shows %s", async (_, VitaleAmcSupport) => {
  const { check } = open(null);
  const values = { Patient: aCardHolder("patient-1", { VitaleAmcSupport }), vitaleReadDuringInvoicing: true };
  expect(await check(invoiceOf(1, SV_Vitale, { ...values, AmcSupport: onCard("amc", "11111111") }))).toBe(Success);
});

// The update gives null in both rows. The first never gets that far, as it has no card, and the
// second stops there.
it.each([
  ["an abandoned read", null, Canceled],
  ["a failed update", chosenCard(), Stopped],
])("%s ends the pass", async (_name, card, outcome) => {
  const { check, read } = open(card, null);
  expect(await check(invoiceOf(1, SV_Vitale), invoiceOf(2, SV_Vitale, { Patient: aCardHolder("b") }))).toBe(outcome);
  // The second invoice belongs to another patient and would need its own read, so a single call
  // shows that the pass ended at the first.
  expect(read).toHaveBeenCalledOnce();
});

describe("a card whose data have changed", () => {
  // The outcome is returned inside an object, since an async function that returned the bare
  // promise would wait for it, and the test could never press a button.
  async function start(Patient = aCardHolder()) {
    // The card read differs from the one on file by its P03.
    const practice = open(chosenCard({ P03: "JEANNE" }));
    // Repeated and null treatments are there on purpose: a, b, a, null, c must be requested as a,
    // b, c.
    const InvoiceItems = ["a", "b", "a", null, "c"].map((RdvTreatmentCareId) => aLine({ RdvTreatmentCareId }));
    const outcome = practice.check(invoiceOf(1, SV_Vitale, { Patient, InvoiceItems }));
    await settled();
    expect(practice.request().params).toEqual({ _rdvTreatmentCareIds: ["a", "b", "c"] });
    return { ...practice, outcome };
  }

  it.each([
    ["Vérifier la première prescription", true, Retry],
    ["Vérifier la première prescription", false, Canceled],
    ["Facturer ce patient plus tard", null, Stopped],
  ])("'%s', verified: %s, gives %i, and the patient is updated", async (button, isVerified, expected) => {
    const { request, alert, host, verify, update, outcome } = await start();
    verify.mockResolvedValue(isVerified);
    // Treatments a and c lead to P1 and b to P2, so three treatments make the two prescriptions
    // that the message counts.
    request().reply({ Data: { a: "P1", b: "P2", c: "P1" } });
    await settled();
    expect(alert().message).toContain("des <strong>2 prescriptions</strong>");
    host.press(button);
    // The single update shows that the new card data are saved even when the user puts the patient
    // off.
    expect([await outcome, update.mock.calls.length]).toEqual([expected, 1]);
    // Putting the patient off opens no editor. Otherwise it opens once, with each prescription
    // listed a single time.
    expect(verify.mock.calls).toEqual(isVerified === null ? [] : [[["P1", "P2"], expect.any(Function)]]);
  });

  it("is what a patient without stored data has", async () => {
    // This patient never had a card set, which must count as changed data.
    const { request, alert } = await start(aPatient({ Id: "patient-1" }));
    // All treatments share P1, so the button names a single prescription instead of the first of
    // several.
    request().reply({ Data: { a: "P1", b: "P1", c: "P1" } });
    await settled();
    expect(alert()).toMatchObject({
      title: "Données Vitale incohérentes",
      buttonsText: ["Vérifier la prescription", "Facturer ce patient plus tard"],
    });
  });

  // A failed request and an empty reply must end alike: one box to acknowledge, then Stopped, with
  // no second message about the card.
  it.each(["fails", "finds nothing"])("stops after one box when the request for the prescriptions %s", async (how) => {
    const { request, alerts, host, outcome } = await start();
    if (how === "fails") request().fail(500);
    else request().reply({ Data: {} });
    await settled();
    host.press("Ok");
    expect([await outcome, alerts().length]).toEqual([Stopped, 1]);
  });
});
