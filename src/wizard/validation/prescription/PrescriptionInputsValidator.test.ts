/*
 * Exercises the validator through the prescription fixture, which enters a prescription and
 * gathers the outcome titles that reach the callback. One group runs the whole prescription in
 * saving and invoicing mode, others press the answers to questions, and the rest call single
 * steps. Outcomes add up over the runs of one entry, so a question and the result of its answer
 * appear one after the other in the expected lists. Expected texts take 15/03/2021 as the current
 * day.
 */
import { describe, expect, onTestFinished, test, vi } from "vitest";
import { CmuOrAmeType } from "../../../codes/amc/CmuOrAmeType.js";
import { ExemptionCode } from "../../../codes/amo/ExemptionCode.js";
import { RiskType } from "../../../codes/amo/RiskType.js";
import { eHadPsiadInvoicingMode } from "../../../codes/invoices/eHadPsiadInvoicingMode.js";
import { PrescriptionValidationInputsMode } from "../../../codes/prescriptions/PrescriptionValidationInputsMode.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { emptyDate } from "../../../foundation/dates/arithmetic.js";
import { first } from "../../../foundation/lists/elements.js";
import { day } from "../../../records/acts/acts.fixture.js";
import { attestationSupport, rightsOfYear } from "../../../records/amc/amcSupports.fixture.js";
import { aPrescriber } from "../../../records/people/people.fixture.js";
import { TreatmentCareAgreement } from "../../../records/prescriptions/cares/TreatmentCareAgreement.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import { TreatmentWorkAccident } from "../../../records/prescriptions/prescription/TreatmentWorkAccident.js";
import { anAmoSupport, aPatientWithCard, stored } from "../../../records/prescriptions/prescriptions.fixture.js";
import { chosenCard } from "../../../records/vitale/vitale.fixture.js";
import { NgapEditionViewModel } from "../../../services/edition/NgapEditionViewModel.js";
import { savingRun } from "../contexts.fixture.js";
import { NgapIncompatibilityWithCareSeriesInputsValidator } from "../ngap/NgapIncompatibilityWithCareSeriesInputsValidator.js";
import { outcomeOf } from "../treatments/validators.fixture.js";
import { PrescriptionInputsValidator } from "./PrescriptionInputsValidator.js";
import { type Entered, entered } from "./prescription.fixture.js";

const { forSaving, forInvoicing, stepValidation } = PrescriptionValidationInputsMode;
const { HorsNomenclature, HadSsiad, SV_Vitale, SV_Degraded } = SecureType;

/**
 * A plain object is merged into the prescription; a function gets the whole entry, for changes
 * deeper down such as in a treatment or the patient.
 */
type Change = Partial<Prescription> | ((entry: Entered) => unknown);

/**
 * Builds a new entry per call, so the changes of one run can't leak into the run of the other
 * mode.
 */
async function outcomeAfter(mode: PrescriptionValidationInputsMode, change: Change): Promise<string[]> {
  const entry = await entered(mode);
  if (typeof change === "function") change(entry);
  else Object.assign(entry.prescription, change);
  return entry.validate();
}

/**
 * The inner assign returns the prescription, from which the patient is then taken. Without a
 * patient the values would land on a throwaway object and the case would test nothing.
 */
const patientWith =
  (values: object): Change =>
  ({ prescription }) =>
    Object.assign(Object.assign(prescription, { AmoPayingThird: true }).Patient ?? {}, values);

/**
 * A work accident that passes as it stands, dated a month before the prescription; the values
 * given override its fields one at a time.
 */
const accident = (values: Partial<TreatmentWorkAccident>): Partial<Prescription> => ({
  RiskType: RiskType.WorkAccident,
  AmoPayingThird: true,
  TreatmentWorkAccident: Object.assign(
    new TreatmentWorkAccident(),
    { AccidentDate: day("01/02/2021"), AmoCode: "", AccidentNumber: "" },
    values,
  ),
});

describe("the whole prescription", () => {
  // Gaps that may stay open in a saved prescription but block an invoice. In the row for the work
  // accident, the spread keeps the risk and the third-party payment and then takes away the
  // accident record, so that only the missing date is left to report.
  test.each<[string, Change]>([
    ["valid", {}],
    ["Mode de facturation requis", { SecureType: null }],
    ["Date de naissance requise", patientWith({ Birthday: "" })],
    ["Rang de naissance requis", patientWith({ BirthRank: 0 })],
    ["N° de sécurité sociale requis", patientWith({ SocialSecurityNumber: "" })],
    ["N° de sécurité sociale invalide", patientWith({ SocialSecurityNumber: "255059912345600" })],
    ["Actes isolés ou en série ?", { IsolatedCare: null }],
    ["Prescripteur requis", { Prescriber: null, PrescriberId: null }],
    [
      "Identifiant du Prescripteur incomplet",
      { SecureType: SV_Degraded, Prescriber: aPrescriber({ InvoicingNumber: "1" }) },
    ],
    ["Date d'AVP requise", { PrivacyAccidentDate: null }],
    ["Date présumé de grossesse requise", { RiskType: RiskType.Maternity, AmoPayingThird: true }],
    ["Date d'AT requise", { ...accident({}), TreatmentWorkAccident: null }],
    ["Support AMO requis", { AmoSupport: null }],
    ["Données AMC requise en TP AMC", { AmcPayingThird: true }],
    ["Tiers-payant AMO requis", { AmoPayingThird: null }],
    ["Tiers-payant AMC requis", { AmcPayingThird: null }],
  ])("can be saved, where invoicing gives: %s", async (title, change) => {
    // A list with exactly one title also proves that the run stops at the first problem and
    // doesn't report the following ones.
    expect(await outcomeAfter(forInvoicing, change)).toEqual([title]);
    expect(await outcomeAfter(forSaving, change)).toEqual(["valid"]);
  });

  test.each<[string, Change]>([
    ["Mode de facturation invalide", { SecureType: SecureType.SV_Mobile }],
    ["Patient requis", { Patient: null }],
    ["Lecture de la Vitale requise", { SecureType: SV_Vitale }],
    ["Type de prescription requis", { Type: undefined }],
    ["Date de prescription incohérente", { PrescriptionDate: day("31/12/1949") }],
    ["Prescripteur requis", { PrescriberId: "abc" }],
    ["Date d'AVP requise", { PrivacyAccidentDate: emptyDate(), isPrivacyAccident: true }],
    ["Date d'accident de vie privée incohérente", { PrivacyAccidentDate: day("02/03/2021") }],
    ["Date présumée de grossesse incohérente", { RiskType: RiskType.Maternity, MaternityDate: day("02/03/2021") }],
    ["Code de l'organisme gestionnaire de l'AT invalide", accident({ AmoCode: "0175100012" })],
    ["valid", accident({})],
    [
      "Type de risque incohérent",
      { SecureType: SecureType.SV_Visite, Patient: aPatientWithCard({}, { AmoSupport: anAmoSupport("088350300") }) },
    ],
    [
      "AME de base impossible",
      {
        Patient: aPatientWithCard(),
        AmcSupport: attestationSupport({ CmuOrAmeType: CmuOrAmeType.AmeB, ...rightsOfYear(2021) }),
      },
    ],
    ["Traitement non saisi", ({ treatment }) => treatment.flagAsDeleted()],
    ["Durée incompatible avec « Actes isolés »", { IsolatedCare: true }],
  ])("gives in every mode, with the note once when invoicing: %s", async (title, change) => {
    // These problems block saving as well, unlike those of the table above.
    expect(await outcomeAfter(forSaving, change)).toEqual([title]);
    // Object changes go in while the entry is built, whereas functions need the finished entry and
    // are applied after it.
    const entry = await entered(forInvoicing, typeof change === "function" ? {} : change);
    if (typeof change === "function") change(entry);
    expect(await entry.validate()).toEqual([title]);
    // Splitting on the heading gives two parts only if it occurs exactly once; a note added twice
    // would give three.
    if (title !== "valid") expect(entry.message()?.split("<u>Note</u>")).toHaveLength(2);
  });

  test("a prescription of tomorrow passes the header when saving, but can't be invoiced", async () => {
    const tomorrow = { PrescriptionDate: day("16/03/2021") };
    const invoicing = await entered(forInvoicing, tomorrow);
    expect(await invoicing.validate()).toEqual(["Date de prescription incohérente"]);
    // The note from the prescription follows the message after a blank line.
    expect(invoicing.message()).toBe(
      "La date de prescription du 16/03/2021 ne peut pas être postérieure à la date du jour du 15/03/2021." +
        `\n\n${invoicing.prescription.getValidatorComplementaryMessageInfos()}`,
    );
    const saving = await entered(forSaving, tomorrow);
    // The care is moved along to 16/03 to 18/03, so that it doesn't begin before the prescription
    // and hide the result of the header check.
    Object.assign(saving.treatment, { CareBeginDate: day("16/03/2021"), CareEndDate: day("18/03/2021") });
    expect(await saving.validate()).toEqual(["valid"]);
  });

  test("refuses a missing prescription, and the modes of no run", async () => {
    const { prescription, validator, callback } = await entered();
    // The null check sits in the shared start of the steps, so it throws before a check or the
    // callback is reached.
    expect(() => validator.validateRisk(null as never, callback)).toThrow("_prescription");
    // This mode is neither saving nor invoicing, so validatePrescription refuses it at once with
    // an exception instead of reporting a failure.
    const ofStep = new PrescriptionInputsValidator(stepValidation, false);
    expect(() => ofStep.validatePrescription(prescription, callback)).toThrow("stepValidation");
  });

  test("is held to the rules over all its acts", async () => {
    const { validate, prescription, addAct, prescribe } = await entered();
    addAct("TC19", { Designation: "Test rapide" });
    // The treatments of a second prescription are appended, so the list that reaches the rules
    // holds the acts of both.
    prescription.Treatments.push(...(await prescribe({ "18:00": ["TC19"] }, { withCps: true })).Treatments);
    expect(await validate()).toEqual(["Acte TC19 incompatible avec d'autres actes"]);
  });

  test("an error in the rules over all acts ends as a failure that shows it", async () => {
    const { validate, message } = await entered();
    // The method is replaced on the prototype because the test has no hold on the instance that
    // the rules use.
    const spy = vi
      .spyOn(NgapIncompatibilityWithCareSeriesInputsValidator.prototype, "validate")
      .mockRejectedValue(new Error("no table"));
    // Registered before the assertions, so the real method comes back even if one of them fails;
    // otherwise the rejection would spread to later tests.
    onTestFinished(() => spy.mockRestore());
    expect(await validate()).toEqual(["Erreur « Error »"]);
    // The text of the error reaches the user's message, while the title above holds only its name.
    expect(message()).toContain("no table");
  });

  test("an agreement is checked, unless its act is deleted", async () => {
    // Two acts are entered so that one is left to validate after the first is deleted.
    const { treatment, validate } = await entered(forInvoicing, {}, { "08:00": ["AMI 1"], "18:00": ["AMI 2"] });
    const care = first(treatment.TreatmentCares);
    care.AgreementRequired = true;
    care.TreatmentCareAgreement = Object.assign(new TreatmentCareAgreement(), { agreementSent: true });
    expect(await validate()).not.toEqual(["valid"]);
    care.isDeleted = true;
    // Only the last outcome counts here, because the list still holds the failure of the first
    // run.
    expect((await validate()).at(-1)).toBe("valid");
  });
});

describe("questions", () => {
  // The free-care values belong to the AMO support, not to the prescription, so they are set once
  // the entry exists.
  const freeCare = async (SmgAmount: number, mode = forSaving) => {
    const entry = await entered(mode, { RiskType: RiskType.FreeCare, AmoPayingThird: true });
    Object.assign(entry.prescription.AmoSupport ?? {}, { SmgSupport: true, SmgAmount });
    return entry;
  };

  test("free care that is only saved must hold all the acts of its agreement", async () => {
    const question = "Tous les actes SMG saisis ?";
    const { prescription, validate, press, message } = await freeCare(125.5);
    await validate();
    // The amount is shown with two decimals: 125.5 becomes "125.50 €".
    expect(message()).toMatch(/^L'accord de prise en charge SMG d'un montant de 125\.50 €/);
    await press("Non");
    await validate();
    // The list covers both runs: the question, nothing more after "Non", the question again, then
    // success after "Oui". A refusal isn't remembered, so the next run asks afresh.
    expect(await press("Oui")).toEqual([question, "silent", question, "valid"]);
    expect(prescription.medicalObjectUpdatedForSavingToServer).toBe(true);
    // When invoicing, the same amount raises no question.
    expect(await (await freeCare(125.5, forInvoicing)).validate()).toEqual(["valid"]);
  });

  test.each([
    ["Oui", "valid"],
    ["Non", "Montant SMG à saisir"],
    ["Annuler", "silent"],
  ])("to an amount of zero, %s gives: %s", async (answer, outcome) => {
    // Zero leads to a question of its own: "Oui" accepts it, "Non" turns it into a failure and
    // "Annuler" just stops.
    const { validate, press } = await freeCare(0);
    await validate();
    expect(await press(answer)).toEqual(["Montant de prise en charge SMG nul ?", outcome]);
  });

  test.each([
    ["Supprimer les actes", "Actes à exécuter non saisis"],
    ["Annuler", "silent"],
  ])("outside the nomenclature, %s gives: %s", async (answer, outcome) => {
    // The answers about isolated care and the private accident are left out on purpose: outside
    // the nomenclature their absence must not block the run before the question about the acts.
    const { validate, press } = await entered(forInvoicing, {
      SecureType: HorsNomenclature,
      IsolatedCare: null,
      PrivacyAccidentDate: null,
    });
    await validate();
    // Once the acts are removed the run goes on and finds nothing left to carry out, hence the
    // second title.
    expect(await press(answer)).toEqual(["Suppression des actes issus de la nomenclature", outcome]);
  });

  test.each([
    ["Oui", "Qualifiant non saisi"],
    ["Non", "valid"],
  ])("to a missing prevention qualifier, %s gives: %s", async (answer, outcome) => {
    // A qualifier of a single space counts as missing. "Oui" leads to a failure with the same
    // title as the question, "Non" lets the prescription be saved without it.
    const { validate, press } = await entered(forSaving, { PreventionFlag: true, PreventionQualifier: " " });
    await validate();
    expect(await press(answer)).toEqual(["Qualifiant non saisi", outcome]);
  });

  test.each([
    ["Oui", "valid", true],
    ["Non", "valid", false],
    ["Annuler", "Opération annulée", undefined],
  ])("to the question for the SNCF's medical service, %s gives: %s", async (answer, outcome, isSncf) => {
    // Both fields are reset to unanswered, since an answer already given would leave nothing to
    // ask.
    const { prescription, validate, press } = await entered(forInvoicing, {
      SncfPrescriber: undefined,
      SncfPrescriberAsked: false,
    });
    // Stubbed so that the question comes up whatever the fixture's insurer and dates are; the test
    // is about the answers.
    vi.spyOn(prescription, "isAskingSncfPrescriberCoverage").mockReturnValue(true);
    await validate();
    expect(await press(answer)).toEqual(["Prescription du Service Médical SNCF ?", outcome]);
    // Cancelling must leave the field undefined, which is distinct from the false that "Non"
    // stores.
    expect(prescription.SncfPrescriber).toBe(isSncf);
  });

  test.each([
    ["Continuer, je forcerai la facturation", "valid"],
    ["Corriger", "silent"],
  ])("to acts that the risk doesn't allow, %s gives: %s", async (answer, outcome) => {
    // AMI 2 is given twice, and the alert below still names it once, in a sorted list.
    const visits = { "08:00": ["AMI 2"], "12:00": ["AMI 1"], "18:00": ["AMI 2"] };
    const { editingContext, validate, press, alert } = await entered(forSaving, {}, visits);
    // Makes the tables refuse any risk, so the test doesn't depend on real allowances.
    for (const row of editingContext.allowanceDiverses) row.isRiskTypeAllowed = () => false;
    // No outcome yet: this question is shown as an alert, and the callback is only called once an
    // answer is pressed.
    expect(await validate()).toEqual([]);
    expect(alert().title).toBe("Prise en charge Maladie incompatible");
    expect(alert().message).toContain("avec les actes <strong>AMI 1 (AMI 1) et AMI 2 (AMI 2)</strong>.");
    expect(await press(answer)).toEqual([outcome]);
  });

  test.each([
    ["Enregistrer", "valid"],
    ["Vérifier le traitement", "silent"],
  ])("to a renewal without its care-home supplement, %s gives: %s", async (answer, outcome) => {
    // The renewal marks a supplement that the new acts don't contain, and the alert quotes the
    // date of the earlier prescription.
    const renewal = { prescriptionToRenewEhpadSupplement: true, prescriptionToRenewDate: day("01/02/2021") };
    const { validate, press, alert } = await entered(forSaving, renewal);
    await validate();
    expect(alert().message).toContain("prescription du <strong>01/02/2021</strong>");
    expect(await press(answer)).toEqual([outcome]);
  });
});

describe("the secure type", () => {
  test.each([
    [{ IsHadSsiad: false }, "il n'est pas de type HAD-SSIAD."],
    [{ IsHadSsiad: true, HadInvoicingMode: null }, "il ne possède pas de mode de facturation HAD-SSIAD paramétré."],
    [{ IsHadSsiad: true, HadInvoicingMode: eHadPsiadInvoicingMode.None }, "HAD-SSIAD paramétré."],
  ])("home care drops the prescriber %j, and pays everything", async (values, reason) => {
    // Each row gives a different ground for refusing the prescriber: not of the home-care type, no
    // invoicing mode, or the mode None, which counts as none at all.
    const { prescription, callback, outcomes, alert } = await entered(forSaving, {
      SecureType: HadSsiad,
      Prescriber: aPrescriber(values),
    });
    // This step comes before the tables of acts are loaded.
    new PrescriptionInputsValidator(savingRun(), false).validateSecureType(prescription, callback);
    // The step passes in spite of the alert, which only informs the user of what was removed.
    expect(outcomes()).toEqual(["valid"]);
    expect(alert().message).toContain(reason);
    // The check changes the prescription itself: prescriber and AMC support go, and third-party
    // payment by the AMO is switched on.
    expect(prescription).toMatchObject({
      Prescriber: null,
      PrescriberId: null,
      AmoPayingThird: true,
      AmcSupport: null,
    });
    expect(prescription.AmoSupport?.AmoCoverageText).toBe("100 % toutes prestations");
  });

  test("an act of home care holds the prescription to that type, until it is deleted", async () => {
    const { prescription, treatment, validator, callback, outcomes } = await entered();
    const care = first(treatment.TreatmentCares);
    // The identifier is lowercased to show that the lookup of these articles ignores case.
    Object.assign(care.ngap ?? {}, { NgapArticleId: first(NgapEditionViewModel.notWithApArticleId).toLowerCase() });
    validator.validateSecureType(prescription, callback);
    care.isDeleted = true;
    validator.validateSecureType(prescription, callback);
    // Both runs report to the same callback: a failure while the act is there, success once it is
    // marked as deleted.
    expect(outcomes()).toEqual(["Mode de facturation HAD-SSIAD mal configuré", "valid"]);
  });
});

describe("the card", () => {
  // A card read the given number of minutes ago; 60,000 is the number of milliseconds in a minute.
  // The tests use 21 minutes for a card that is no longer at hand and 1 minute for one that still
  // is.
  const readAgo = (minutes: number) =>
    entered(forInvoicing, {
      SecureType: SV_Vitale,
      Patient: Object.assign(aPatientWithCard(), {
        VitaleRead: true,
        VitaleReadDate: new Date(Date.now() - minutes * 60_000),
      }),
    });

  test.each([
    ["Basculer en SV Visite", "valid", SecureType.SV_Visite],
    ["Annuler", "silent", SV_Vitale],
  ])("that is no longer at hand: %s", async (answer, outcome, type) => {
    const { prescription, validator, callback, press } = await readAgo(21);
    validator.validatePatient(prescription, callback);
    expect(await press(answer)).toEqual([outcome]);
    // Accepting the switch changes the secure type on the prescription; cancelling keeps the card
    // mode and gives no success.
    expect(prescription.SecureType).toBe(type);
  });

  test("must have shown its coverages", async () => {
    // A reading one minute old keeps the question about the card's age out of the way, so that the
    // missing rights are what gets reported.
    const { prescription, validator, callback, outcomes, message } = await readAgo(1);
    validator.validatePatient(prescription, callback);
    expect(message()).toContain(
      "lors de la lecture de la carte Vitale.\nLa lecture de la carte Vitale a été effectuée sans CPS.",
    );
    // Once the patient has a card with coverages, the same validator passes, so the failure left
    // nothing behind.
    prescription.Patient?.setVitale(chosenCard());
    validator.validatePatient(prescription, callback);
    expect(outcomes()).toEqual(["Absence de droits Vitale", "valid"]);
  });

  test("is read again unless it was read today", async () => {
    // The entry itself isn't used; the dates below are judged against the current day of
    // 15/03/2021.
    await entered();
    const { needVitaleTodayRead } = PrescriptionInputsValidator;
    // The calendar day decides, not a span of hours: 18:00 today needs no new reading, 23:00
    // yesterday does, and so does a missing date.
    const reads = [new Date(2021, 2, 15, 18), new Date(2021, 2, 14, 23), null];
    expect(reads.map((RightDate) => needVitaleTodayRead(true, false, { RightDate }))).toEqual([false, true, true]);
    // With the first argument false no reading is asked for, even if no date is known.
    expect(needVitaleTodayRead(false, false, {})).toBe(false);
    expect(needVitaleTodayRead(false, true, null)).toBe(false);
  });
});

describe("a corrected header", () => {
  // Sets up a request for an agreement on the first act, then validates the header as if the user
  // had just changed it from the previous values given. Since the prescription is dated
  // 01/03/2021, passing that date stands for no change, and 28/02/2021 for a corrected one.
  async function correct(previousDate: string, isOtherPrescriber: boolean, careValues = {}) {
    const entry = await entered();
    const { prescription, treatment, validator, callback } = entry;
    const agreement = Object.assign(new TreatmentCareAgreement(), stored("agreement-1"), {
      SendDate: day("01/03/2021"),
    });
    const care = Object.assign(
      first(treatment.TreatmentCares),
      { AgreementRequired: true, TreatmentCareAgreement: agreement },
      careValues,
    );
    // A different Id is what makes it another prescriber; otherwise the very same object is
    // passed, meaning unchanged.
    const previous = isOtherPrescriber ? aPrescriber({ Id: "other" }) : prescription.Prescriber;
    validator.validatePrescriptionHeader(prescription, day(previousDate), previous, callback, false);
    return { ...entry, care };
  }

  // The three rows cover the date alone, the prescriber alone and both, each with its own wording;
  // the last one joins the two with "ni".
  test.each([
    ["28/02/2021", false, "la date de prescription en indiquant le <strong>01/03/2021</strong>."],
    ["01/03/2021", true, "<strong>pas</strong> au nouveau prescripteur indiqué."],
    ["28/02/2021", true, "<strong>ni</strong> à la nouvelle date de prescription <strong>ni</strong>"],
  ])("no longer matches the request for an agreement (%s, %s)", async (date, isOther, text) => {
    expect((await correct(date, isOther)).message()).toContain(text);
  });

  test.each([
    ["Supprimer cette demande pour la ré-établir", "valid", false],
    ["Conserver la demande existante", "valid", true],
    ["Annuler", "silent", true],
  ])("%s gives: %s", async (answer, outcome, isKept) => {
    const { care, press } = await correct("28/02/2021", false);
    expect(await press(answer)).toEqual(["Demande d'accord préalable faussée ?", outcome]);
    // Only deleting clears the request on the act. Keeping it also passes, and cancelling leaves
    // it as it was.
    expect(care.TreatmentCareAgreement !== null).toBe(isKept);
  });

  test("doesn't matter to a deleted act, and an unchanged one to none", async () => {
    // Date and prescriber both changed here, so the deletion of the act alone explains the
    // success.
    expect((await correct("28/02/2021", true, { isDeleted: true })).outcomes()).toEqual(["valid"]);
    expect((await correct("01/03/2021", false)).outcomes()).toEqual(["valid"]);
  });
});

// Calls the step methods one after the other on one prescription and changes it in between.
// Nothing is awaited, so this also relies on these steps reporting before they return.
test("the steps check what their own screen enters, and no more", async () => {
  // A null code, in place of the helper's default, leaves the accident step something to ask.
  const { prescription, validator } = await entered(forInvoicing, {
    ...accident({ AmoCode: null }),
    SncfPrescriber: null,
  });
  const outcomes: string[] = [];
  const note = (result: Parameters<typeof outcomeOf>[0]) => outcomes.push(outcomeOf(result));
  // Passes although the accident isn't complete, because that belongs to validateWorkAccident,
  // which reports it next.
  validator.validateRisk(prescription, note, false);
  validator.validateWorkAccident(prescription, note);
  validator.validateSncfPrescriberAsk(prescription, note);
  // An ordinary disease with a specific exemption code, a pair that the care type step forbids.
  Object.assign(prescription, { RiskType: RiskType.Disease, SpecificExemptionCode: ExemptionCode.Specific });
  validator.validateAmoSupportedCareType(prescription, note);
  // Free care combined with AMC third-party payment, so that the payment step has a conflict to
  // report.
  Object.assign(prescription, {
    RiskType: RiskType.FreeCare,
    AmcPayingThird: true,
    SecureType: SecureType.SV_Desynchro,
  });
  validator.validateThirdPaying(prescription, note);
  prescription.RiskType = RiskType.None;
  validator.validateRiskType(prescription, note);
  expect(outcomes).toEqual([
    "valid",
    "Organisme gestionnaire de l'AT présent ?",
    "Réponse requise",
    "Exonération interdite",
    "Tiers-payant AMC impossible en SMG",
    "Type de risque requis",
  ]);
});
