/*
 * Exercises validateNgapRules on prescriptions built in a simulated practice, which is opened
 * afresh before each test. Most cases reduce the result to one string, which is the title of the
 * refusal, "valid" or "silent", and read the message only where its wording matters. Since the
 * rules run together, each case has to keep the others quiet, for instance with an exemption when
 * the rate isn't its subject. The last test answers the message boxes itself while the validation
 * is pending.
 */
import { beforeEach, describe, expect, it, onTestFinished, vi } from "vitest";
import { ExemptionCode } from "../../../codes/amo/ExemptionCode.js";
import { RiskType } from "../../../codes/amo/RiskType.js";
import { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { CareDurationType } from "../../../codes/prescriptions/CareDurationType.js";
import { CareIntervalType } from "../../../codes/prescriptions/CareIntervalType.js";
import { CareLocationType } from "../../../codes/prescriptions/CareLocationType.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { required } from "../../../foundation/objects/required.js";
import { day } from "../../../records/acts/acts.fixture.js";
import { BDK } from "../../../records/people/medicalFile/BDK.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import { TreatmentInterval } from "../../../records/prescriptions/treatments/TreatmentInterval.js";
import { NgapEngine } from "../../../rules/ngap/NgapEngine.js";
import { SpecificRulesKine } from "../../../rules/ngap/tables/SpecificRulesKine.js";
import { openPractice } from "../../../simulation/practice/practice.fixture.js";
import { outcomeOf, type Practice, prescribed } from "../treatments/validators.fixture.js";
import { validateNgapRules } from "./validateNgapRules.js";

const { Cabinet, Domicile, IKsansIF } = CareLocationType;
/**
 * This exemption counts as full coverage, so the rate check stays silent in tests about something
 * else.
 */
const exempt = { values: { SpecificExemptionCode: ExemptionCode.Particular } };

let p: Practice;
beforeEach(() => {
  p = openPractice();
  // The angle brackets are there to show that a designation is escaped in the message.
  p.addAct("TC19", { Designation: "Test <rapide>" });
  p.addAct("VDSI19", { Designation: "Visite sanitaire" });
  for (const name of ["VAC19", "INJ19", "PINJ19", "PINJI19"]) p.addAct(name, { Designation: "Injection du vaccin" });
});

const validate = (prescription: Prescription) => validateNgapRules(prescription, p.editingContext);
const outcome = async (prescription: Prescription) => outcomeOf(await validate(prescription));
/**
 * Runs the whole validation again rather than reusing the result of outcome.
 */
const message = async (prescription: Prescription) => (await validate(prescription)).invalidMsgBoxInfo?.message;

/**
 * Builds two prescriptions and moves the second's treatment into the first, giving one
 * prescription with two treatments that begin on different dates. Both parts are returned so that
 * a test can alter either one.
 */
async function twoTreatments(name: string, options: Parameters<Practice["prescribe"]>[1]) {
  const one = await prescribed(p, { "08:30": [name] }, options);
  const other = await prescribed(p, { "08:30": [name] }, { ...options, from: "08/03/2021" });
  one.prescription.Treatments.push(other.treatment);
  return { prescription: one.prescription, one, other };
}

function prescribedBy(prescription: Prescription, speciality: SpecialityCode): Prescription {
  required(prescription, "Prescriber").SpecialityCode = speciality;
  return prescription;
}

describe("an act that a passage may hold once", () => {
  const tooMany = "Trop d'actes VDSI19 par horaire de passage";

  it("names the repeated hours in their order, before the rate is looked at", async () => {
    const twice = ["VDSI19", "VDSI19"];
    // There is no exemption here, so the rate would be refused too; getting the title about
    // repeats shows which check comes first. 12:00 is entered before 08:30 to prove the sorting,
    // and the single act at 18:00 must not be listed.
    const prescription = await p.prescribe({ "12:00": twice, "18:00": ["VDSI19"], "08:30": twice });
    expect(await outcome(prescription)).toBe(tooMany);
    expect(await message(prescription)).toMatch(/VDSI19<\/strong> de Visite sanitaire .*à <strong>08h30 et 12h00</);
  });

  it("counts over all treatments whatever their dates, but not the deleted ones", async () => {
    const { prescription, other } = await twoTreatments("VDSI19", exempt);
    // Another day but the same time, 08:30: the passage is identified by its hour, so this still
    // counts as a repeat.
    other.care.Hour = new Date(2021, 2, 15, 8, 30);
    expect(await outcome(prescription)).toBe(tooMany);
    other.treatment.isDeleted = true;
    expect(await outcome(prescription)).toBe("valid");
  });

  it("groups acts without an hour within their treatment only", async () => {
    const sessions = { ...exempt, treatment: { CareDurationType: CareDurationType.Rdvs } };
    const { prescription, one, other } = await twoTreatments("VDSI19", sessions);
    // Without an hour, the position of the treatment takes its place in the grouping key: 0 for
    // one and 1 for the other, hence two groups of a single act.
    one.care.Hour = other.care.Hour = null;
    expect(await outcome(prescription)).toBe("valid");
    // Emptying the second treatment into the first gives both acts the key of treatment 0, and the
    // group now holds two.
    one.cares.push(...other.cares.splice(0));
    expect(await outcome(prescription)).toBe(tooMany);
  });
});

describe("a physiotherapist's assessments at one hour", () => {
  beforeEach(() => {
    const { SpecificRules } = NgapEngine;
    // SpecificRules is shared through NgapEngine, so it is put back after each test; otherwise
    // later tests would run with the physiotherapist's rules. The restoration is registered before
    // the change.
    onTestFinished(() => {
      NgapEngine.SpecificRules = SpecificRules;
    });
    NgapEngine.SpecificRules = new SpecificRulesKine();
    p.addAct("BDK20", { Designation: "Bilan" });
  });

  it.each([
    ["02/03/2021", "05/03/2021", "valid"],
    ["02/03/2021", "02/03/2021", "Trop d'actes BDK20 par horaire de passage"],
  ])("on %s and %s: %s", async (...[initial, final, expected]) => {
    // Both assessments stand at 09:00 in one treatment, so only their invoicing dates can tell
    // them apart.
    const { prescription, cares } = await prescribed(p, { "09:00": ["BDK20", "BDK20"] });
    for (const [i, date] of [initial, final].entries()) {
      Object.assign(cares[i] ?? {}, { BDK: Object.assign(new BDK(), { InvoicingDate: day(date) }) });
    }
    expect(await outcome(prescription)).toBe(expected);
  });

  it("are told apart by their sessions on a phone, which gives them no date", async () => {
    // With neither a begin date nor intervals, no day can be found for an assessment, and the
    // grouping falls back on the position of its treatment.
    const { prescription, one, other } = await twoTreatments("BDK20", {
      treatment: { CareDurationType: CareDurationType.Rdvs, CareBeginDate: null, TreatmentIntervals: [] },
    });
    // The sessions may be planned later.
    expect(await outcome(prescription)).toBe("valid");
    // Gives the treatment one calendar date, which is used as the day of an assessment that has no
    // invoicing date of its own.
    const meetOn = ({ treatment }: typeof one, date: string) => {
      const interval = { IntervalType: CareIntervalType.CalendarDates, PassingDate: day(date) };
      treatment.TreatmentIntervals = [Object.assign(new TreatmentInterval(), interval)];
    };
    meetOn(one, "02/03/2021");
    meetOn(other, "05/03/2021");
    expect(await outcome(prescription)).toBe("valid");
    // Once both treatments meet on the same day, the hour and the day agree, and the acts form one
    // group although their treatments differ.
    meetOn(other, "02/03/2021");
    expect(await outcome(prescription)).toBe("Trop d'actes BDK20 par horaire de passage");
  });
});

describe("the Covid-19 acts", () => {
  // The second row shows that a listed act is found behind another one. In the third, INJ19 is
  // reported although it was entered last, because the table of single acts lists it before
  // PINJ19.
  it.each([
    [["TC19", "IM"], "Acte TC19 incompatible avec d'autres actes", "TC19</strong> de test &lt;rapide&gt; est"],
    [["IM", "VAC19"], "Acte VAC19 non cumulable avec d'autres actes", "VAC19</strong> d'injection du vaccin n'est"],
    [["PINJ19", "INJ19"], "Acte INJ19 non cumulable avec d'autres actes", "<strong>INJ19 ou</strong> saisir"],
  ])("refuses %j", async (acts, title, text) => {
    const prescription = await p.prescribe({ "08:00": acts });
    expect(await outcome(prescription)).toBe(title);
    expect(await message(prescription)).toContain(text);
  });

  // TC19 needs full coverage even at the Cabinet, while VAC19 needs it only where the flat travel
  // allowance applies, so at Domicile but not for the last two rows.
  it.each([
    ["TC19", Cabinet, {}, "Prise en charge incorrecte pour TC19"],
    ["TC19", Cabinet, exempt.values, "valid"],
    ["TC19", Cabinet, { RiskType: RiskType.Maternity }, "valid"],
    ["VAC19", Domicile, {}, "Prise en charge incorrecte pour VAC19"],
    ["VAC19", Cabinet, {}, "valid"],
    ["VAC19", IKsansIF, {}, "valid"],
  ])("at 60 %%, %s at place %i with %j: %s", async (act, location, values, expected) => {
    expect(await outcome(await p.prescribe({ "08:00": [act] }, { location, values }))).toBe(expected);
  });

  it("takes an act of the ALD, or a coverage at 100 %, as paid in full", async () => {
    const { prescription, care } = await prescribed(p, { "08:00": ["TC19"] });
    care.AldRelated = true;
    expect(await outcome(prescription)).toBe("valid");
    // Reset so that the coverage text alone explains the second "valid".
    care.AldRelated = false;
    required(prescription, "AmoSupport").AmoCoverageText = "100 % toutes prestations";
    expect(await outcome(prescription)).toBe("valid");
  });

  // At the Cabinet no flat travel allowance is due, so the rate can't cause a refusal and the
  // prescriber decides the outcome. The HadSsiad row repeats the first with another secure type
  // and passes.
  it.each([
    ["PINJ19", 1, SecureType.Paper, "Prescripteur incompatible avec l'acte PINJ19"],
    ["PINJ19", SpecialityCode.Infirmier, SecureType.Paper, "valid"],
    ["PINJ19", 1, SecureType.HadSsiad, "valid"],
    ["INJ19", SpecialityCode.Infirmier, SecureType.Paper, "Prescripteur incompatible avec l'acte INJ19"],
    ["INJ19", 1, SecureType.Paper, "valid"],
  ])("%s prescribed by speciality %i, secure type %i: %s", async (act, speciality, type, expected) => {
    const prescription = await p.prescribe({ "08:00": [act] }, { location: Cabinet, values: { SecureType: type } });
    expect(await outcome(prescribedBy(prescription, speciality))).toBe(expected);
  });
});

it("warns of a care series once for an act, and at every validation", async () => {
  const { prescription, other } = await twoTreatments("PINJI19", { location: Cabinet });
  // Puts the second act at 18:00, so the two don't share an hour. They still have the same Id and
  // must raise a single warning.
  other.care.Hour = new Date(1901, 0, 1, 18);
  // PINJI19 belongs to the nurse's own prescription, so another speciality could be refused.
  prescribedBy(prescription, SpecialityCode.Infirmier);

  // Not awaited yet: the promise stays pending until a button is pressed, and awaiting it here
  // would block the test.
  const confirmed = outcome(prescription);
  expect(p.alert()).toMatchObject({ title: "Avertissement pour PINJI19", message: expect.stringContaining("PINJ19") });
  p.host.press("Ok, je serai vigilant(e) lors de la saisie d'une autre prescription et lors de la facturation");
  // One press is enough to finish, which proves that the second PINJI19 opened no box of its own.
  expect(await confirmed).toBe("valid");

  const cancelled = outcome(prescription);
  // The earlier warning is still counted, so a length of 2 means that the new box has opened and
  // can be answered.
  await vi.waitFor(() => expect(p.alerts()).toHaveLength(2));
  p.host.press("Annuler");
  expect(await cancelled).toBe("silent");
});
