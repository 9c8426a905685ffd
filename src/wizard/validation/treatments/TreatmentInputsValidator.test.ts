/*
 * Runs TreatmentInputsValidator on treatments of a simulated practice and compares the titles,
 * messages and questions it brings up. The practice is opened afresh before each test; given()
 * prescribes visits in it and overrides some values, and validate() runs a new validator against a
 * new screen. A test that needs an answer presses a button of the practice's host and then reads
 * the outcomes again. Because the validator is new each time, an answer that still holds on a
 * later run was kept somewhere other than in it.
 */
import { beforeEach, describe, expect, it } from "vitest";
import { Ratio } from "../../../codes/acts/Ratio.js";
import { ePatientPeriodType } from "../../../codes/people/patients/ePatientPeriodType.js";
import { CareDurationType } from "../../../codes/prescriptions/CareDurationType.js";
import { CareIntervalType } from "../../../codes/prescriptions/CareIntervalType.js";
import { CareLocationType } from "../../../codes/prescriptions/CareLocationType.js";
import { ePrescriptionType } from "../../../codes/prescriptions/ePrescriptionType.js";
import { PrescriptionValidationInputsMode as Mode } from "../../../codes/prescriptions/PrescriptionValidationInputsMode.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { last } from "../../../foundation/lists/elements.js";
import { required } from "../../../foundation/objects/required.js";
import { day } from "../../../records/acts/acts.fixture.js";
import { PatientPeriod } from "../../../records/people/patients/PatientPeriod.js";
import { Zone } from "../../../records/places/Zone.js";
import { TreatmentCare } from "../../../records/prescriptions/cares/TreatmentCare.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import type { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";
import { TreatmentInterval } from "../../../records/prescriptions/treatments/TreatmentInterval.js";
import { openPractice } from "../../../simulation/practice/practice.fixture.js";
import { TreatmentInputsValidator } from "./TreatmentInputsValidator.js";
import { type Practice, prescribed, screen } from "./validators.fixture.js";

/**
 * Taken from the practice's own method so that it follows its signature: hours as keys, the names
 * of the acts at that hour as values.
 */
type Visits = Parameters<Practice["prescribe"]>[0];
type Subject = { treatment: Treatment; prescription: Prescription };

const { Acts, Rdvs } = CareDurationType;
const injection = { "08:00": ["IM"] };

/**
 * Shared by the helpers below, which read it when called. They must therefore run inside a test or
 * a hook, after beforeEach has set it.
 */
let p: Practice;
beforeEach(() => {
  p = openPractice();
});

const given = (visits: Visits, treatment: Partial<Treatment> = {}, values: Partial<Prescription> = {}) =>
  prescribed(p, visits, { treatment, values });

/**
 * The returned screen stays live: outcomes() can be read once while a question is open and again
 * after a button is pressed.
 */
function validate({ treatment, prescription }: Subject, mode = Mode.forSaving, withNote = false) {
  const seen = screen();
  new TreatmentInputsValidator(mode, p.editingContext, withNote).validate(treatment, prescription, true, seen.callback);
  return seen;
}

/**
 * Joins the titles, so a second outcome would show up in the comparison instead of being dropped.
 * An open question without any outcome gives an empty string.
 */
const outcome = (subject: Subject, mode?: Mode) => validate(subject, mode).outcomes().join();

/**
 * Builds the chosen dates in the order given, without sorting, so a test can enter them out of
 * order or mark one as deleted.
 */
const calendar = (...dates: [text: string, isDeleted?: boolean][]) =>
  dates.map(([text, isDeleted = false]) =>
    Object.assign(new TreatmentInterval(), {
      IntervalType: CareIntervalType.CalendarDates,
      PassingDate: day(text, 8),
      isDeleted,
    }),
  );

describe("the entries of a treatment", () => {
  // Each row spoils an otherwise valid treatment that begins and ends on 01/03/2021. The dates of
  // passage are entered out of order on purpose: with 03/03 before 02/03 the first passage is
  // still 02/03. Deleted dates don't count, even outside the period. An end date may be missing
  // for a duration in acts, and both dates for one in appointments. With neither duration nor end
  // date, the duration is what gets reported. The zone's name appears escaped, since the messages
  // are HTML.
  it.each<[string, string, Partial<Treatment>, Partial<Prescription>?]>([
    ["PS requis", "PS exécutant", { CareBeginHp: null }],
    ["Lecture CPS requise", "doit avoir été lue", {}, { SecureType: SecureType.SV_Vitale }],
    [
      "Niveau de priorité requis",
      "Nord &amp; Est",
      { Zone: Object.assign(new Zone(), { Name: "Nord & Est", PriorityLevel: 0 }) },
    ],
    ["Date de début des soins requise", "doit être indiquée", { CareBeginDate: null }],
    [
      "Date de début des soins incohérente",
      "antérieure à la date de prescription",
      { CareBeginDate: day("28/02/2021") },
    ],
    [
      "Date de début des soins incohérente",
      "01/03/21 diffère de la 1ère date de passage sélectionnée du 02/03/21",
      { TreatmentIntervals: calendar(["03/03/2021"], ["02/03/2021"]) },
    ],
    [
      "Date de fin des soins incohérente",
      "dernière date de passage sélectionnée du 03/03/21",
      { TreatmentIntervals: calendar(["03/03/2021"], ["01/03/2021"]) },
    ],
    ["valid", "", { TreatmentIntervals: calendar(["26/02/2021", true], ["01/03/2021"], ["03/03/2021", true]) }],
    [
      "Date de fin des soins incohérente",
      "antérieure à la date de début des soins",
      { CareBeginDate: day("02/03/2021") },
    ],
    ["Date de fin des soins requise", "doit être indiquée", { CareEndDate: null }],
    ["valid", "", { CareEndDate: null, CareDurationType: Acts }],
    ["valid", "", { CareBeginDate: null, CareEndDate: null, CareDurationType: Rdvs }],
    ["Type de durée non saisi", "", { CareDurationType: CareDurationType.None }],
    ["Durée non saisie", "", { CareDuration: 0, CareEndDate: null }],
    ["Lieu d'exécution non saisi", "", { CareLocation: CareLocationType.None }],
    ["Durée incompatible avec « Actes isolés »", "1 jour", { CareEndDate: day("02/03/2021") }, { IsolatedCare: true }],
    ["Saisie des actes incohérente", "<strong>IM (AMI 1)</strong> sont", {}, { Type: ePrescriptionType.IPA }],
  ])("%#: %s %s", async (title, text, treatment, values) => {
    const seen = validate(await given(injection, treatment, values));
    // The whole list is compared, so a treatment with a problem must report exactly one outcome.
    expect(seen.outcomes()).toEqual([title]);
    expect(seen.message() ?? "").toContain(text);
  });

  it("needs a CPS situation that may sign", async () => {
    // With the card data present the same treatment is valid, so the later refusal can only come
    // from the signature right withdrawn below.
    const subject = await prescribed(p, injection, { withCps: true, values: { SecureType: SecureType.SV_Vitale } });
    expect(outcome(subject)).toBe("valid");
    const holder = required(required(subject.treatment, "CareBeginHp"), "HolderHp");
    required(required(holder, "HpSmartcard"), "HpSmartcardContext").InvoiceSignatureAllowed = false;
    expect(validate(subject).message()).toContain("ne permet pas de sécuriser une facture");
  });

  // The mode and the secure type decide whether the same dates pass. A start on 16/03 is accepted
  // for saving, for validation only and for SV_Visite, but not for invoicing on paper. In the last
  // row the start on 15/03 passes and it is the end, one day later, that is refused.
  it.each([
    ["16/03/2021", Mode.forSaving, SecureType.Paper, "valid"],
    ["16/03/2021", Mode.forInvoicingOnlyValidation, SecureType.Paper, "valid"],
    ["16/03/2021", Mode.forInvoicing, SecureType.SV_Visite, "valid"],
    ["16/03/2021", Mode.forInvoicing, SecureType.Paper, "Date de début des soins incohérente"],
    ["15/03/2021", Mode.stepValidation, SecureType.Paper, "Date de fin des soins incohérente"],
  ])("two days from %s in mode %i, secure type %i: %s", async (from, mode, type, expected) => {
    expect(outcome(await prescribed(p, injection, { from, days: 2, values: { SecureType: type } }), mode)).toBe(
      expected,
    );
  });

  it("adds the note on the prescription once", async () => {
    // An isolated care lasting two days gives a sure refusal, whose message can then be searched
    // for the note. The count fails both for a missing note and for a doubled one.
    const subject = await given(injection, { CareEndDate: day("02/03/2021") }, { IsolatedCare: true });
    expect(
      validate(subject, Mode.forInvoicing, true)
        .message()
        ?.match(/Cela concerne le traitement/g),
    ).toHaveLength(1);
  });

  it("wants an act of the BSI at each passage of a multi-patient place", async () => {
    const place = { CareLocation: CareLocationType.IFIMultiPatientsAvecIK };
    // Either act satisfies its passage: the BSA at 08:30 and the IFI at 18:00. Deleting the IFI
    // leaves the IM alone at 18:00, and the message names that hour.
    const subject = await given({ "08:30": ["BSA"], "18:00": ["IM", "IFI"] }, place);
    expect(outcome(subject)).toBe("valid");
    last(subject.cares).isDeleted = true;
    expect(validate(subject).message()).toContain("n'est présent à <strong>18h00</strong>");
    // Without hours the 18:00 passage no longer stands apart, and the treatment is valid again
    // although the IFI is still deleted.
    for (const care of subject.cares) care.Hour = null;
    expect(outcome(subject)).toBe("valid");
  });

  it("refuses a multi-patient place for advanced practice", async () => {
    const subject = await given(
      { "08:00": ["IFI"] },
      { CareLocation: CareLocationType.IFIMultiPatientsSansIK },
      { Type: ePrescriptionType.IPA },
    );
    expect(outcome(subject)).toBe("Lieu d'exécution incompatible avec le type de prescription");
  });
});

describe("a duration in acts", () => {
  // Five acts in three passages of 2, 1 and 2. A duration may stop between two passages but not
  // within one.
  const fiveADay = { "08:00": ["IM", "PLU"], "12:00": ["IM"], "18:00": ["IM", "PSG"] };
  const inActs = (CareDuration: number) => ({ CareDurationType: Acts, CareDuration });

  // At five a day, 10 acts are two full days. The 11th would cut the pair at 08:00, so 12 or 15 is
  // offered; 12 and 13 stop after the 08:00 and 12:00 passages; 14 cuts the pair at 18:00, and
  // only 15 mends it. A duration of 3 doesn't fill even the first day, so the message offers 5
  // acts or the removal of 2.
  it.each<[Visits, number, RegExp | undefined]>([
    [
      { "08:00": ["IM", "PLU"] },
      5,
      /^La durée indiquée de 5 actes ne permet pas de créer les 2 actes saisis par passage \(rendez-vous\)\.\n\n.* 4 ou 6 actes pour générer 2 ou 3 passages/,
    ],
    [fiveADay, 3, /une durée de 5 actes ou enlever 2 actes\.$/],
    [fiveADay, 10, undefined],
    [fiveADay, 11, /que 1 acte sur les 2 saisis à 08:00\.\n\n.* de 12 actes .*\n.* de 15 actes\.$/],
    [fiveADay, 12, undefined],
    [fiveADay, 13, undefined],
    [
      fiveADay,
      14,
      /que 1 acte sur les 2 saisis à 18:00\.\n\n.* de 15 actes pour que les 2 actes à 18:00 puissent être créés\.$/,
    ],
    [{ "08:00": ["MAU 1"] }, 3, undefined],
  ])("%j for %i acts", async (visits, duration, message) => {
    const seen = validate(await given(visits, inActs(duration)));
    expect(seen.outcomes()).toEqual([message ? "Durée incohérente" : "valid"]);
    if (message) expect(seen.message()).toMatch(message);
  });

  it("compares hours as times of day, and counts no deleted act", async () => {
    const subject = await given({ "08:00": ["IM", "PLU"] }, inActs(5));
    // The date part now differs from that of the other act, yet both must still count as one
    // passage at 08:00. Otherwise no pair would be cut by a duration of 5.
    subject.care.Hour = day("15/03/2021", 8);
    expect(validate(subject).message()).toContain("par passage");
    // With one act left per passage, any number of acts fills whole passages.
    subject.care.isDeleted = true;
    expect(outcome(subject)).toBe("valid");
  });
});

describe("the daily packages", () => {
  const mixed = "Saisie incohérente concernant les actes BSA, BSB ou BSC";
  const question = "Règles de facture incohérentes";

  it("are of one kind in a prescription, deleted acts and the former version apart", async () => {
    const stored = await given({ "08:00": ["BSA"] });
    const { treatment } = await given({ "08:00": ["BSB"] });
    // The treatment being edited isn't in the prescription's own list, which still holds the
    // stored one. The two are matched by Id: with different Ids both count, with the same Id the
    // stored one is the former version and is left out.
    const edited = { prescription: stored.prescription, treatment };
    stored.treatment.Id = "stored";
    expect(outcome(edited)).toBe(mixed);
    treatment.Id = "stored";
    expect(outcome(edited)).toBe("valid");
    // Now the two kinds meet inside the edited treatment itself, where the Id no longer helps;
    // only marking the act as deleted clears it.
    treatment.TreatmentCares.push(stored.care);
    expect(outcome(edited)).toBe(mixed);
    stored.care.isDeleted = true;
    expect(outcome(edited)).toBe("valid");
  });

  it("ask at each validation when none is to be invoiced", async () => {
    const subject = await given({ "08:00": ["BSB"], "18:00": ["BSB"] });
    // One free BSB is fine as long as the other is invoiced. Once that one is deleted, every
    // remaining BSB is free and the question appears.
    Object.assign(subject.care, { InvoicingRatio: Ratio.Free, AutomaticInvoicingRatio: false });
    expect(outcome(subject)).toBe("valid");
    last(subject.cares).isDeleted = true;

    const saved = validate(subject);
    expect(saved.message()).toContain("tous les actes <strong>BSB</strong>");
    p.host.press("Enregistrer quand même");
    expect(saved.outcomes()).toEqual([question, "valid"]);

    // The earlier agreement isn't remembered, so an unchanged treatment brings up the same
    // question again. Choosing to go back ends as silent, a refusal without a message of its own.
    const again = validate(subject);
    p.host.press("Modifier la saisie");
    expect(again.outcomes()).toEqual([question, "silent"]);
  });
});

describe("an analgesia with a heavy dressing", () => {
  beforeEach(() => {
    for (const name of ["ATPLU", "ATPD", "PLE"]) p.addAct(name);
  });

  it.each([
    ["Poursuivre", "valid"],
    ["Corriger", "silent"],
  ])("that isn't its own: %s ends as %s", async (button, end) => {
    const seen = validate(await given({ "08:00": ["ATPLU", "PLE"] }));
    expect(seen.message()).toContain("il faut saisir <strong>PLU</strong> et non <strong>PLE</strong>");
    p.host.press(button);
    // The first outcome is the question's own title; only what follows the button matters here.
    expect(seen.outcomes().slice(1)).toEqual([end]);
  });

  // No question when the dressing is the one that belongs to the analgesia, nor when another
  // dressing is done at a different hour: ATPLU at 08:00 and PLE at 18:00 aren't one passage.
  it.each<Visits>([
    { "08:00": ["ATPLU", "PLU"] },
    { "08:00": ["ATPD", "PSTD"] },
    { "08:00": ["ATPLU"], "18:00": ["PLE"] },
  ])("asks nothing for %j", async (visits) => expect(outcome(await given(visits))).toBe("valid"));

  it("asks nothing for a deleted dressing", async () => {
    const subject = await given({ "08:00": ["PLE", "ATPLU"] });
    subject.care.isDeleted = true;
    expect(outcome(subject)).toBe("valid");
  });
});

// The two acts may not share a passage. Different hours separate them, except for a duration in
// appointments, where 09:00 and 14:00 are refused just like a shared hour.
it.each<[Visits, Partial<Treatment>, string]>([
  [{ "09:00": ["FPAE", "FPAS"] }, {}, "Saisie des actes incohérente"],
  [{ "09:00": ["FPAE"], "14:00": ["FPAS"] }, {}, "valid"],
  [{ "09:00": ["FPAE"], "14:00": ["FPAS"] }, { CareDurationType: Rdvs }, "Saisie des actes incohérente"],
])("advanced practice, %j %j: %s", async (visits, treatment, expected) => {
  expect(outcome(await given(visits, treatment, { Type: ePrescriptionType.IPA }))).toBe(expected);
});

describe("the Covid supplements", () => {
  const goOn = "Continuer, je vérifierai lors de la facturation";
  // An act with a quantity of 2, which the tests below need to bring up the question on
  // quantities.
  beforeEach(() => p.addAct("NUR2", { AllowanceCodeList: "AIS", Coefficient: 3, Quantity: 2 }));

  it("refuse an act that can't carry that of an EHPAD", async () => {
    // IM alone raises no refusal in the next test with the same supplement, so the message is
    // expected to name BSI1. The property tells the screen which entry to point at.
    const seen = validate(await given({ "08:00": ["IM", "BSI1"] }, { EhpadSupplement: true }));
    expect(seen.property()).toBe("TreatmentCares");
    expect(seen.message()).toMatch(/BSI1.*Décochez la case/);
  });

  it("leave a line without quotation to the check of the acts", async () => {
    const subject = await given(injection, { EhpadSupplement: true });
    // The added line names no act, so this check has nothing to read from it and must pass over it
    // without failing.
    subject.cares.push(Object.assign(new TreatmentCare(), { AutomaticInvoicingRatio: true }));
    expect(outcome(subject)).toBe("valid");
  });

  it("ask about a quantity above 1 until the user goes on, and again for a later one", async () => {
    const subject = await given({ "08:00": ["NUR2", "IM"] }, { EhpadSupplement: true });
    // Unlike the question on the daily packages, this one reports no outcome while it is open, so
    // the list must be empty until the button is pressed.
    const answering = (button: string) => {
      const seen = validate(subject);
      expect(seen.outcomes()).toEqual([]);
      p.host.press(button);
      return seen.outcomes();
    };
    // Going back isn't remembered, so the next run asks again; going on is, so the run after it
    // passes without a question. A run while the act is deleted forgets the agreement, and
    // restoring the act brings the question back.
    expect(answering("Corriger")).toEqual(["silent"]);
    expect(answering(goOn)).toEqual(["valid"]);
    expect(outcome(subject)).toBe("valid");
    subject.care.isDeleted = true;
    expect(outcome(subject)).toBe("valid");
    subject.care.isDeleted = false;
    expect(answering(goOn)).toEqual(["valid"]);
  });

  // The treatment begins on 01/03/2021. A period that ended the day before no longer covers it,
  // while one lasting until 05/03 does and leads to one question.
  it.each([
    ["28/02/2021", 0],
    ["05/03/2021", 1],
  ])("ask for a positive test that lasts until %s: %i times", async (end, questions) => {
    const subject = await given({ "08:00": ["NUR2"] });
    const period = {
      PatientPeriodType: ePatientPeriodType.CovidPositiveTest,
      StartDate: day("20/02/2021"),
      EndDate: day(end),
    };
    required(subject.prescription, "Patient").PatientPeriods = [Object.assign(new PatientPeriod(), period)];
    validate(subject);
    expect(p.alerts()).toHaveLength(questions);
  });
});

it("ends with the warning on a passage whose ratios are only partly forced", async () => {
  const subject = await given({ "08:00": ["IM", "PLU"] });
  // Only the IM has its ratio set by hand; the PLU at the same hour stays automatic. This mix
  // within one passage is what triggers the warning, and going on ends the validation as valid.
  Object.assign(subject.care, { InvoicingRatio: Ratio.Half, AutomaticInvoicingRatio: false });
  const seen = validate(subject);
  p.host.press("Continuer sans corriger");
  expect(seen.outcomes()).toEqual(["Risque de facturation incorrecte", "valid"]);
});
