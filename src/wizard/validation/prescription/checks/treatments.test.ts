/*
 * Exercises the checks on one treatment of a prescription: the hours of its acts, calendar dates
 * against a duration in acts, the rules of its own screen and the planning of a physiotherapist.
 * The tests build a complete entry with entered(), change its treatment in place, then run
 * validateStep or the whole validate() and compare outcome titles. Outcomes pile up on the entry's
 * screen, so a second validation shows as the last element or as a longer list. Only the closing
 * table leaves this path and hands a treatment and a config straight to checkKinePlanning.
 */
import { describe, expect, test } from "vitest";
import { SpecialityCode } from "../../../../codes/people/professionals/SpecialityCode.js";
import { CareDurationType } from "../../../../codes/prescriptions/CareDurationType.js";
import { CareIntervalType } from "../../../../codes/prescriptions/CareIntervalType.js";
import { PrescriptionValidationInputsMode } from "../../../../codes/prescriptions/PrescriptionValidationInputsMode.js";
import { first, last } from "../../../../foundation/lists/elements.js";
import { buildWithProperties } from "../../../../foundation/model/Prototype.js";
import { sortMax } from "../../../../foundation/objects/Values.js";
import { day } from "../../../../records/acts/acts.fixture.js";
import { BDK } from "../../../../records/people/medicalFile/BDK.js";
import { aCare, anInterval, aTreatment } from "../../../../records/prescriptions/prescriptions.fixture.js";
import { Treatment } from "../../../../records/prescriptions/treatments/Treatment.js";
import { TreatmentIntervalConfig } from "../../../../records/prescriptions/treatments/TreatmentIntervalConfig.js";
import { InvoicingParameter } from "../../../../records/settings/InvoicingParameter.js";
import { success } from "../../../../services/popups/inputsValidation.js";
import { hour } from "../../../../simulation/practice/practice.fixture.js";
import { savingRun } from "../../contexts.fixture.js";
import { outcomeOf } from "../../treatments/validators.fixture.js";
import { PrescriptionInputsValidator } from "../PrescriptionInputsValidator.js";
import { type Entered, entered } from "../prescription.fixture.js";
import { checkKinePlanning } from "./treatmentStep.js";

const { forSaving, forInvoicing } = PrescriptionValidationInputsMode;

/**
 * Reads the outcome right after the call, so it suits checks that answer within the same turn.
 * While a question is still open it returns the outcome of an earlier run, or undefined if there
 * was none. The interval config is built anew from the treatment at each call, so changes made to
 * the treatment beforehand are seen.
 */
function validateStep(
  { prescription, treatment, validator, callback, outcomes }: Entered,
  stored: Treatment | null = null,
) {
  validator.validateTreatment(
    treatment,
    stored,
    prescription,
    new TreatmentIntervalConfig(prescription, treatment),
    callback,
  );
  return outcomes().at(-1);
}

describe("the hours of the acts", () => {
  async function enteredAt(...hours: string[]) {
    // All acts are first prescribed at one hour and get their real hours afterwards. The visits
    // are keyed by hour, so the same hour entered twice with another between, such as 08:00,
    // 20:00, 08:00, couldn't be written as keys.
    const entry = await entered(forSaving, {}, { "06:00": hours.map((_, i) => `AMI ${i + 1}`) });
    // The client lists still hold what the treatment was built with.
    entry.treatment.actes = [];
    for (const [i, care] of entry.treatment.TreatmentCares.entries()) care.Hour = hour(hours[i] ?? "");
    return entry;
  }

  // The gaps between successive acts are added up, modulo a day. 17:00, 08:00, 08:00 gives 15 h +
  // 0 h and passes; 08:00, 20:00, 08:00 gives 12 h + 12 h, a full day, and is refused.
  test.each([
    [["08:00", "12:00", "18:00"], "valid"],
    [["17:00", "08:00", "08:00"], "valid"],
    [["08:00", "20:00", "08:00"], "Horaires incohérents"],
  ])("%j: %s", async (hours, outcome) => {
    expect(validateStep(await enteredAt(...hours))).toBe(outcome);
  });

  test("don't count for a deleted act", async () => {
    // With the third act the gaps are 10 h + 18 h = 28 h, too long for one round. Without it only
    // the 10 h from 08:00 to 18:00 remain.
    const { treatment, validate } = await enteredAt("08:00", "18:00", "12:00");
    await validate();
    last(treatment.TreatmentCares).isDeleted = true;
    expect(await validate()).toEqual(["Horaires incohérents", "valid"]);
  });
});

describe("ten acts, two a day, on calendar dates", () => {
  async function onDates(
    days: number[],
    visits: Record<string, string[]> = { "08:00": ["AMI 1"], "18:00": ["AMI 2"] },
  ) {
    const entry = await entered(forSaving, {}, visits);
    const dates = days.map((n) => anInterval(CareIntervalType.CalendarDates, { PassingDate: new Date(2021, 2, n) }));
    // A deleted interval of another type stands first in the list, so the check must filter before
    // it looks at the type of the first interval.
    const replaced = anInterval(CareIntervalType.AllDays, { isDeleted: true });
    Object.assign(entry.treatment, {
      CareDurationType: CareDurationType.Acts,
      CareDuration: 10,
      CareEndDate: new Date(2021, 2, Math.max(...days)),
      CareOnPublicHoliday: true,
      TreatmentIntervals: [replaced, ...dates],
    });
    return entry;
  }

  test("need five of them", async () => {
    // Four dates at two acts a day hold 8 acts, the duration offered as the alternative to
    // choosing 10 / 2 = 5 dates. Six dates would hold 12.
    const four = await onDates([1, 2, 3, 4]);
    expect(validateStep(four)).toBe("Nombre de dates de passage incohérent");
    expect(four.message()).toContain(
      "à raison de 2 actes par jour.\n\nVeuillez sélectionner 5 dates de passage ou indiquer une durée de 8 actes.",
    );
    const six = await onDates([1, 2, 3, 4, 5, 6]);
    expect(validateStep(six)).toBe("Durée incohérente");
    expect(six.message()).toContain("une durée de 12 actes ou ne sélectionner que 5 dates de passage.");
    expect(validateStep(await onDates([1, 2, 3, 4, 5]))).toBe("valid");
  });

  // An evening start puts one act on the first date and the morning act on the day after. For 10
  // acts the fewest dates are 5 - 1 = 4 and the most 1 + ceil(9 / 2) = 6; for 5 acts the range is
  // 3 - 1 = 2 to 1 + ceil(4 / 2) = 3.
  test.each([
    [10, [4, 5, 6]],
    [6, [2, 3, 4]],
    [5, [2, 3]],
    [3, [1, 2]],
  ])("beginning in the evening, %i acts fit %j dates", async (CareDuration, fitting) => {
    // Each count gets an entry of its own, so the parallel runs don't share a treatment.
    // Promise.all keeps the order of the counts, which the filter by index below relies on.
    const isFitting = async (count: number) => {
      const days = Array.from({ length: count }, (_, i) => i + 1);
      const entry = await onDates(days, { "18:00": ["AMI 1"], "08:00": ["AMI 2"] });
      Object.assign(entry.treatment, { CareDuration });
      return validateStep(entry) === "valid";
    };
    const counts = [1, 2, 3, 4, 5, 6, 7];
    const answers = await Promise.all(counts.map(isFitting));
    expect(counts.filter((_, i) => answers[i])).toEqual(fitting);
  });

  test("keep their order of entry when they are refused", async () => {
    // Three dates at two acts a day hold 6 of the 10 acts, so the refusal comes from the last
    // check, after the rhythm check has had its chance to sort the dates.
    const entry = await onDates([2, 1, 3]);
    entry.treatment.CareOnPublicHoliday = false;
    entry.server.mocks.push({ filter: ({ url }) => /holiday/i.test(url), response: () => ({ Data: [] }) });
    // A copy is needed because the list is sorted and restored in place; the same reference would
    // equal itself whatever happened.
    const before = [...entry.treatment.TreatmentIntervals];
    expect(validateStep(entry)).toBe("Nombre de dates de passage incohérent");
    expect([...entry.treatment.TreatmentIntervals]).toEqual(before);
  });
});

describe("the treatment's own screen", () => {
  // 06/03/2021 is a Saturday and 07/03/2021 a Sunday. The last row breaks both the day and the
  // hour, and expects the message about the day.
  test.each([
    ["06/03/2021", "08:00", undefined],
    ["06/03/2021", "07:30", "le 1er acte doit être exécuté à partir de 08:00."],
    ["07/03/2021", "07:30", "La date de début du traitement du 07/03/2021 n'est pas un Samedi."],
  ])("grants the Saturday increase on %s at %s, or says: %s", async (begin, time, text) => {
    const entry = await entered(forSaving, {}, { [time]: ["AMI 1"] });
    const period = { CareBeginDate: day(begin), CareEndDate: day(begin), CareDuration: 1 };
    Object.assign(entry.treatment, period, { IncreaseOnFirstSaturday: true, CareOnPublicHoliday: true });
    expect(validateStep(entry)).toBe(text ? "Majoration pour appel d'urgence impossible" : "valid");
    expect(entry.message() ?? "").toContain(text ?? "");
  });

  // The same empty planning passes when saving and is refused when invoicing. The missing hour
  // raises nothing by itself, since the check on the order of hours skips a duration in
  // appointments.
  test.each([
    [forSaving, "valid"],
    [forInvoicing, "Aucune séance planifiée"],
  ])("in mode %i, sessions without hours and without dates give: %s", async (mode, outcome) => {
    const entry = await entered(mode);
    entry.treatment.CareDurationType = CareDurationType.Rdvs;
    first(entry.treatment.TreatmentCares).Hour = null;
    for (const interval of entry.treatment.TreatmentIntervals) interval.isDeleted = true;
    expect(validateStep(entry)).toBe(outcome);
  });

  test.each([
    ["Oui", "valid"],
    ["Non", "silent"],
  ])("warns before done appointments are planned anew; %s gives: %s", async (answer, outcome) => {
    const entry = await entered();
    // The copy equals the entry at first, so the first run has no change to warn about. Only the
    // different CareDuration set afterwards brings up the question.
    const stored = buildWithProperties(entry.treatment, Treatment);
    InvoicingParameter.current().InvoiceOnlyDoneRdv = true;
    expect(validateStep(entry, stored)).toBe("valid");
    stored.CareDuration = 2;
    validateStep(entry, stored);
    expect(entry.alert().title).toBe("Replanification complète de l'ordonnance");
    // The list holds the first run's outcome and then the answer's: the open question itself
    // reported nothing.
    expect(await entry.press(answer)).toEqual(["valid", outcome]);
  });

  // The two lists replace what TreatmentCares held, and the assessment comes after the acts
  // although bdks is assigned first here.
  test("takes a physiotherapist's acts from its two lists, the assessments last", async () => {
    const entry = await entered();
    const { treatment, config } = entry;
    config.specialityCode = SpecialityCode.MasseurKine;
    treatment.bdks = [aCare({ BDK: new BDK() })];
    treatment.actes = [aCare(), aCare()];
    validateStep(entry);
    expect(treatment.TreatmentCares.map((care) => care.BDK != null)).toEqual([false, false, true]);
  });

  test("wants more than an assessment in a run for appointments only", async () => {
    const entry = await entered();
    first(entry.treatment.TreatmentCares).BDK = new BDK();
    // The validator is rebuilt from a run instead of a bare mode, because modeRdvOnly is read from
    // the run's context. The exact comparison below also shows that no note on the prescription
    // was added.
    const run = Object.assign(savingRun(entry.editingContext), { modeRdvOnly: true });
    validateStep({ ...entry, validator: new PrescriptionInputsValidator(run, false) });
    expect(entry.message()).toBe("Veuillez indiquer au moins un acte à exécuter.");
  });

  // Settings that pass with an ordinary treatment, as the last row shows. The rows that spread or
  // reuse them spoil one thing at a time.
  const repeated = { repeatedDate: true, mode: CareIntervalType.AllDays };
  const noRhythm = { TreatmentIntervals: [anInterval(CareIntervalType.AllDays, { isDeleted: true })] };

  // The first and third rows differ only in the explicit repeatedDate: false, which turns a valid
  // agenda choice into a missing date. In the row with an assessment, the other act is deleted, so
  // no act to carry out is left.
  test.each<[Partial<TreatmentIntervalConfig>, Partial<Treatment>, string]>([
    [{ chooseDatesAgenda: true }, noRhythm, "valid"],
    [{ repeatedDate: false, chooseDatesAgenda: false, isPlanned: true }, {}, "Type de plannification requis"],
    [{ repeatedDate: false, chooseDatesAgenda: true }, noRhythm, "Choix de date requis"],
    [{ ...repeated, mode: CareIntervalType.None }, {}, "Type de répétition requis"],
    [repeated, noRhythm, "Jour de semaine requis"],
    [repeated, { CareBeginDate: null }, "Date de début requise"],
    [repeated, { TreatmentCares: [aCare({ Hour: null })] }, "Heure de la séance requise"],
    [
      repeated,
      { CareDurationType: CareDurationType.Rdvs, CareDuration: sortMax, CareEndDate: null },
      "Date de fin requise",
    ],
    [repeated, { TreatmentCares: [aCare({ BDK: new BDK() }), aCare({ isDeleted: true })] }, "Acte à exécuter requis"],
    [repeated, {}, "valid"],
  ])("holds a physiotherapist to the planning %j, case %#", (choices, values, outcome) => {
    const config = Object.assign(new TreatmentIntervalConfig(), choices);
    // The check returns null when it finds nothing, which is read as a success here, as runSteps
    // callers do.
    expect(outcomeOf(checkKinePlanning(aTreatment(values), config) ?? success())).toBe(outcome);
  });
});
