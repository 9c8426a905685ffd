/*
 * Runs Schema ST over small invoices and checks the rate, exemption, coverage and forcing it
 * leaves on them, how it splits them, and which questions or failures it shows. Before each test
 * the shared practice and billing context are built afresh; helpers then make an invoice from card
 * coverages, from the text of a support or from an ADRi answer. The result is usually squeezed
 * into one short string to compare. Where a question comes up, the order matters: run the schema,
 * read the alert, press a button, and only then read the outcome, which the answer completes.
 */
import { beforeEach, describe, expect, it } from "vitest";
import { Reimbursement, ReimbursementType, Response } from "../../../codes/amo/AmoRateSearch.js";
import { AmoRightsDocumentType } from "../../../codes/amo/AmoRightsDocumentType.js";
import { RiskType } from "../../../codes/amo/RiskType.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import type { BillingContext } from "../../../invoicing/contexts/BillingContext.js";
import type { AmoSupport } from "../../../records/amo/support/AmoSupport.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { aLine, anAmoSupport, anInvoice, march } from "../../../records/invoices/invoices.fixture.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";
import { aPatient } from "../../../records/people/people.fixture.js";
import { newPractice, type Practice } from "../../../records/settings/settings.fixture.js";
import { adriAnswer, chosenCard } from "../../../records/vitale/vitale.fixture.js";
import { aldCoverageText } from "../../../simulation/referenceData/nurse/coverages.js";
import { aBillingContext, type CardCoverage, coverageGroups, coveredBy, run } from "./pricing.fixture.js";
import { SchemaST } from "./SchemaST.js";

const { VitaleCard, VitaleADRi, RightsAttestation } = AmoRightsDocumentType;
const { Paper, SV_Degraded, SV_Vitale, HadSsiad } = SecureType;
const fullText = "100 % toutes prestations";

let practice: Practice;
let context: BillingContext;
beforeEach(() => {
  practice = newPractice();
  // These rows add the special cases. Code 111 stands twice with different rates, so that a search
  // finds two fitting rows, and the last row is found by its text and sends the search on to code
  // 101. Codes 100 and 101 aren't listed, though the tests lean on them, and 199 has to stay
  // absent for the tests of an unknown code.
  context = aBillingContext(
    { CoverageCode: 103, Rate: 100, ExemptionCode: "5" },
    { CoverageCode: 104, Rate: 50, ExemptionCode: "9" },
    { CoverageCode: 105, Rate: 90 },
    { CoverageCode: 110, AccidentResponse: Response.None },
    { CoverageCode: 111, Rate: 70 },
    { CoverageCode: 111, Rate: 80 },
    { CoverageCode: 300, ReimbursementType: Reimbursement.No },
    { CoverageCode: 400, Rate: 50 },
    { CoverageCode: 9020, Rate: 60 },
    { CoverageText: "Renvoi", ExemptionType: ReimbursementType.CoverageCode, CoverageCodeResponse: 101 },
  );
});

type Lines = Partial<InvoiceItem>[];

/**
 * The values are spread last, so a test can override the date, or in the helper below the ALD
 * mark.
 */
const on = (day: number, values: Partial<InvoiceItem> = {}) => ({ RdvDate: march(day), ...values });
const ald = (day: number, values: Partial<InvoiceItem> = {}) => on(day, { aldRelated: true, ...values });

/** Prescribed on 1 March 2024, and secured with a card of these coverages. */
function withCard(coverages: CardCoverage[], lines: Lines = [{}], values: Partial<Invoice> = {}): Invoice {
  const AmoSupport = anAmoSupport({ AmoRightsDocumentType: VitaleCard });
  // Lines are numbered from 1, which is what MainLineNumber refers to. The rate starts at 0, so
  // any other rate in a summary was set by the schema, unless the test gave one itself.
  const items = lines.map((line, i) => aLine({ LineNumber: i + 1, AmoRate: 0, ...line }));
  // The test's values come last, so that a Patient or an AmoSupport of its own replaces the card
  // and the support made here.
  return anInvoice(items, { Patient: coveredBy(...coverages), AmoSupport, ...values });
}

const attested = (AmoCoverageText: string, values: Partial<AmoSupport> = {}, code?: string) =>
  anAmoSupport({ AmoCoverageText, AmoRightsDocumentType: RightsAttestation, ...values }, code);

/**
 * The plain patient replaces the one whom withCard would give a card, which leaves the support as
 * the source of the coverage. The mode is degraded unless a test says otherwise.
 */
const withText = (AmoSupport: AmoSupport, lines: Lines = [{}], values: Partial<Invoice> = {}) =>
  withCard([], lines, { Patient: aPatient(), SecureType: SV_Degraded, AmoSupport, ...values });

/** ADRi has answered with this code for the invoice. */
function afterADRi(invoice: Invoice, code: number): Invoice {
  // Splits the code as the card does: 10100 gives AldCode 1 and ContextCode 100, while 199 gives 0
  // and 199.
  const Vitale = adriAnswer({ VitaleCoverages: [{ AldCode: Math.floor(code / 10000), ContextCode: code % 10000 }] });
  const getAmoSupportFromADRi = () => anAmoSupport({ AmoRightsDocumentType: VitaleADRi });
  const answer = { Vitale, ReferenceDate: march(1), getAmoSupportFromADRi, getAmcSupportFromADRi: () => null };
  // Changes the invoice in place and needs the context, so it can't be called before beforeEach
  // has run.
  invoice.setInvoiceADRiQueryResultAndReplaceAmoSupport(answer, context, context.amoCodificationManager);
  return invoice;
}

/**
 * Every call makes a new schema on the same context. Answers kept by the schema are thus forgotten
 * between two calls in one test, while those kept by the context remain.
 */
const apply = (...invoices: Invoice[]) => run(new SchemaST(context), ...invoices);

/** "10100 A: 100/4 60/0": coverage and forcing, then rate and exemption of each line. */
const summary = ({ CoverageCode, AmoForcingCode, InvoiceItems }: Invoice) =>
  `${`${CoverageCode} ${AmoForcingCode}`.trim()}: ${InvoiceItems.map((line) => `${line.AmoRate}/${line.ExemptionCode}`).join(" ")}`;

function rated(...invoices: Invoice[]): string[] {
  const outcome = apply(...invoices);
  // A test that goes through here also proves that no question or failure was shown on the way.
  expect([outcome.result, practice.alerts()]).toEqual(["Success", []]);
  return outcome.invoices.map(summary);
}

/**
 * The first coverage ends on 14 March and the second begins on the 15th. With the usual
 * prescription of 1 March, the reference date falls under the first and an act on the 20th under
 * the second.
 */
const changesOn15th = (before: number, after: number): CardCoverage[] => [
  [before, "", "20240314"],
  [after, "20240315"],
];

describe("the rate of an act", () => {
  const hn = { AllowanceCode: "HN" };
  // The rows hold functions because the table is read while tests are collected, before
  // beforeEach. In the FSV row, code 104 has a rate of 50 but the act gets the base rate of 60 and
  // keeps exemption 9. In the last row the coverage drops from 105 to 100 on the 15th, yet the act
  // of the 20th keeps the 90 % of the reference date.
  it.each<[string, () => Invoice, string]>([
    ["base rate", () => withCard([[100]]), "100: 60/0"],
    ["exempted patient", () => withCard([[101]], [{ ExemptionCode: "3" }]), "101: 100/5"],
    ["local plan", () => withCard([[105]]), "105: 90/0"],
    ["FSV below the base rate", () => withCard([[104]]), "104: 60/9"],
    ["SNCF, which has no base rate", () => withCard([[400]]), "400: 50/0"],
    [
      "exempted care, prevention",
      () => withCard([[100]], [{ ExemptionCode: "3" }, { ExemptionCode: "7" }]),
      "100: 100/3 100/7",
    ],
    [
      "exempted care of a miner",
      () => withCard([[100]], [{ ExemptionCode: "3" }], { AmoSupport: anAmoSupport({}, "077510001") }),
      "100: 60/0",
    ],
    [
      "free and outside the nomenclature",
      () => withCard([[10100]], [ald(11, { QualifierCode: "G" }), ald(11, hn)]),
      "10100: 0/4 0/4",
    ],
    ["work accident", () => withCard([[105]], [hn, {}], { RiskType: RiskType.WorkAccident }), "105: 0/0 100/0"],
    ["text with an ALD", () => withText(attested(aldCoverageText), [ald(11), on(12)]), "0: 100/4 60/0"],
    ["text that redirects to a code", () => withText(attested("Renvoi")), "0: 100/5"],
    [
      "paper without text or third paying",
      () => withText(attested(""), [{}], { SecureType: Paper, AmoPayingThird: false }),
      "0: 60/0",
    ],
    [
      "HAD, in any regime",
      () => withText(attested("Non exonéré", {}, "047510001"), [{}], { SecureType: HadSsiad }),
      "0: 100/5",
    ],
    [
      "ALD that the support declares",
      () =>
        withCard([[100]], [ald(11)], {
          AmoSupport: attested("", { AldBeneficiary: true, AldBeneficiaryBegin: march(5) }),
        }),
      "10100 A: 100/4",
    ],
    ["ALD forced on the act", () => withCard([[100]], [ald(11, { aldForcing: true })]), "10100 A: 100/4"],
    ["worse coverage on the day of the act", () => withCard(changesOn15th(105, 100), [on(20)]), "105: 90/0"],
  ])("%s", (_name, build, expected) => {
    // A single expected string also means that the invoice wasn't split.
    expect(rated(build())).toEqual([expected]);
  });

  it("is nothing under a coverage that doesn't reimburse", () => {
    // Exemption 3 brings an act to 100 % under code 100, as a row above shows, but it can't lift a
    // coverage that reimburses nothing.
    const invoice = withCard([[300]], [{ ExemptionCode: "3" }]);
    expect(rated(invoice)).toEqual(["300: 0/0"]);
    expect(invoice.InvoiceItems[0]).toMatchObject({ QualifierCode: "N", isReimbursableAmo: false });
  });

  it("stays that of the reference date for a card of the self-employed", () => {
    const Patient = aPatient();
    // The card moves to the full rate of code 101 on the 15th. For another card the better rate of
    // the act's own day would win; here the act of the 20th stays at the 60 % of code 100.
    Patient.setVitale(chosenCard({ G106: coverageGroups(...changesOn15th(100, 101)) }, { P10: "03" }));
    expect(rated(withCard([], [on(20)], { Patient }))).toEqual(["100: 60/0"]);
  });

  it("follows a birth that came later than planned", () => {
    const AmoSupport = attested("", { ChildBirthAtOtherDate: true, MaternityRiskEndDate: march(25) });
    // The prescription of 16 March puts the reference date after the end of code 103. The
    // maternity risk declared until the 25th still covers the act of the 20th, so code 103 holds,
    // and M marks it as forced.
    const values = { AmoSupport, PrescriptionDate: march(16) };
    expect(rated(withCard(changesOn15th(103, 100), [on(20)], values))).toEqual(["103 M: 100/5"]);
  });
});

describe("the split by coverage", () => {
  it("dates each invoice's rights, and notes the local plan", () => {
    // The act of the 10th stays under code 100 at 60 %, while those of the 20th and 21st find the
    // better 90 % of code 105. Their invoice takes the day of its first act as reference date, the
    // other keeps the day of the prescription. Months count from 0 in Date, so 2 is March.
    const { invoices } = apply(withCard(changesOn15th(100, 105), [on(10), on(20), on(21)]));
    expect(invoices.map((invoice) => [summary(invoice), invoice.LocalPlan, invoice.RightsReferenceDate])).toEqual([
      ["105: 90/0 90/0", true, new Date(2024, 2, 20)],
      ["100: 60/0", false, new Date(2024, 2, 1)],
    ]);
  });

  it("keeps the other care of a day with its ALD care", () => {
    // The ordinary act of the 20th gains nothing from code 10100 and stays at 60 %, but shares the
    // day with ALD care and goes along with it. The one of the 21st has no such neighbour and
    // falls back to code 100.
    const invoice = withCard(changesOn15th(100, 10100), [on(20), ald(20), on(21)]);
    expect(rated(invoice)).toEqual(["100: 60/0", "10100: 60/0 100/4"]);
  });

  it("parts the days of a forced ALD from those that the card covers", () => {
    // With the answer already on the context, no question comes up. Both invoices end with code
    // 10100, so the forcing mark A is what keeps them apart: the card itself shows the ALD on the
    // 20th but not on the 10th.
    context.aldForcingAlreadyAccepted = true;
    const invoice = withCard(changesOn15th(100, 10100), [ald(10), on(10), ald(20), on(20)]);
    expect(rated(invoice)).toEqual(["10100: 100/4 60/0", "10100 A: 100/4 60/0"]);
  });

  it("never parts a secondary line from its act", () => {
    const ifa = { AllowanceCode: "IFA", MainLineNumber: 2 };
    const invoice = withCard(changesOn15th(100, 101), [on(10), on(20), on(20, { ...ifa, ExemptionCode: "7" })]);
    const { invoices } = apply(invoice);
    expect(invoices.map(summary)).toEqual(["101: 100/5 100/7", "100: 60/0"]);
    expect(invoices[0]?.InvoiceItems.map((line) => line.MainLineNumber)).toEqual([0, 1]);
  });

  it("clears the forcing of an earlier pass", () => {
    const invoice = withCard([[100]]);
    invoice.setAmoForcing_1("A");
    // The elements are evaluated from left to right, so the forcing is read after the run that
    // should clear it.
    expect([rated(invoice), invoice.getForcingInfos()]).toEqual([["100: 60/0"], ""]);
  });
});

describe("a coverage that gives no rate", () => {
  const problem = "Problème de facturation";
  // Each row gives the title, a fragment of the message and the invoice. Code 10199 is reported as
  // 00199, without its ALD digit, and a text from the support appears with its angle brackets
  // escaped.
  it.each<[string, string, () => Invoice]>([
    ["Couverture AMO requise", "en « TP AMO » en mode « ", () => withText(attested(""), [{}], { SecureType: Paper })],
    ["Libellé de couverture AMO inconnu", "(Couverture : &lt;Ancien&gt;)", () => withText(attested("<Ancien>"))],
    ["Code couverture AMO inconnu", "Le code couverture 00199 lu en carte Vitale n'est", () => withCard([[10199]])],
    [
      "Code couverture AMO inconnu",
      "00199 retourné par <strong>le service ADR</strong>",
      () => afterADRi(withCard([[100]]), 199),
    ],
    [
      problem,
      "au code couverture 00110<br /><br />Veuillez relire la carte Vitale ou établisser",
      () => withCard([[110]]),
    ],
    [problem, "en carte Vitale pour la date du 20/03/2024.", () => withCard([[100, "", "20240314"]], [on(20)])],
    [problem, "La carte vitale n'est pas renseignée", () => withText(attested(""), [{}], { useVitaleCoverage: true })],
    ["Table AllowanceDiverse incomplète", "<strong>XYZ</strong>", () => withCard([[100]], [{ AllowanceCode: "XYZ" }])],
    [
      "R18",
      "<strong>09020</strong> du bénéficiaire à la date du 01/03/24",
      () => withCard([[9020]], [{}], { RiskType: RiskType.Maternity }),
    ],
  ])("%s: %s", (title, text, build) => {
    // The run halts at the alert, so the result is read only after the button has been pressed.
    const outcome = apply(build());
    expect(practice.alert()).toMatchObject({ title, message: expect.stringContaining(text) });
    practice.host.press("Arrêter");
    expect(outcome.result).toBe("Stopped");
  });

  it("is an error of the table where two rows fit", () => {
    // Both rows of code 111 fit. That ends as an exception after Ok, unlike the failures above,
    // which end as stopped.
    const outcome = apply(withCard([[111]]));
    practice.host.press("Ok");
    expect(outcome.result).toBe("Exception");
  });

  it("bars an FSE for the controls only in the clergy's regime", () => {
    // Gives back a function, since toThrow has to make the call itself. The two supports differ in
    // their code alone, under the same coverage 9020.
    const check = (code: string) => () =>
      new SchemaST(context).regle_R18(withCard([[9020]], [{}], { AmoSupport: anAmoSupport({}, code) }));
    expect(check("907510001")).toThrow("ne permet pas d'établir une FSE");
    expect(check("017510001")).not.toThrow();
  });
});

describe("an ALD that the coverage doesn't show", () => {
  it.each([
    ["Forcer la prise en charge ALD", "10100 A: 100/4"],
    ["Poursuivre sans ALD", "100: 60/0"],
  ])("is asked about once for the whole invoicing: %s", (button, expected) => {
    // Two invoices raise the same doubt, but one press settles both.
    const outcome = apply(withCard([[100]], [ald(11)]), withCard([[100]], [ald(12)]));
    expect(practice.alert().message).toMatch(
      /^<p>Vous avez indiqué que l'acte <strong>AMI 4<\/strong> <strong>du 11\/03\/24<\/strong> à 08:30 .*\.<br \/><br \/>Mais, <strong>la carte Vitale<\/strong> n'indique <strong>pas<\/strong> de prise en charge au titre de l'<strong>ALD<\/strong>\.<\/p>$/,
    );
    practice.host.press(button);
    // This call has a schema of its own, so the answer can only have come from the shared context.
    const later = apply(withCard([[100]], [ald(13)]));
    expect([...outcome.invoices, ...later.invoices].map(summary)).toEqual([expected, expected, expected]);
    expect([outcome.result, practice.alerts().length]).toEqual(["Success", 1]);
  });

  it("warns of an outdated card, and may be cancelled", () => {
    const outcome = apply(withCard([[100]], [ald(11)], { PrescriptionDate: new Date(2023, 11, 1) }));
    expect(practice.alert().message).toContain("étant <strong>périmées</strong>");
    practice.host.press("Annuler");
    // Cancelling must not count as a refusal, or the next run would silently go on without the
    // ALD.
    expect([outcome.result, context.aldForcingAlreadyRefused]).toEqual(["Cancelled", false]);
  });

  it("is forced only after the ADRi rights are set aside, which is asked once", () => {
    // Two presses must do for both invoices: the first drops the ADRi rights, the second forces
    // the ALD, and the second invoice then goes through both steps without a question.
    const outcome = apply(...[11, 12].map((day) => afterADRi(withCard([[100]], [ald(day)]), 100)));
    practice.host.press("Ignorer les droits du service ADR");
    practice.host.press("Forcer la prise en charge ALD");
    expect(outcome.invoices.map((invoice) => [summary(invoice), invoice.isAmoSupportFromADRiUsable()])).toEqual([
      ["10100 A: 100/4", false],
      ["10100 A: 100/4", false],
    ]);
  });

  it("can't be forced in the degraded mode without another proof than ADRi", () => {
    apply(afterADRi(withText(anAmoSupport(), [ald(11)]), 100));
    // The list of buttons is compared in full, so this also proves that neither forcing nor
    // setting ADRi aside is offered.
    expect(practice.alert()).toMatchObject({
      message: expect.stringContaining("<strong>corriger l'onglet « AMO »</strong>"),
      buttonsText: ["Poursuivre sans ALD", "Annuler"],
    });
  });

  it("shows why the ADRi rights can't be set aside", () => {
    // The patient has no card, so there is nothing to fall back on once ADRi is set aside. The
    // press leads to a second alert instead of a new attempt.
    const outcome = apply(afterADRi(withText(attested(""), [ald(11)], { SecureType: SV_Vitale }), 100));
    practice.host.press("Ignorer les droits du service ADR");
    expect(practice.alert().message).toContain("les données de la carte Vitale sont manquantes");
    practice.host.press("Arrêter");
    expect(outcome.result).toBe("Stopped");
  });
});

describe("a degraded invoice whose ADRi rights replaced an attestation", () => {
  it.each([
    ["Ignorer les droits du service ADR", "0: 100/5"],
    ["Poursuivre avec le service ADR", "100: 60/0"],
  ])("asks once about a lower rate: %s", (button, expected) => {
    // The attestation promises 100 % and ADRi code 100 gives 60 %, so each invoice would raise the
    // question. The answer to the first has to serve for the second.
    const outcome = apply(...[1, 2].map(() => afterADRi(withText(attested(fullText)), 100)));
    expect(practice.alert().title).toBe("Taux du service ADR inférieur");
    // The s flag lets the dots run across line breaks in the message.
    expect(practice.alert().message).toMatch(/<strong>60 %<.*celui de 100 % .* données de l'attestation de droits\./s);
    practice.host.press(button);
    expect([outcome.result, ...outcome.invoices.map(summary)]).toEqual(["Success", expected, expected]);
  });

  it("takes an equal rate, and an ALD that only ADRi knows, without a question", () => {
    const plain = () => attested("Non exonéré");
    // The first invoice compares 60 with 60, which isn't lower. The second has the full rate from
    // ADRi, so the attestation, which knows of no ALD, isn't consulted and can't raise a question
    // about it.
    const invoices = [afterADRi(withText(plain()), 100), afterADRi(withText(plain(), [ald(11)]), 10100)];
    expect(rated(...invoices)).toEqual(["100: 60/0", "10100: 100/4"]);
  });
});
