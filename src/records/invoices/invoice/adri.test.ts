/*
 * Checks how an invoice decides that it needs the ADRi service, and how its AMO support is swapped
 * for the service's answer and back again. The swaps are followed through object identity, ids and
 * time stamps, because a support may be shared and must then be copied before it is changed. The
 * last groups check which complementary stands in for ADRi's, and which organisation pays for each
 * kind of risk. The invoices come from shared fixtures, and each case overrides just the values
 * that matter to it.
 */
import { describe, expect, it } from "vitest";
import { configure } from "../../../../test/configure.fixture.js";
import { AmoRightsDocumentType } from "../../../codes/amo/AmoRightsDocumentType.js";
import { RiskType } from "../../../codes/amo/RiskType.js";
import { eADRiCallType } from "../../../codes/cards/eADRiCallType.js";
import { eADRiFeatureLevel } from "../../../codes/cards/eADRiFeatureLevel.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { getName } from "../../../foundation/enums/Enum.js";
import { dateNow } from "../../../foundation/objects/Values.js";
import { AmoCodificationManager } from "../../../invoicing/referenceData/AmoCodificationManager.js";
import { AmoRateGettingContext } from "../../../invoicing/referenceData/AmoRateGettingContext.js";
import {
  adriSupport,
  attestationSupport,
  cardSupport,
  patientSupport,
  rightsOfYear,
} from "../../amc/amcSupports.fixture.js";
import type { Amo } from "../../amo/Amo.js";
import type { AmoSupport } from "../../amo/support/AmoSupport.js";
import type { Patient } from "../../people/patients/Patient.js";
import { aPatient } from "../../people/people.fixture.js";
import { TreatmentWorkAccident } from "../../prescriptions/prescription/TreatmentWorkAccident.js";
import { InvoicingParameter } from "../../settings/InvoicingParameter.js";
import type { ADRiQueryResult } from "../../vitale/frame/ADRiQueryResult.js";
import { adriAnswer, chosenCard } from "../../vitale/vitale.fixture.js";
import { anAmoSupport, anInvoice, aVisit, march } from "../invoices.fixture.js";
import type { Invoice } from "./Invoice.js";

const { VitaleADRi, VitaleCard, RightsAttestation, SocialInsuranceCard } = AmoRightsDocumentType;
const { SV_Vitale, SV_Degraded, Paper, HadSsiad } = SecureType;

/**
 * The id and the time stamp are set so that a copy can be recognised: a copy gets a fresh id and a
 * null `TimeStampDatas`, while the same object keeps both.
 */
const supportOf = (AmoRightsDocumentType: AmoRightsDocumentType, values: Partial<AmoSupport> = {}) =>
  anAmoSupport({ AmoRightsDocumentType, Id: `support-${AmoRightsDocumentType}`, TimeStampDatas: "AAA=", ...values });

/**
 * Naming every organisation "CAISSE" makes it visible that a newly built one went through
 * `completeAmo`.
 */
const codification = () =>
  Object.assign(new AmoCodificationManager(), { completeAmo: (amo: Amo) => Object.assign(amo, { Name: "CAISSE" }) });

function holding(card: ReturnType<typeof chosenCard>): Patient {
  const patient = aPatient();
  patient.setVitale(card);
  return patient;
}

describe("the call", () => {
  // Emptying G106 leaves the card without a reason for a call. The card that `anInvoice` brings by
  // default does give one, `TargetedVitaleAld`.
  const plainCard = () => ({ Patient: holding(chosenCard({ G106: [] })) });
  const adri = (ADRiQueryDate: Date) => ({ AmoSupport: supportOf(VitaleADRi, { ADRiQueryDate }) });

  // The rows follow the order of the checks. HadSsiad wins even over an ADRi support, such a
  // support is reported even on paper, and a missing card is reported before the degraded mode.
  // The values are functions, so each case builds its own records when it runs.
  it.each<[string, SecureType, () => Partial<Invoice>]>([
    ["None", HadSsiad, () => adri(dateNow())],
    ["InvoiceWithAmoSupportFromADRi", Paper, () => adri(dateNow())],
    ["InvoiceWithObsoleteAmoSupportFromADRi", SV_Vitale, () => adri(new Date(2001, 0, 1))],
    ["TargetedVitaleAld", SV_Vitale, () => ({})],
    ["None", SV_Vitale, plainCard],
    ["TargetedVitaleMissing", SV_Vitale, () => ({ Patient: aPatient() })],
    ["TargetedVitaleMissing", SV_Degraded, () => ({ Patient: aPatient() })],
    ["InvoiceInDegradedMode", SV_Degraded, () => ({})],
    ["None", Paper, () => ({})],
  ])("is %s in mode %i (%#)", (name, SecureType, values) => {
    expect(getName(eADRiCallType, anInvoice(aVisit(), { SecureType, ...values() }).getADRiCallType())).toBe(name);
  });

  it("is systematic where the practice asks for it and the card gives no reason", () => {
    configure({
      invoicingParams: Object.assign(new InvoicingParameter(), { ADRiFeatureLevel: eADRiFeatureLevel.SystematicCall }),
    });
    // The setting only fills in where the card gives no reason; the next invoice shows that a
    // targeted reason is not overwritten by it.
    expect(anInvoice(aVisit(), plainCard()).getADRiCallType()).toBe(eADRiCallType.Systematic);
    expect(anInvoice().getADRiCallType()).toBe(eADRiCallType.TargetedVitaleAld);
  });
});

it("an answer of the invoice's own replaces its support, and is merged with the card", () => {
  // The amount of 12 exists only on this first support, so finding it later on the replacement
  // proves that the prescription's details were carried over.
  const original = supportOf(VitaleCard, { SmgAmount: 12 });
  const invoice = anInvoice(aVisit(), { AmoSupport: original, AmcSupport: attestationSupport({ mutnum: "12345678" }) });
  const answerOf = (CaisseCode: string): ADRiQueryResult => ({
    Vitale: adriAnswer({}, { CaisseCode }),
    ReferenceDate: march(1),
    getAmoSupportFromADRi: () => supportOf(VitaleADRi),
    getAmcSupportFromADRi: () => null,
  });
  // Two answers in a row: the second must discard the merge of card and answer that was cached for
  // the first, or fund 921 would stay where 931 is expected.
  for (const fund of ["921", "931"]) {
    invoice.setInvoiceADRiQueryResultAndReplaceAmoSupport(answerOf(fund), new AmoRateGettingContext(), codification());
    expect(invoice.getAmo()).toMatchObject({ CaisseCode: fund, Name: "CAISSE" });
  }
  // The answer's support had the time stamp "AAA=", so null here shows that the invoice holds a
  // copy of it, made in order to take the other fund.
  expect(invoice.AmoSupport).toMatchObject({ Id: invoice.AmoSupportId, TimeStampDatas: null, SmgAmount: 12 });
  expect(invoice.AmcSupport?.getAmoSupport()).toBe(invoice.AmoSupport);
  // Naming the original support has that one judged instead of the invoice's current one. It does
  // not come from ADRi, so the plain card is returned and not the merge.
  expect(invoice.getInvoiceUsableVitaleSupport(original)).toBe(invoice.getPatientVitaleCard());
  // The support does come from ADRi, but an answer of the invoice's own ends the question before
  // the support is looked at.
  expect(invoice.getADRiCallType()).toBe(eADRiCallType.None);

  invoice.ignoreAmoSupportFromADRi(codification());
  // The very same object has to come back: its fund is the one wanted again, so no copy is needed.
  expect(invoice.AmoSupport).toBe(original);
  expect(invoice.getOriginalAmoSupport()).toBe(original);
});

describe("ignoring ADRi without a card", () => {
  // Coverage starts as true so that a test can see it being switched off.
  const withoutCard = (SecureType: SecureType, type: AmoRightsDocumentType) =>
    anInvoice(aVisit(), { SecureType, Patient: aPatient(), AmoSupport: supportOf(type), useVitaleCoverage: true });

  it("is refused in a secure mode", () => {
    const invoice = withoutCard(SV_Vitale, VitaleADRi);
    expect(() => invoice.ignoreAmoSupportFromADRi(codification())).toThrow(
      "Il n'est pas possible d'ignorer les données du service ADR car les données de la carte Vitale sont manquantes.",
    );
    // The failure comes before anything is replaced, so the invoice keeps the ADRi support that it
    // had.
    expect(invoice.isAmoSupportFromADRiUsable()).toBe(true);
  });

  it("goes back to the prescription's rights, or else to those of an insurance card", () => {
    // This prescription was entered with an attestation and then replaced, so there is an original
    // to go back to. The other one held ADRi rights from the start and has none.
    const entered = withoutCard(SV_Degraded, RightsAttestation);
    entered.setAmoSupportFromADRi(supportOf(VitaleADRi), codification());
    const queried = withoutCard(SV_Degraded, VitaleADRi);
    for (const invoice of [entered, queried]) invoice.ignoreAmoSupportFromADRi(codification());
    // Id "support-1" is the attestation itself and not a copy. With neither a card nor an ADRi
    // support left, the coverage is switched off.
    expect(entered).toMatchObject({ AmoSupportId: "support-1", useVitaleCoverage: false });
    expect(queried.AmoSupport).toMatchObject({
      AmoRightsDocumentType: SocialInsuranceCard,
      Id: expect.stringMatching(/^[\da-f-]{36}$/i),
      TimeStampDatas: null,
    });
    // The document type was changed on a copy; the support that was entered still says ADRi.
    expect(queried.getOriginalAmoSupport()?.AmoRightsDocumentType).toBe(VitaleADRi);
  });
});

// An open card goes before the patient's file, and a closed one gives way to it, but a closed card
// is still named when there is nothing else. In degraded mode the card does not count, and without
// an attestation the text is empty.
it.each<[string, SecureType, number, boolean, string]>([
  ["an open card", SV_Vitale, 2024, true, "carte Vitale"],
  ["a closed card", SV_Vitale, 2020, true, "fiche Patient"],
  ["a closed card alone", SV_Vitale, 2020, false, "carte Vitale"],
  ["a card that secures nothing", SV_Degraded, 2024, false, ""],
])("in place of ADRi's complementary, %s", (_, SecureType, year, hasAttestation, text) => {
  const Patient = aPatient({
    VitaleAmcSupport: cardSupport({ mutnum: "12345678", ...rightsOfYear(year) }),
    AttestationAmcSupport: hasAttestation ? patientSupport({ mutnum: "87654321" }) : null,
  });
  const invoice = anInvoice(aVisit(), { SecureType, Patient, AmcSupport: adriSupport({ mutnum: "11112222" }) });
  expect(invoice.getADRiSubstituableAmcSupportText()).toBe(text);
  expect(invoice.isVitaleADRiAmcSupportUsable()).toBe(false);
});

describe("the organisation of the risk", () => {
  // For a work accident the code entered goes first, then the card's, then the usual fund. The
  // card's code is passed over when it is all zeros and also in degraded mode. The support handed
  // in has fund 041110000, which no row expects, so its own code is never simply echoed.
  it.each<[RiskType, SecureType, string, string, string]>([
    [RiskType.FreeCare, SV_Vitale, "", "", "088350300"],
    [RiskType.Disease, Paper, "", "029990000", "017510001"],
    [RiskType.WorkAccident, SV_Vitale, "019210000", "029990000", "019210000"],
    [RiskType.WorkAccident, SV_Vitale, "", "029990000", "029990000"],
    [RiskType.WorkAccident, SV_Vitale, "", "000000000", "017510001"],
    [RiskType.WorkAccident, SV_Degraded, "", "029990000", "017510001"],
  ])("%i in mode %i, with %j entered and %j on the card, is %s", (RiskType, SecureType, AmoCode, onCard, expected) => {
    const card = Object.assign(chosenCard(), { VitaleWorkAccident: { AmoCode: onCard } });
    const accident = Object.assign(new TreatmentWorkAccident(), { AmoCode });
    const invoice = anInvoice([], { RiskType, SecureType, Patient: holding(card), TreatmentWorkAccident: accident });
    expect(invoice.getRiskAmoCode(anAmoSupport({}, "041110000"))).toBe(expected);
  });

  it("becomes the patient's fund again when an accident is invoiced as a disease", () => {
    const AmoSupport = anAmoSupport({ Id: "support-1" }, "029990000");
    const Patient = aPatient({ AmoSupport: anAmoSupport() });
    const invoice = anInvoice([], {
      RiskType: RiskType.WorkAccident,
      PrivacyAccidentDate: march(1),
      Patient,
      AmoSupport,
    });
    // While the accident's organisation 029990000 is on the invoice, the request to ADRi still has
    // to name the patient's own fund.
    expect(invoice.getAffiliateAmoForADRiRequest()).toBe(Patient.AmoSupport?.Amo);
    invoice.setRiskType(RiskType.Disease);
    // The invoice moves to 017510001 while the support it was given keeps its id and its fund
    // 029990000, so the change was made on a copy. The privacy accident goes with the risk.
    expect([invoice.getAmo()?.getAmoCode(), AmoSupport.Id, invoice.isPrivacyAccident()]).toEqual([
      "017510001",
      "support-1",
      false,
    ]);
    expect(AmoSupport.getAmoCode()).toBe("029990000");
    expect(invoice.AmoSupportId).toMatch(/^[\da-f-]{36}$/i);
  });
});
