/*
 * Runs `initPatientFromVitale` from start to finish on a patient who fits the card except for the
 * values that a test gives. The groups follow the order of the checks: identity, then names, then
 * fund. `fill` starts the filling and returns the patient with the means to read messages and
 * press buttons. The tests then compare the calls of `done` and what was, or wasn't, written to
 * the patient.
 */
import { describe, expect, it } from "vitest";
import { BeneficiaryType } from "../../codes/people/patients/BeneficiaryType.js";
import { buildParamJSon } from "../../foundation/objects/Json.js";
import { Patient } from "../../records/people/patients/Patient.js";
import { aPatient } from "../../records/people/people.fixture.js";
import { anAmoSupport } from "../../records/prescriptions/prescriptions.fixture.js";
import type { VitaleGeneric } from "../../records/vitale/insured/VitaleGeneric.js";
import { adriAnswer, chosenCard } from "../../records/vitale/vitale.fixture.js";
import { globals } from "../../shared.js";
import { initPatientFromVitale } from "./PatientManager.js";
import { practiceWithCards } from "./patients.fixture.js";

const card = (beneficiary: object = {}) => chosenCard({ G106: [], ...beneficiary });
/**
 * Joined, the two parts read 2 55 08 14 168 025 38 in the messages.
 */
const certified = { P09: "2550814168025", P10: "38" };

function fill(values: object, vitale: VitaleGeneric = card(), isFromReader = false) {
  const practice = practiceWithCards();
  const patient = aPatient({ Birthday: "14/08/1955", SocialSecurityNumber: "255081416802538", ...values });
  // Taken before the filling starts, so `isUnchanged` covers whatever the patient writes to JSON.
  const before = buildParamJSon(patient);
  initPatientFromVitale(patient, vitale, vitale.VitaleBeneficiary, isFromReader, practice.done);
  // Needed here for a filling that raises no question, and again after a press for one that was
  // waiting for an answer.
  practice.answerFilling();
  const press = (button: string) => {
    practice.host.press(button);
    practice.answerFilling();
  };
  return { ...practice, patient, press, isUnchanged: () => buildParamJSon(patient) === before };
}

describe("the same person", () => {
  it.each([
    [{ BirthRank: 2 }, "- rang de naissance en fiche patient « 2 » et « 1 » en carte Vitale"],
    [{ Birthday: new Date(1955, 7, 15) }, "- date de naissance en fiche patient « 15/08/1955 » et « 14/08/1955 »"],
    [{ SocialSecurityNumber: "255059912345669" }, "« 2 55 05 99 123 456 69 » et « 2 55 08 14 168 025 38 »"],
    [{ BeneficiaryType: BeneficiaryType.Enfant }, "- qualité en fiche patient « Enfant » et « Assuré"],
    [{ BirthRank: 2, CertifiedNir: "1" }, "Vitale\r<br />- numéro de sécurité sociale <strong>certifié</strong>"],
  ])("is not who has %j", (values, line) => {
    // Months count from 0, so `new Date(1955, 7, 15)` is 15/08/1955, one day off the card. The
    // last row shows the certified number listed after the difference that really stops the
    // filling.
    const { alert, press, done, isUnchanged } = fill(values, card(certified));
    expect(alert()).toMatchObject({ title: "Donnéees incohérentes", message: expect.stringContaining(line) });
    press("Ok");
    // A stop at the identity check gives no patient back, and nothing has been written to the one
    // passed in.
    expect(done.mock.calls).toEqual([[false, null]]);
    expect(isUnchanged()).toBe(true);
  });

  it.each<[string, object, VitaleGeneric?, boolean?]>([
    ["empty fields", { BirthRank: 0, Birthday: " ", BeneficiaryType: BeneficiaryType.None }],
    ["a birthday held as a date", { Birthday: new Date(1955, 7, 14) }],
    ["another certified number alone", { CertifiedNir: "1" }, card(certified)],
    ["any difference from an ADRi answer", { BirthRank: 2, LastName: "Martin" }, adriAnswer()],
    ["any difference from a portable reader", { BirthRank: 2 }, card(), true],
  ])("is taken for granted with %s", (_, values, vitale = card(), isFromReader = false) => {
    // A rank of 0, a blank birthday and the type None count as empty. "Martin" differs from the
    // ADRi name only by its case, so that row raises no question either.
    const { alerts, patient, done } = fill(values, vitale, isFromReader);
    expect([alerts(), done.mock.calls]).toEqual([[], [[true, patient]]]);
    expect(patient.FirstName).toBe("MARIE");
    // Only a card is kept on the patient; after an ADRi answer there is none.
    expect(patient.getVitale()).toBe(vitale.constructor.name === "VitaleCard" ? vitale : null);
  });
});

describe("other names", () => {
  it.each([
    ["Mettre à jour le nom et prénom", true, "DUPONT"],
    ["Poursuivre sans mettre à jour", true, "A&B"],
    ["Arrêter", false, "A&B"],
  ])("after « %s »", (button, success, LastName) => {
    // The ampersand shows that names are escaped in the message, while the patient keeps the plain
    // text.
    const { alert, press, patient, done } = fill({ LastName: "A&B" });
    expect(alert().message).toContain(
      "<strong>A&amp;B Marie</strong><br />Carte Vitale : <strong>DUPONT Marie</strong>",
    );
    press(button);
    expect([done.mock.calls, patient.LastName]).toEqual([[[success, success ? patient : null]], LastName]);
  });

  it("name the rights service as their source", () => {
    expect(fill({}, adriAnswer()).alert().message).toMatch(/par le service ADR<.*Service ADR : <strong>MARTIN/);
  });
});

describe("another fund", () => {
  // The file's fund is 027510001 and the card's 017510001. `WarPensioner` stands for something
  // entered under the former fund.
  const moved = () => ({ AmoSupport: anAmoSupport("027510001", { WarPensioner: true }) });

  it.each([
    ["Mettre à jour la caisse", true, "017510001"],
    ["Arrêter", false, "027510001"],
  ])("after « %s »", (button, success, code) => {
    const { alert, press, patient, done } = fill(moved());
    expect(alert().message).toContain("- Nouvelle caisse : <strong>Cpam 751 0001</strong>");
    press(button);
    // Unlike a stop at the identity check, a refused fund gives the patient back.
    expect(done.mock.calls).toEqual([[success, patient]]);
    // Accepting brings the new code and drops `WarPensioner`; stopping keeps both as they were.
    expect([patient.AmoSupport?.getAmoCode(), patient.AmoSupport?.WarPensioner]).toEqual([code, !success]);
  });

  it("shows an exception that follows the answer, then fails once", () => {
    const vitale = card();
    const { alert, press, patient, done } = fill(moved(), vitale);
    // Removed while the question is still open, so the failure happens after the press and not
    // during the first call.
    vitale.VitaleBeneficiary = null;
    press("Mettre à jour la caisse");
    expect([alert().message, done.mock.calls]).toEqual([expect.stringContaining("VitaleBeneficiary vaut null"), []]);
    press("Ok");
    expect(done.mock.calls).toEqual([[false, patient]]);
    expect(globals.TheWaitPopupManager.isOpen()).toBe(false);
  });

  it("can't be judged where the file's support wasn't loaded", () => {
    // An id without its object means that the file has a support whose fund is unknown here.
    const { alert, press, done } = fill({ AmoSupportId: "S1" });
    expect(alert().message).toContain("AmoSupport ne sont pas présentes");
    press("Ok");
    expect(done.mock.calls).toEqual([[false, expect.any(Patient)]]);
  });
});
