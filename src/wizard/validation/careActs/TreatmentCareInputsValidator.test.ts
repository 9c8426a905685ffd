/*
 * Enters acts with one or more odd values in a simulated practice, validates them, and compares
 * the titles of the dialogs that follow. The helpers below prescribe an act, overwrite its values,
 * and run the validator with a restart, so that pressing a button carries on to the next outcome.
 * Besides plain refusals, the tests cover what validation writes on the act and prescription:
 * ratios, forcings, dropped agreements and the relation to the ALD. The practice's tables are
 * shared by the helpers and changed by several tests, and are therefore rebuilt before each one.
 */
import { beforeEach, describe, expect, it, vi } from "vitest";
import { Ratio } from "../../../codes/acts/Ratio.js";
import { CmuOrAmeType } from "../../../codes/amc/CmuOrAmeType.js";
import { RiskType } from "../../../codes/amo/RiskType.js";
import { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { CareDurationType } from "../../../codes/prescriptions/CareDurationType.js";
import { CareLocationType } from "../../../codes/prescriptions/CareLocationType.js";
import { InvoiceStepMode } from "../../../codes/prescriptions/InvoiceStepMode.js";
import { PrescriptionValidationInputsMode as Mode } from "../../../codes/prescriptions/PrescriptionValidationInputsMode.js";
import { last } from "../../../foundation/lists/elements.js";
import { InvoiceStepContext } from "../../../invoicing/contexts/wizardRun/InvoiceStepContext.js";
import { day } from "../../../records/acts/acts.fixture.js";
import { attestationSupport, rightsOfYear } from "../../../records/amc/amcSupports.fixture.js";
import { BDK } from "../../../records/people/medicalFile/BDK.js";
import type { TreatmentCare } from "../../../records/prescriptions/cares/TreatmentCare.js";
import { TreatmentCareAgreement } from "../../../records/prescriptions/cares/TreatmentCareAgreement.js";
import { rowOf } from "../../../rules/amo/controls/controls.fixture.js";
import { openPractice } from "../../../simulation/practice/practice.fixture.js";
import { type Practice, prescribed, screen } from "../treatments/validators.fixture.js";
import { TreatmentCareInputsValidator } from "./TreatmentCareInputsValidator.js";

type Options = Parameters<Practice["prescribe"]>[1];
type Subject = Awaited<ReturnType<typeof prescribed>>;

const { Cabinet } = CareLocationType;
/**
 * The flag has to be off: with it on, validation may put the ratio back to automatic, as the test
 * of ratios shows for Ratio.Full.
 */
const free = { InvoicingRatio: Ratio.Free, AutomaticInvoicingRatio: false };
const assessment = (values: Partial<BDK> = {}) => ({ BDK: Object.assign(new BDK(), values) });
const withAme = (type: CmuOrAmeType): Options => ({
  values: { AmcSupport: attestationSupport({ CmuOrAmeType: type, ...rightsOfYear(2021) }) },
});

let p: Practice;
// Tests remove rows and change limits in the practice, which would otherwise leak into the next
// test.
beforeEach(() => {
  p = openPractice();
});

/**
 * The values are laid over the act once it is prescribed, so a null or an empty text replaces what
 * the prescription had filled in.
 */
async function given(act: string, values: Partial<TreatmentCare> = {}, options?: Options) {
  const subject = await prescribed(p, { "08:00": [act] }, options);
  Object.assign(subject.care, values);
  return subject;
}

function validate({ care, treatment, prescription }: Subject, mode = Mode.stepValidation, withNote = false) {
  const seen = screen();
  const validator = new TreatmentCareInputsValidator(mode, p.editingContext, withNote);
  // Passes itself as the restart. After an answer the whole validation runs again, and its outcome
  // joins the same list.
  const run = () => validator.validate(care, treatment, prescription, run, seen.callback);
  run();
  return seen;
}

const outcome = (subject: Subject) => validate(subject).outcomes().join();

describe("the entries of an act", () => {
  const atOffice = { location: Cabinet };
  // A function, so that each row below gets a support of its own.
  const ameB = () => withAme(CmuOrAmeType.AmeB);
  const ameC = () => withAme(CmuOrAmeType.AmeC);

  // Each row gives the act, the values laid over it, the one expected title, a part of the
  // message, and options. Rows with two faults show which check comes first: the first lacks both
  // the BDK's date and the hour, and the date is reported. Likewise qualifier F at the office is
  // refused for its missing amount, and for the place only once 5 is entered. Neighbouring "valid"
  // rows mark the limits: under AmeB, G passes where E is refused; under AmeC, E passes where N is
  // refused.
  it.each<[act: string, values: Partial<TreatmentCare>, title: string, text: string, options?: Options]>([
    ["IM", { ...assessment(), Hour: null }, "Date du BDK requise", ""],
    ["IM", assessment({ InvoicingDate: day("01/03/2021"), Type: null }), "Type de BDK requis", ""],
    ["IM", { ...assessment({ InvoicingDate: day("01/03/2021") }), Hour: null }, "Heure de passage requise", "bilan"],
    ["IM", { Hour: null }, "Heure de passage requise", "n° 1</strong> pour l'acte <strong>IM (AMI 1)</strong>."],
    ["IM", { Hour: null, ngap: null }, "Heure de passage requise", "n° 1</strong>.\n\nSinon"],
    ["IM", { Hour: null }, "valid", "", { treatment: { CareDurationType: CareDurationType.Rdvs } }],
    ["IM", { ngap: null }, "Acte NGAP requis", "indiqué pour l'acte saisi à 08:00."],
    ["IM", { AllowanceCode: "" }, "Code Prestation requis", ""],
    ["IM", { AllowanceCode: "IK" }, "Code Prestation interdit", "« IK »"],
    ["IFI", {}, "Acte incompatible avec le lieu d'exécution", "<strong>Domicile non facturé</strong>", atOffice],
    ["AMI 0", {}, "Coefficient requis", ""],
    ["HN 2", {}, "Coefficient incorrect", "HN, le coefficient de l'acte saisi à 08:00 doit"],
    [
      "MAU 1",
      { IncreaseCode: "F" },
      "Majoration incompatible",
      "« Dimanche et jours fériés » n'est pas compatible avec la prestation « MAU » saisie à 08:00.",
    ],
    [
      "HN",
      { InvoicingRatio: Ratio.Full, AutomaticInvoicingRatio: false },
      "Règle de facturation incompatible",
      "« Automatique »",
    ],
    ["BSA", { ...free, CostQualifier: "E" }, "Qualificatif de dépense incompatible", "forcée à « Ne pas facturer »"],
    [
      "IM",
      { ...free, ExcessAmount: 12.5 },
      "Dépassement d'honoraires incompatible",
      "« Gratuit ».\n\nVeuillez enlever le montant du dépassement d'honoraire de 12.50 €.",
    ],
    ["HN", { CostQualifier: "E" }, "Qualificatif de dépense incompatible", "« E : exigence particulière du patient »"],
    ["HN", { CostQualifier: "N", ExcessAmount: 0 }, "Montant des honoraires requis", ""],
    ["HN", { CostQualifier: "N" }, "valid", ""],
    [
      "IM",
      { CostQualifier: "F" },
      "Montant du dépassement requis",
      "<strong>DD (F)</strong> de l'acte <strong>IM (AMI 1)</strong> saisi à <strong>08:00</strong>.",
      atOffice,
    ],
    ["IM", { CostQualifier: "G", ExcessAmount: 5 }, "Montant du dépassement erroné", ""],
    ["IM", { ExcessAmount: 5 }, "valid", ""],
    ["IM", { CostQualifier: "D" }, "Qualificatif de dépense non autorisé", " n'est pas autorisé."],
    [
      "IM",
      { CostQualifier: "F", ExcessAmount: 5 },
      "Qualificatif de dépense incompatible avec le lieu d'exécution",
      "<strong>Cabinet</strong>",
      atOffice,
    ],
    ["HN", {}, "Acte HN interdit", "", ameB()],
    ["IM", { ExcessAmount: 5 }, "Montant du dépassement interdit", "", ameB()],
    ["IM", { CostQualifier: "E", ExcessAmount: 5 }, "Qualificatif de dépense non autorisé", "AME de base.", ameB()],
    ["IM", { CostQualifier: "G" }, "valid", "", ameB()],
    ["IM", { CostQualifier: "N" }, "Qualificatif de dépense non autorisé", "AME complémentaire.", ameC()],
    ["IM", { CostQualifier: "E", ExcessAmount: 5 }, "valid", "", ameC()],
    ["IM", { AllowanceCode: "AIS" }, "Code Prestation saisi différent de celui de l'acte NGAP", ""],
    ["IM", { IfdCode: "" }, "Type d'indemnité forfaitaire non précisé", ""],
    ["IM", { IfdCode: "" }, "valid", "", atOffice],
    ["IM", { ExtraVisitCount: -1 }, "Nombre de visites supplémentaires négatif.", ""],
    ["IFI", { Counting: 2 }, "Valeur du nombre de passages des soins incorrecte.", ""],
    ["IM", { Counting: null }, "Nombre de passages de soins requis", ""],
    ["IM", { Counting: -1 }, "Nombre de passages de soins négatif", ""],
  ])("%#: %s", async (act, values, title, text, options = {}) => {
    const seen = validate(await given(act, values, options));
    // Compares the whole list, so a second dialog or a further outcome would fail the row too.
    expect(seen.outcomes()).toEqual([title]);
    // A valid act has no message; the empty text stands in for it, and the rows that expect
    // "valid" look for an empty part.
    expect(seen.message() ?? "").toContain(text);
  });

  it("need no hour for a physiotherapist", async () => {
    const subject = await given("IM", { Hour: null });
    // Changed after the act is prescribed, so the speciality is read at validation. The same act
    // without an hour is refused in the table above.
    p.config.specialityCode = SpecialityCode.MasseurKine;
    expect(outcome(subject)).toBe("valid");
  });

  it.each([
    [CareLocationType.Domicile, "valid"],
    [Cabinet, "Nombre de visites supplémentaires incohérent."],
    [CareLocationType.None, "Nombre de visites supplémentaires incohérent."],
  ])("with extra visits at place %i: %s", async (CareLocation, expected) => {
    // The two visits stay below the act's count of 3, which leaves the place of care as the only
    // thing that differs between the rows.
    p.addAct("PERF", { AmoSupportedExtraVisitCount: 3 });
    expect(outcome(await given("PERF", { ExtraVisitCount: 2 }, { treatment: { CareLocation } }))).toBe(expected);
  });

  it("may have an increase only with a row of table 4, but a package always has its night", async () => {
    // Leaves the row of IFA alone, so AMI has none and its night increase can't be checked. BSA
    // then passes with the very same table.
    p.editingContext.allowanceDiverses = [rowOf(p.editingContext.allowanceDiverses, "IFA")];
    expect(outcome(await given("IM", { IncreaseCode: "N" }))).toBe(
      "Données manquantes pour la prestation « AMI » (table SV 4)",
    );
    expect(outcome(await given("BSA", { IncreaseCode: "N" }))).toBe("valid");
  });

  it("name a flat travel allowance as their IFD", async () => {
    p.addAct("ODD", { IfdCode: "MAU" });
    // The pattern wants the code MAU in bold and, after it, a bold label that starts with "24 - ".
    expect(validate(await given("ODD")).message()).toMatch(/<strong>MAU<.*<strong>24 - /);
  });

  // Neither side always wins. Full with the flag on becomes Automatic, but NotToInvoice stays and
  // turns the flag off. Automatic turns the flag on, and Free with the flag off is left alone.
  it.each([
    [Ratio.Full, true, Ratio.Automatic, true],
    [Ratio.NotToInvoice, true, Ratio.NotToInvoice, false],
    [Ratio.Automatic, false, Ratio.Automatic, true],
    [Ratio.Free, false, Ratio.Free, false],
  ])("make ratio %s and the automatic flag %s agree", async (ratio, flag, InvoicingRatio, AutomaticInvoicingRatio) => {
    const subject = await given("IM", { InvoicingRatio: ratio, AutomaticInvoicingRatio: flag });
    // Run for its effect on the act; the outcome doesn't matter here.
    validate(subject);
    expect(subject.care).toMatchObject({ InvoicingRatio, AutomaticInvoicingRatio });
  });

  // The note depends on the failure and on the mode: AIS gets it when saving but not when
  // invoicing, and a zero count goes without it when saving. A row without a message would give
  // undefined, not false, so each row must really fail validation.
  it.each<[Partial<TreatmentCare>, Mode, boolean]>([
    [{ ngap: null }, Mode.forInvoicing, true],
    [{ IfdCode: "" }, Mode.forInvoicing, true],
    [{ AllowanceCode: "AIS" }, Mode.forSaving, true],
    [{ AllowanceCode: "AIS" }, Mode.forInvoicing, false],
    [{ Counting: 0 }, Mode.forSaving, false],
  ])("with %j in mode %i get the note: %s", async (values, mode, hasNote) => {
    expect(
      validate(await given("IM", values), mode, true)
        .message()
        ?.includes("Cela concerne"),
    ).toBe(hasNote);
  });

  it("lose an agreement that isn't required, once they are valid", async () => {
    const subject = await given("IM", {
      TreatmentCareAgreement: new TreatmentCareAgreement(),
      TreatmentCareAgreementId: "A",
      Counting: 0,
    });
    // The count of 0 makes this run fail, so the agreement has to survive it.
    validate(subject);
    // Now the act is valid, but the agreement is required and stays. The assignment changes the
    // same act that the subject holds.
    validate({ ...subject, care: Object.assign(subject.care, { Counting: 1, AgreementRequired: true }) });
    expect(subject.care.TreatmentCareAgreementId).toBe("A");
    subject.care.AgreementRequired = false;
    // Valid and no longer required: this run clears both the agreement and its id.
    validate(subject);
    expect(subject.care).toMatchObject({ TreatmentCareAgreement: null, TreatmentCareAgreementId: null });
  });
});

// The wizard's context takes the place of both the mode and the editing context, and there is no
// restart. Closing the message with "Ok" must tell the wizard that the entry isn't valid.
it("hands a missing HN fee back to a phone's wizard", async () => {
  const { care, treatment, prescription } = await given("HN", { ExcessAmount: null });
  const wizard = Object.assign(new InvoiceStepContext(InvoiceStepMode.InvoicingNewPrescription), {
    treatmentEditingContext: p.editingContext,
  });
  const closed: boolean[] = [];
  new TreatmentCareInputsValidator(wizard).validate(care, treatment, prescription, null, (result) =>
    result.showInvalidMsgBox((isValid) => closed.push(isValid)),
  );
  p.host.press("Ok");
  expect(closed).toEqual([false]);
});

it("opens the first empty fee cell of a page's grid, and then reports the failure", async () => {
  const cell = (textContent: string) => ({ textContent, click: vi.fn() });
  // One filled cell, one with just a space and one empty. The space counts as empty, and the
  // search stops there, hence the clicks 0, 1, 0.
  const fees = ["12.00 €", " ", ""].map(cell);
  // The fee is the second child of its row, in line with "Montant", the second heading.
  const rows = fees.map((fee) => ({ children: [cell(""), fee] }));
  // Answers by the end of the selector: the headings for one that ends in "th", the rows for
  // anything else.
  const grid = { querySelectorAll: (part: string) => (part.endsWith("th") ? ["Acte", "Montant"].map(cell) : rows) };
  vi.stubGlobal("document", { querySelectorAll: () => [grid] });

  const seen = validate(await given("HN", { ExcessAmount: null }));
  // The cell opens when the message is closed, and the callback then gets its silent end.
  p.host.press("Ok");
  expect(fees.map(({ click }) => click.mock.calls.length)).toEqual([0, 1, 0]);
  expect(seen.outcomes()).toEqual(["Montant des honoraires requis", "silent"]);
});

describe("forcings", () => {
  it.each([
    ["Oui", "valid", true],
    ["Non", "silent", undefined],
  ])("ask for a coefficient out of bounds: %s", async (button, end, forcing) => {
    // PLU is an AMI 4, so a maximum of 3 puts its coefficient out of bounds. "Oui" stores the
    // forcing and the restarted run passes; "Non" ends the run and stores nothing.
    rowOf(p.editingContext.allowanceDiverses, "AMI").CoeffMaximumValue = 3;
    const subject = await given("PLU");
    const seen = validate(subject);
    p.host.press(button);
    expect(seen.outcomes()).toEqual(["Coefficient incompatible avec la prestation", end]);
    expect(subject.care.CoefficientForcing).toBe(forcing);
  });

  // Both the act's code and its IFD are unapproved here. The forcings are set without a dialog, so
  // the sole outcome is "valid".
  it("take unapproved codes without a word, and answer once", async () => {
    for (const code of ["AMI", "IFA"]) rowOf(p.editingContext.allowanceSpecialities, code).IsCdcSv = false;
    const subject = await given("IM");
    expect(validate(subject).outcomes()).toEqual(["valid"]);
    expect(subject.care).toMatchObject({ AllowanceForcing: true, IfdCodeForcing: true });
    // Even without a question, the forcings count as a change to the prescription.
    expect(subject.prescription.medicalObjectUpdatedForSavingToServer).toBe(true);
  });

  it("remember the quotation that the user keeps despite the patient's age", async () => {
    const subject = await given("NUR1", {}, { patient: p.patient({ Birthday: "01/01/1930" }) });
    // Cancelling remembers nothing, which is why the next validation puts the same question. When
    // invoicing, the cancel comes with a title, whereas in a wizard step it ends silently.
    const cancelled = validate(subject, Mode.forInvoicing);
    p.host.press("Annuler");
    expect(cancelled.outcomes()).toEqual(["Patient trop âgé", "Opération annulée"]);

    const kept = validate(subject);
    p.host.press("Continuer quand même");
    expect(kept.outcomes()).toEqual(["Patient trop âgé", "valid"]);
    // What is remembered is the quotation "AIS 3", kept on the prescription. It lets the restarted
    // run pass without asking again.
    expect(subject.prescription.askedAndAcceptedNgapForcingForAge).toEqual(["AIS 3"]);
  });

  // The table is emptied after the act is prescribed, so the gap first shows during validation. It
  // must come out as a message and not as an exception.
  it("answer with the error when the tables lack what the age control needs", async () => {
    const subject = await given("NUR1");
    p.editingContext.allowanceBeneficiaries = [];
    expect(validate(subject).message()).toContain("Les informations bénéficiaire de la prestation BSA");
  });
});

describe("the relation to the ALD", () => {
  // The ALD is declared and its forcing given, which closes the prescription's own questions and
  // leaves the one about the act.
  const ofAld = { values: { PrescriptionAld: true, AldForcing: true } };

  // "Non" and "Annuler" both leave the act unrelated. They differ in the end: the first lets the
  // run go on to "valid", the second breaks it off.
  it.each([
    ["Acte en rapport avec l'ALD", "valid", true],
    ["Non", "valid", false],
    ["Annuler", "silent", false],
  ])("is asked for an act: %s", async (button, end, isRelated) => {
    const subject = await given("IM", { AldQuestionAsked: false }, ofAld);
    const seen = validate(subject);
    expect(seen.message()).toMatch(/^L'acte <strong>IM<\/strong> saisi à <strong>08:00<\/strong> est-il/);
    p.host.press(button);
    expect(seen.outcomes()).toEqual(["Acte en rapport avec l'ALD ?", end]);
    expect(subject.care.AldRelated).toBe(isRelated);
  });

  // The related act is what opens the question about the prescription. After "Non" the act still
  // claims the relation, so the restarted run refuses it.
  it("is refused to an act once the prescription has none", async () => {
    const seen = validate(await given("IM", { AldRelated: true }));
    p.host.press("Non");
    expect(seen.outcomes()).toEqual(["Prescription ALD ?", "Rapport avec le protocole ALD impossible"]);
  });

  it("brings the offer of third paying when saving, for a disease only", async () => {
    const subject = await given("IM", { AldRelated: true }, ofAld);
    expect(last(validate(subject, Mode.forSaving).outcomes())).toBe("Tiers-payant AMO ?");
    // The offer above was left unanswered, so no asked flag explains the silence. Maternity would
    // be a ground for third paying, but the validator of an act doesn't raise it for that risk.
    subject.prescription.RiskType = RiskType.Maternity;
    expect(validate(subject, Mode.forSaving).outcomes()).toEqual(["valid"]);
  });
});
