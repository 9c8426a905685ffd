/*
 * Checks how a prescription dates and judges a patient's rights, and how it builds AMO supports
 * from card data. Each test lays a few values over the March 2024 fixture, so a case states just
 * what makes it differ. The first groups go from the reference dates to the rights judged at those
 * dates, then to the third paying that rests on them. The last group plays the server and the host
 * itself, and counts both the requests sent and the calls of the callback.
 */
import { describe, expect, it } from "vitest";
import { AmcManagementType } from "../../../codes/amc/AmcManagementType.js";
import { BeneficiaryAmoServiceCode } from "../../../codes/amc/BeneficiaryAmoServiceCode.js";
import { AmoRightsDocumentType } from "../../../codes/amo/AmoRightsDocumentType.js";
import { RiskType } from "../../../codes/amo/RiskType.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { emptyDate } from "../../../foundation/dates/arithmetic.js";
import { dateNow } from "../../../foundation/objects/Values.js";
import { ResultStatus } from "../../../foundation/requests/ResultStatus.js";
import { practiceWithCards } from "../../../invoicing/patients/patients.fixture.js";
import { aBillingContext } from "../../../rules/amo/rates/pricing.fixture.js";
import { globals } from "../../../shared.js";
import { amoService, attestationSupport } from "../../amc/amcSupports.fixture.js";
import { Amo } from "../../amo/Amo.js";
import type { AmoSupport } from "../../amo/support/AmoSupport.js";
import { adriAnswer } from "../../vitale/vitale.fixture.js";
import { anAmoSupport, aPatientWithCard, aPrescription, aTreatment, march, stored } from "../prescriptions.fixture.js";
import { Prescription } from "./Prescription.js";

const { CmuOutgoing, AcsSocialAmo, AcsTpiA } = BeneficiaryAmoServiceCode;
/**
 * Separate management is what moves the AMC date away from the AMO one: the first case below gives
 * 5 March with this support, and the second gives 1 March without it.
 */
const separate = () =>
  attestationSupport({ ManagementType: AmcManagementType.Separate, AmcCode: "0000123456" }, anAmoSupport());
/**
 * The document type marks the support as an answer of the rights service, whose own period then
 * decides instead of the card's.
 */
const fromADRi = (values: Partial<AmoSupport>) =>
  anAmoSupport("017510001", { AmoRightsDocumentType: AmoRightsDocumentType.VitaleADRi, ...values });

describe("the reference dates", () => {
  // The columns are the changed values, the AMO date, its French name and the AMC date. The fund
  // code 037510001 gives regime 03, which takes the last day of care, 14 March, where regime 01
  // takes the prescription date.
  it.each<[Partial<Prescription>, Date, string, Date]>([
    [{}, march(1), "date de prescription", march(5)],
    [{ AmcSupport: null }, march(1), "date de prescription", march(1)],
    [{ AmoSupport: anAmoSupport("037510001") }, march(14), "date du dernier acte", march(5)],
    [{ IsolatedCare: true }, march(5), "date de l'acte", march(5)],
    // Without a card, a secured prescription has no regime.
    [
      { AmoSupport: anAmoSupport("037510001"), SecureType: SecureType.SV_Vitale },
      march(1),
      "date de prescription",
      march(5),
    ],
  ])("of case %#, with or without a deleted treatment", (values, refDate, refDateName, amcDate) => {
    // This treatment reaches past the other one at both ends. Were it counted, the third case
    // would give 20 March instead of 14 March, and the AMC dates of 5 March would become 2 March.
    const deleted = aTreatment({ CareBeginDate: march(2), CareEndDate: march(20), isDeleted: true });
    for (const Treatments of [[aTreatment()], [deleted, aTreatment()]]) {
      // The case's values come last, so that a null AmcSupport can take the separate one away.
      const prescription = aPrescription({ AmcSupport: separate(), Treatments, ...values });
      expect(prescription.getAmoRightsReferenceDateInfo()).toMatchObject({ refDate, refDateName });
      expect(prescription.getAmcRightsReferenceDate()).toEqual(amcDate);
    }
  });

  it("are today while nothing is entered", () => {
    // Built without the fixture, since that one fills in the dates, the fund and a treatment.
    const prescription = Object.assign(new Prescription(), { SecureType: null, PrescriptionDate: emptyDate() });
    expect(prescription.getAmoRightsReferenceDateInfo()).toMatchObject({
      refDate: dateNow(),
      realRefDateNullOrEmpty: true,
    });
    expect([prescription.getAmcRightsReferenceDate(), prescription.isAldCoverage()]).toEqual([dateNow(), false]);
  });
});

describe("the mandatory rights", () => {
  // The fixture card's rights end on 31 December 2024, so this prescription date alone puts it out
  // of its period. The treatment stays in March 2024, which doesn't matter for a regime judged at
  // the prescription date.
  const in2025 = { PrescriptionDate: new Date(2025, 2, 1) };
  const secured = { SecureType: SecureType.SV_Vitale, Patient: aPatientWithCard() };
  const adriUntil2024 = { AmoSupport: fromADRi({ ADRiRightsPeriodEnd: new Date(2024, 11, 31) }) };

  // The cases follow the order of the checks in isAmoRightsOpened: free care and paper pass
  // without a date, an answer of the service comes before the degraded mode, and the card is asked
  // last.
  it.each<[string, Partial<Prescription>, boolean]>([
    ["a card in its period", secured, true],
    ["an expired card", { ...secured, ...in2025 }, false],
    ["an expired card, for free care", { ...secured, ...in2025, RiskType: RiskType.FreeCare }, true],
    [
      "an expired card that the rights service extends",
      { ...secured, ...in2025, AmoSupport: fromADRi({ ADRiRightsPeriodBegin: march(1) }) },
      true,
    ],
    ["no card", { SecureType: SecureType.SV_Visite }, false],
    ["the degraded mode", {}, true],
    ["the degraded mode with expired rights from the service", { ...adriUntil2024, ...in2025 }, false],
    ["paper", { ...adriUntil2024, ...in2025, SecureType: SecureType.Paper }, true],
  ])("with %s", (_case, values, isOpen) => {
    expect(aPrescription(values).isAmoRightsOpened()).toBe(isOpen);
  });

  // Forcing the ALD sets the service's answer aside. The first check is on identity, as the
  // entered support itself must be handed out until then.
  it("come from the card again once an ALD is forced against the rights service", () => {
    const prescription = aPrescription({ ...secured, ...adriUntil2024, PrescriptionAld: true });
    expect(prescription.getUsableAmoSupport()).toBe(prescription.AmoSupport);
    prescription.AldForcing = true;
    expect(prescription.getUsableAmoSupport()?.AmoRightsDocumentType).toBe(AmoRightsDocumentType.VitaleCard);
  });
});

// With no complementary support entered, the answers come from the service in the AMO data.
// AcsTpiA counts as a complementary with open rights, CmuOutgoing gives third paying on the AMO
// part only, and AcsSocialAmo gives neither.
it.each([
  [AcsTpiA, { isOpen: true, isAcsTpi: true, isRightFul: true, isAmoOnly: false }],
  [CmuOutgoing, { isOpen: false, isAcsTpi: false, isRightFul: false, isAmoOnly: true }],
  [AcsSocialAmo, { isOpen: false, isAcsTpi: false, isRightFul: false, isAmoOnly: false }],
])("a keyed-in service %d stands for %j", (code, expected) => {
  const prescription = aPrescription({ AmoSupport: amoService(code) });
  expect({
    isOpen: prescription.isAmcRightsOpened(),
    isAcsTpi: prescription.isAcsTpi(),
    isRightFul: prescription.isAmcThirdPayingRightFul(),
    isAmoOnly: prescription.isPotentiallyAmoThirdPaying(),
  }).toEqual(expected);
});

it("grants AMO third paying by right for open rights that pay in full", () => {
  // The context must know both rates, because the coverage text of the support is looked up in it.
  const context = aBillingContext({ CoverageText: "100", Rate: 100 }, { CoverageText: "90", Rate: 90 });
  const isRightFul = (values: Partial<Prescription>, ignorePeriod?: boolean) =>
    aPrescription(values).isAmoThirdPayingRightFul(context, ignorePeriod);
  const atRate = (AmoCoverageText: string) => ({ AmoSupport: anAmoSupport("017510001", { AmoCoverageText }) });
  // A secured home visit without a card has no open rights, while maternity is a fully covered
  // risk. The result therefore depends on ignorePeriod alone.
  const closed = { SecureType: SecureType.SV_Visite, RiskType: RiskType.Maternity };
  expect([isRightFul(atRate("100")), isRightFul(atRate("90")), isRightFul(closed), isRightFul(closed, true)]).toEqual([
    true,
    false,
    false,
    true,
  ]);
});

describe("the AMO supports from Vitale data", () => {
  const fundUrl = "Amo/GetOrCreateItems";
  // The stored identity lets the tests tell a fund that came from the server, "amo-1", from one
  // that has no identity yet, "new".
  const storedAmo = () => Object.assign(new Amo("017510001"), stored("amo-1"));

  /** The patient has a card and, where asked for, an answer of the rights service for the same organisation. */
  function build(values: Partial<Prescription>, found: Amo | null, withADRi = false) {
    const { server, host } = practiceWithCards();
    const Patient = values.Patient ?? aPatientWithCard();
    if (withADRi) Object.assign(Patient, { getADRiQueryResult: () => ({ Vitale: adriAnswer() }) });
    // Every call of the callback is kept, so a second one would show up as an extra entry. The
    // last value of an entry tells whether the wait popup was still open at that moment.
    const answers: unknown[] = [];
    aPrescription({ Patient, ...values }).buildAmoSupportsFromVitaleSources((success, card, adri) =>
      answers.push([
        success,
        card && (card.AmoId ?? "new"),
        adri && (adri.AmoId ?? "new"),
        globals.TheWaitPopupManager.isOpen(),
      ]),
    );
    // A null fund stands for a failed request, not for an empty result.
    const fundReply = found ? { Item: [{ ...found }] } : { Status: ResultStatus.Error };
    for (const { url, reply } of server.sent) reply(url === fundUrl ? fundReply : { Data: {} });
    // Alerts are answered with their first button, as the callback may wait for that.
    for (const { name, reply } of host.sent) if (name === "AlertOpen") reply({ selectedIndex: 0 });
    return { answers, requests: server.sent.filter(({ url }) => url === fundUrl).length };
  }

  it("ask the server once, and not for an organisation that is at hand", () => {
    // The card and the service name the same organisation, so one request has to serve both
    // supports.
    expect(build({}, storedAmo(), true)).toEqual({ answers: [[true, "amo-1", "amo-1", false]], requests: 1 });
    const AmoSupport = anAmoSupport("017510001", { Amo: storedAmo() });
    // The fund is already on the entered support. A request would fail here, so the success also
    // proves that none was needed.
    expect(build({ AmoSupport }, null)).toEqual({ answers: [[true, "amo-1", null, false]], requests: 0 });
  });

  it("report a failed request once, with the wait popup closed", () => {
    expect(build({}, null, true).answers).toEqual([[false, null, null, false]]);
    // Without an answer of the service, the card's support is still handed over despite the
    // failure, but its fund has no identity.
    expect(build({}, null).answers).toEqual([[false, "new", null, false]]);
  });

  // The same coverage given twice overlaps with itself. The server would have found the fund, so
  // the failure comes from the card data, before any request is sent.
  it("fail once, with the wait popup closed, where two coverages of the card overlap", () => {
    const coverage = { P01: "", P02: "", P03: "0", P04: "0100" };
    const Patient = aPatientWithCard({ G106: [coverage, coverage] });
    expect(build({ Patient }, storedAmo())).toEqual({ answers: [[false, null, null, false]], requests: 0 });
  });
});
