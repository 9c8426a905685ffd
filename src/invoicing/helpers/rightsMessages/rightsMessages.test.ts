/*
 * Checks the three rights boxes through their titles, texts and buttons, with today fixed at 15
 * March 2024 and acts prescribed on 1 March. Helpers build records that would raise a box, and the
 * cases then vary the period, the secure type or the current day. The texts are compared after
 * buttonsOf and textOf have reduced a box to what the user reads.
 */
import { beforeEach, describe, expect, test, vi } from "vitest";
import { configure } from "../../../../test/configure.fixture.js";
import { AmoRightsDocumentType } from "../../../codes/amo/AmoRightsDocumentType.js";
import { eCndaMode } from "../../../codes/runtime/eCndaMode.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { TsRuntimeMode } from "../../../foundation/environment/TsRuntimeMode.js";
import type { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import { adriSupport, rightsOfYear } from "../../../records/amc/amcSupports.fixture.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { anAmoSupport, anInvoice } from "../../../records/invoices/invoices.fixture.js";
import { TreatmentWorkAccident } from "../../../records/prescriptions/prescription/TreatmentWorkAccident.js";
import { aPatientWithCard, aPrescription, march } from "../../../records/prescriptions/prescriptions.fixture.js";
import type { ADRiQueryResult } from "../../../records/vitale/frame/ADRiQueryResult.js";
import type { VitaleCardAndADRi } from "../../../records/vitale/insured/VitaleCardAndADRi.js";
import { adriAnswer } from "../../../records/vitale/vitale.fixture.js";
import {
  getIncompatibleADRiAtDatasMessageBoxInfo as accidentBox,
  getNoVitaleADRiAmoRightsMessageBoxInfo as adriBox,
} from "./adriRights.js";
import { getObsoleteVitaleCardAmoRightsMessageBoxInfo as cardBox } from "./cardRights.js";

const { SV_Vitale, SV_Visite, SV_Degraded, Paper } = SecureType;
/**
 * The labels are written out rather than read from the buttons, so a changed label makes a test
 * fail.
 */
const [force, verify, htp] = [
  "Forcer le tiers-payant AMO",
  "Poursuivre, je vérifierai avant de facturer",
  "Basculer la facture en Hors TP AMO",
];
const [ignore, notNow, cancel] = [
  "Ignorer les droits du service ADR",
  "Ne pas facturer ces actes maintenant",
  "Annuler",
];

// The configuration is set again before each test, so a test that moves today or changes the mode
// doesn't affect the next one.
beforeEach(() => {
  configure({ dateNow: march(15) });
});

const buttonsOf = (box: MessageBoxInfo | null) => box?.dialogResultTextButtons?.map(({ buttonText }) => buttonText);
/**
 * The tooltip's markup becomes "(i)" and the bold tags go, which lets the tests compare plain
 * sentences. Only the first tooltip is replaced, and other tags stay in the text.
 */
const textOf = (box: MessageBoxInfo | null) =>
  box?.message.replace(/<i .*?<\/span>/, "(i)").replace(/<\/?strong>/g, "");

describe("a card without rights on the day of the prescription, 1 March", () => {
  const holder = (P01: string, P02: string) => aPatientWithCard({ G105: [{ P01: `${P01}0000`, P02: `${P02}0000` }] });
  // Rights for 2023 alone miss the prescription day and are over today as well, which makes the
  // card obsolete.
  const ended = () => ({ Patient: holder("20230101", "20231231"), SecureType: SV_Vitale, AmoPayingThird: true });

  test("rights that have ended ask for an update of the card", () => {
    const box = cardBox(aPrescription(ended()));
    expect([box?.title, buttonsOf(box)]).toEqual(["Données de la carte Vitale périmées", [force, verify, cancel]]);
    expect(textOf(box)).toMatch(
      /puis relisez-la\.\n\nLa facture {2}ne peut pas être établie en tiers-payant AMO sans forçage\.$/,
    );

    // One change of configuration checks two effects: the Cnda mode removes the "verify" answer,
    // and the page runtime puts the tooltip back into the sentence.
    configure({ cndaMode: eCndaMode.Enabled, tsRuntimeMode: TsRuntimeMode.FullHtml });
    const onPage = cardBox(aPrescription(ended()));
    expect([buttonsOf(onPage), textOf(onPage)]).toEqual([
      [force, cancel],
      expect.stringContaining("La facture  (i)  ne"),
    ]);
  });

  test("rights that began since don't, and an invoice may leave third paying", () => {
    // Rights from 10 March miss the acts of 1 March but hold today, 15 March. The title therefore
    // changes and the advice to update the card disappears.
    const box = cardBox(anInvoice(undefined, { Patient: holder("20240310", "20241231") }));
    expect([box?.title, buttonsOf(box)]).toEqual(["Pas de Droits AMO ouverts", [force, htp, cancel]]);
    expect(textOf(box)).toContain("le patient doit vous régler");
    expect(textOf(box)).not.toContain("Invitez");
  });

  test.each<[string, Partial<Invoice>]>([
    ["open rights", { Patient: holder("20240301", "20240301") }],
    ["forced rights", { amoRightsForcing: true }],
    ["no third paying", { AmoPayingThird: false }],
    ["the degraded mode", { SecureType: SV_Degraded }],
    ["the service's rights", { AmoSupport: anAmoSupport({ AmoRightsDocumentType: AmoRightsDocumentType.VitaleADRi }) }],
  ])("with %s there is no box", (_name, values) => {
    // The case's values come last in the spread and override the record that would give a box, so
    // each null is due to that single change. The period of one day also shows that both of its
    // bounds count as open.
    expect(cardBox(anInvoice(undefined, { ...ended(), ...values }))).toBeNull();
  });
});

/**
 * The period goes on the AMO support, while the stored answer, which the work accident check
 * reads, goes on the patient. Null dates stand for a service that gave no period.
 */
function fromService(type: SecureType, begin: Date | null, end: Date | null) {
  const Patient = aPatientWithCard();
  Patient.setADRiQueryResult({ ReferenceDate: march(1), Vitale: adriAnswer() } as ADRiQueryResult);
  const rights = { ADRiRightsPeriodBegin: begin, ADRiRightsPeriodEnd: end };
  const AmoSupport = anAmoSupport({ AmoRightsDocumentType: AmoRightsDocumentType.VitaleADRi, ...rights });
  return { Patient, AmoSupport, SecureType: type, AmoPayingThird: true };
}

describe("the rights service gives no rights for the acts", () => {
  const refusal = "Le service ADR ne permet pas de facturer, en tiers-payant AMO, les actes (i) prescrits";
  const advice = "\n\nPour facturer, vous devez ignorer les droits du service ADR pour  utiliser  ceux";

  test("a period that has ended, in the degraded mode", () => {
    // march(0) is 29 February, the day before the acts. Today is later still, so the message can
    // name the end date, and the degraded mode adds the answer to wait.
    const box = adriBox(anInvoice(undefined, fromService(SV_Degraded, march(-20), march(0))));
    expect(box?.title).toBe("Impossible de facturer des actes à venir avec le service ADR");
    expect(textOf(box)).toBe(`${refusal} après le 29/02/2024.${advice} saisies dans la prescription.`);
    expect(buttonsOf(box)).toEqual([ignore, notNow, cancel]);
  });

  test("a period that begins later, with a card", () => {
    // The acts come four days before the period begins. They already lie in the past on 15 March,
    // so waiting isn't offered.
    const box = adriBox(anInvoice(undefined, fromService(SV_Visite, march(5), march(15))));
    const reason = "avant le 05/03/2024 car il n'a pas fourni de période de droits pour ces actes.";
    expect([textOf(box), buttonsOf(box)]).toEqual([
      `${refusal} ${reason}${advice} de la carte Vitale.`,
      [ignore, cancel],
    ]);
  });

  test("acts still to come can wait", () => {
    // Today becomes 29 February, the last day of the period. It isn't over yet, so the text speaks
    // of today's date, and the acts of 1 March are still ahead.
    configure({ dateNow: march(0) });
    const box = adriBox(anInvoice(undefined, fromService(SV_Visite, march(-20), march(0))));
    expect(textOf(box)).toMatch(/après la date du jour\..*\nSinon, ne facturez pas ces actes maintenant\.$/s);
    expect(buttonsOf(box)).toEqual([ignore, notNow, cancel]);
  });

  test("a prescription without a period is sent to its own tabs, unless no solutions are wanted", () => {
    // The degraded secure type brings no "not now" button here, because that answer is kept for
    // invoices.
    const prescription = aPrescription(fromService(SV_Degraded, null, null));
    const box = adriBox(prescription);
    expect([box?.title, buttonsOf(box)]).toEqual(["Pas de période de droits avec le service ADR", [cancel]]);
    expect(textOf(box)).toMatch(
      /Pour continuer.*l'onglet « AMO » de la prescription\.\nSinon, sélectionnez « Pas de tiers payant »\.$/,
    );
    // The wish is passed explicitly to reach the third argument. The match at the end of the text
    // proves that no advice follows.
    expect(textOf(adriBox(prescription, true, false))).toMatch(/s'il ne fournit pas de période de droits\.$/);
    expect(adriBox(prescription, false)).toBeNull();
  });

  test("open rights, or paper, need no box", () => {
    // The period starts on the very day of the acts, which is enough for open rights. On paper the
    // check stops at the secure type, so the missing period doesn't matter.
    expect(adriBox(anInvoice(undefined, fromService(SV_Visite, march(1), march(15))))).toBeNull();
    expect(adriBox(anInvoice(undefined, fromService(Paper, null, null)))).toBeNull();
  });

  test("an invoice takes over the basic AME that the service reports", () => {
    const ame = adriSupport({ mutnum: "75500025", ...rightsOfYear(2024) });
    const invoice = anInvoice(undefined, fromService(SV_Degraded, null, null));
    // The first spy makes the code under test receive this same object. The second spy, set on
    // that object, then supplies the AME as its complementary.
    const merged = invoice.getInvoiceUsableVitaleSupport() as VitaleCardAndADRi;
    vi.spyOn(invoice, "getInvoiceUsableVitaleSupport").mockReturnValue(merged);
    vi.spyOn(merged, "toVitaleAmcSupport").mockReturnValue(ame);
    // The service gave no AMO period, so the null result rests on the AME. The next check uses
    // identity, as the invoice must hold the very support that was reported.
    expect(adriBox(invoice)).toBeNull();
    expect([invoice.AmcSupport === ame, invoice.AmcPayingThird]).toEqual([true, true]);
  });
});

describe("the organisation of a work accident", () => {
  // The AMO period covers the acts throughout, which leaves the organisation's code as the only
  // thing that varies besides the secure type.
  const accidentAt = (type: SecureType, AmoCode: string) => ({
    ...fromService(type, march(1), march(31)),
    TreatmentWorkAccident: Object.assign(new TreatmentWorkAccident(), { AmoCode }),
  });

  // With a card the answer is a button. In the degraded mode the text points to the prescription's
  // tab and the button only postpones.
  test.each([
    [SV_Visite, [ignore, cancel], "du service ADR pour utiliser ceux de la carte Vitale."],
    [SV_Degraded, [notNow, cancel], "du service ADR depuis l'onglet « AMO » de la prescription pour utiliser ceux"],
  ])("one that the service doesn't list, in secure type %i", (type, buttons, advice) => {
    const box = accidentBox(anInvoice(undefined, accidentAt(type, "016910001")));
    expect(textOf(box)).toContain("de l'AT « 01 691 0001 » saisi dans la prescription (i) n'a pas été trouvé");
    expect([buttonsOf(box), textOf(box)]).toEqual([buttons, expect.stringContaining(advice)]);
  });

  // The first code is found in the service's answer, whereas the empty one stops at the guard
  // before any search.
  test.each(["017510001", ""])("the code %j needs no box", (code) => {
    expect(accidentBox(anInvoice(undefined, accidentAt(SV_Visite, code)))).toBeNull();
  });
});
