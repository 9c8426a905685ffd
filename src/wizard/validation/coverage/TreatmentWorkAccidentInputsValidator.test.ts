/*
 * Checks work accident data by changing one or two fields of a valid accident and comparing the
 * title or the message of the result. The rows show which answers are demanded: the regime read
 * from the AMO code, or else the patient's, decides whether the number or the ship owner matters.
 * One validator serves the whole series, and the assertions read the result returned by validate.
 */
import { expect, test } from "vitest";
import { PrescriptionValidationInputsMode } from "../../../codes/prescriptions/PrescriptionValidationInputsMode.js";
import { emptyDate } from "../../../foundation/dates/arithmetic.js";
import { aPrescription, march } from "../../../records/prescriptions/prescriptions.fixture.js";
import { outcomeOf } from "../treatments/validators.fixture.js";
import { TreatmentWorkAccidentInputsValidator } from "./TreatmentWorkAccidentInputsValidator.js";

const validator = new TreatmentWorkAccidentInputsValidator(PrescriptionValidationInputsMode.forSaving);
/**
 * The number passes the Luhn check: its digits add up to 20. Ending in 8, as in a refused row
 * below, it adds up to 19.
 */
const accident = { AccidentDate: march(4), AmoCode: "017510001", AccidentNumber: "751000019" };
type Values = Parameters<typeof validator.validate>[0];

/**
 * An accident on the day of the prescription is accepted. One argument sets both flags, for the
 * code and for the number.
 */
const validate = (values: Values, isExpected = false) =>
  validator.validate({ ...accident, ...values }, aPrescription({ PrescriptionDate: march(4) }), isExpected, isExpected);

const invalidCode = "Code de l'organisme gestionnaire de l'AT invalide";

// An empty code falls back on the patient's regime, which here demands a number; regime 02
// doesn't. Regime 06 asks about the ship owner, and false is a full answer. When the date and the
// code are both missing, the date is reported.
test.each<[Values, string]>([
  [{}, "valid"],
  [{ AccidentDate: emptyDate(), AmoCode: null }, "Date d'AT/MP requise"],
  [{ AccidentDate: new Date(1950, 0, 1) }, "Date d'AT/MP incohérente"],
  [{ AmoCode: null }, "Organisme gestionnaire de l'AT présent ?"],
  [{ AmoCode: "" }, "valid"],
  [{ AmoCode: "007510001" }, "valid"],
  [{ AmoCode: "0175100012" }, invalidCode],
  [{ AmoCode: "", AccidentNumber: null }, "Numéro d'AT présent ?"],
  [{ AccidentNumber: "" }, "valid"],
  [{ AccidentNumber: "751000018" }, "N° d'AT invalide"],
  [{ AmoCode: "027510001", AccidentNumber: null }, "valid"],
  [{ AmoCode: "067510001" }, "Prise en charge de l'AT par l'armateur ?"],
  [{ AmoCode: "067510001", AccidentCoveredByShipOwner: false }, "valid"],
])("%j: %s", (values, outcome) => {
  expect(outcomeOf(validate(values))).toBe(outcome);
});

test("a code or a number that was said to exist must be entered", () => {
  // Spaces don't count as a code once the user has said that there is one.
  expect(outcomeOf(validate({ AmoCode: " " }, true))).toBe("Code de l'organisme gestionnaire de l'AT manquant");
  expect(outcomeOf(validate({ AccidentNumber: "" }, true))).toBe("Numéro d'AT manquant");
});

// The code is read from the left: "01" leaves no fund part, "0112" leaves "12" where three digits
// are needed, and "117510001" is long enough but starts with an unknown regime.
test.each<[Values, string]>([
  [
    { AccidentDate: march(5) },
    "La date d'AT/MP du 05/03/2024 ne peut pas être postérieure à la date de prescription du 04/03/2024.",
  ],
  [
    { AmoCode: "01" },
    "« Code caisse » du code de l'organisme gestionnaire de l'AT n'est pas indiquée.\n\nElle doit être composée de 3 chiffres.",
  ],
  [{ AmoCode: "0112" }, "« Code caisse » du code de l'organisme gestionnaire de l'AT est incomplète."],
  [{ AmoCode: "117510001" }, "Le code régime « 11 » n'existe pas."],
  [{ AccidentNumber: "7510" }, "La longueur du numéro d'AT doit être de 9 caractères."],
])("%j is explained", (values, message) => {
  expect(validate(values).invalidMsgBoxInfo?.message).toContain(message);
});

test("without a prescription, the accident can't lie after today", () => {
  // The year 2999 keeps the date in the future whenever the test runs. With no prescription date
  // to compare with, today is the limit.
  const { invalidMsgBoxInfo } = validator.validate({ ...accident, AccidentDate: new Date(2999, 0, 1) }, null);
  expect(invalidMsgBoxInfo?.message).toContain("postérieure à la date du jour");
});
