/*
 * These tests cover the checks of a prescription's dates: against each other, the patient's birth,
 * today and the work accident. They fix which side of a limit is refused, that the limit's own day
 * passes, and which property gets the blame. Further cases check the accident's number and the
 * group written from its data.
 */
import { describe, expect, it } from "vitest";
import { configure } from "../../../../test/configure.fixture.js";
import { ComparerResult } from "../../../codes/runtime/ComparerResult.js";
import { emptyDate } from "../../../foundation/dates/arithmetic.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { aPatient } from "../../people/people.fixture.js";
import { aPrescription, march } from "../prescriptions.fixture.js";
import { Prescription } from "./Prescription.js";
import { TreatmentWorkAccident } from "./TreatmentWorkAccident.js";

const { Greater, Smaller, Equal } = ComparerResult;

// Greater means that the first date should not lie before the second, Smaller that it should not
// lie after. The other date carries a time on 15 March, yet the 15th itself passes, so days are
// compared. Equal has no wrong side and refuses nothing, and null and the empty date pass too.
it.each([
  [
    march(1),
    Greater,
    "La date de fin des soins du 01/03/2024 ne peut pas être antérieure à la date de début des soins du 15/03/2024.",
  ],
  [
    march(16),
    Smaller,
    "La date de fin des soins du 16/03/2024 ne peut pas être postérieure à la date de début des soins du 15/03/2024.",
  ],
  [march(15), Greater, undefined],
  [march(16), Greater, undefined],
  [march(1), Equal, undefined],
  [null, Greater, undefined],
  [emptyDate(), Greater, undefined],
])("compares %s by day, expecting %d", (date, expected, message) => {
  const result = Prescription.compareDateToDate(
    date,
    "End",
    "de fin des soins",
    march(15, 9),
    "de début des soins",
    expected,
  );
  // A row without a message expects success, so both halves of the result are checked by one
  // value.
  expect([result.success, result.invalidMsgBoxInfo?.message]).toEqual([!message, message]);
});

it("blames the date that is being checked against the prescription's", () => {
  // The same two dates are compared in both directions, and the blame goes to the one that is
  // passed as being checked.
  const results = [
    aPrescription().compareDateToPrescriptionDate(march(2), "AccidentDate", "d'AT/MP", Smaller),
    aPrescription().comparePrescriptionDateToDate(march(2), "du jour", Greater),
  ];
  expect(results).toMatchObject([
    { invalidModelProperty: "AccidentDate", invalidMsgBoxInfo: { title: "Date d'AT/MP incohérente" } },
    { invalidModelProperty: "PrescriptionDate", invalidMsgBoxInfo: { title: "Date de prescription incohérente" } },
  ]);
});

it("refuses a date before a known birth", () => {
  // The name holds a "<" to show that it reaches the message escaped.
  const check = (Birthday: string) =>
    aPrescription({ Patient: aPatient({ Birthday, LastName: "A<B" }) }).compareDateToBirthday(
      march(1),
      "Date",
      "de soins",
    );
  expect(check("02/03/2024").invalidMsgBoxInfo?.message).toContain(
    "de naissance du patient « A&lt;B Marie » du 02/03/2024.",
  );
  // The day of birth itself is allowed, and an empty birthday leaves nothing to compare with.
  expect([check("01/03/2024").success, check("").success]).toEqual([true, true]);
});

// The limits are 2 March at 9 and 10 March. An act on the 2nd without a time and one on the 10th
// at 18 both pass, because the time of day is ignored.
it.each([
  [march(1), "Acte antérieur à la prescription"],
  [march(2), undefined],
  [march(10, 18), undefined],
  [march(11), "Acte postérieur à celle de la facture (date du jour)"],
])("checks an act on %s", (date, title) => {
  configure({ dateNow: march(10) });
  expect(aPrescription({ PrescriptionDate: march(2, 9) }).checkAllowanceDate(date).invalidMsgBoxInfo?.title).toBe(
    title,
  );
});

describe("a work accident", () => {
  const anAccident = (values: Partial<TreatmentWorkAccident>) => Object.assign(new TreatmentWorkAccident(), values);

  // An accident on the prescription's own day, 1 March, is accepted and the next day is refused. A
  // missing date has a title of its own.
  it.each([
    [emptyDate(), "Date de l'AT/MP non indiquée"],
    [march(1), undefined],
    [march(2), "Date de l'AT/MP incorrecte"],
  ])("on %s", (AccidentDate, title) => {
    expect(aPrescription({ TreatmentWorkAccident: anAccident({ AccidentDate }) }).checkWorkAccidentDate()?.title).toBe(
      title,
    );
  });

  it("needs a number of nine digits", () => {
    const box = aPrescription({ TreatmentWorkAccident: anAccident({ AccidentNumber: "123" }) }).checkATNumber();
    expect(box).toMatchObject({
      title: "N° d'AT/MP invalide",
      message: "La longueur du numéro d'AT doit être de 9 caractères.",
    });
  });

  it("writes its group and names its fund", () => {
    // The spaces are dropped from the number; the first eight digits go to P02 and the ninth to
    // P03.
    const accident = anAccident({ AccidentDate: march(1), AccidentNumber: "2403 0175 8", AmoCode: "017510001" });
    expect(accident.toGroup1513()).toMatchObject({ P01: "202403010000", P02: "24030175", P03: "8" });
    expect(accident.toAmo().Name).toBe("Caisse(01 751 0001)");
    // The number may be missing and leaves both fields empty, but a missing date throws.
    expect(anAccident({ AccidentDate: march(1) }).toGroup1513()).toMatchObject({ P02: "", P03: "" });
    expect(() => anAccident({}).toGroup1513()).toThrow(InvalidOperationException);
  });
});
