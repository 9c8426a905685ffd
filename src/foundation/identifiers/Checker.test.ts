/*
 * Checks the keys of the health identifiers with fixed examples and with random numbers from
 * fast-check. The random tests build a number with its right key, then try other keys, change a
 * digit or swap letters for digits. The others pin the refusal texts and the message boxes. The
 * last refusal reason is a variable of the Checker module that outlives a test, so it is read
 * straight after the check that sets it.
 */
import fc from "fast-check";
import { expect, test, vi } from "vitest";
import * as Checker from "./Checker.js";

/**
 * A generator of texts of exactly `length` characters, drawn from the given ones.
 */
const textOf = (characters: string, length: number) =>
  fc.string({ unit: fc.constantFrom(...characters), minLength: length, maxLength: length });
const digits = "0123456789";

// In "123456782" the doubled digits 8, 6, 4 and 2 count 7, 3, 8 and 4, and the others add 16. The
// total is 38, so the key is 2. Zeros are accepted for a work accident, and a social security
// number of zeros has the key 97, because 97 - 0 is not reduced further.
test.each([
  [Checker.checkInvoicingNumber, "123456782"],
  [Checker.checkADELINumber, "1A3456784"],
  [Checker.checkPrescripteurRPPSNumber, "79927398713"],
  [Checker.checkWorkAccidentNumber, "123456782"],
  [Checker.checkWorkAccidentNumber, "000000000"],
  [Checker.checkSocialSecurityNumber, "255081416802538"],
  [Checker.checkSocialSecurityNumber, "000000000000097"],
])("%o accepts %s", (check, number) => {
  expect(check(number)).toBe(true);
});

test("exactly one key suits a number, whichever of its letters stand for digits", () => {
  fc.assert(
    fc.property(textOf(`${digits}ABCDEFGHI`, 8), (body) => {
      // Tries the ten possible keys, which proves that the right one passes and that the other
      // nine fail.
      const keys = [...digits].filter((key) => Checker.checkInvoicingNumber(body + key));
      // Zeros would have the key 0, but that number is refused as a whole, so no key is left.
      const isZero = body === "00000000";
      expect(keys).toEqual(isZero ? [] : [String(Checker.computeLuhnKey(body))]);
      // "A" has the character code 65 and becomes 1, and "I" becomes 9.
      const withoutLetters = body.replace(/[A-I]/g, (letter) => String(letter.charCodeAt(0) - 64));
      expect(Checker.computeLuhnKey(withoutLetters)).toBe(Checker.computeLuhnKey(body));
    }),
  );
});

// Doubling a digit and taking 9 off results above 9 gives ten different values, so one changed
// digit always moves the Luhn total. A changed digit can't move a number by a multiple of 97
// either, since 97 is prime.
test("a mistyped digit is always found", () => {
  // A step of 1 to 9, taken modulo 10, can't give the same digit again.
  const change = fc.record({ position: fc.nat(), step: fc.integer({ min: 1, max: 9 }) });
  const mistype = (number: string, { position, step }: { position: number; step: number }) => {
    // The position is reduced to the length, because the same typo is applied to 11 and to 15
    // characters. The key itself can be hit too.
    const i = position % number.length;
    return number.slice(0, i) + ((Number(number[i]) + step) % 10) + number.slice(i + 1);
  };
  fc.assert(
    fc.property(textOf(digits, 10), textOf(digits, 13), change, (rppsBody, nirBody, typo) => {
      const rpps = `${rppsBody}${Checker.computeLuhnKey(rppsBody)}`;
      expect(Checker.checkPrescripteurRPPSNumber(mistype(rpps, typo))).toBe(false);
      // Worked out here with big integers, apart from the checked code. The key runs from 1 to 97,
      // so a single digit needs a leading zero.
      const key = 97n - (BigInt(nirBody) % 97n);
      const nir = nirBody + String(key).padStart(2, "0");
      expect(Checker.checkSocialSecurityNumber(nir)).toBe(true);
      expect(Checker.checkSocialSecurityNumber(mistype(nir, typo))).toBe(false);
    }),
  );
});

// The department stands at the sixth and seventh characters. The key is computed from the form in
// digits and must suit the form with the letter, in either case.
test("the departments of Corsica count as 19 and 18", () => {
  fc.assert(
    fc.property(textOf(digits, 5), textOf(digits, 6), (start, end) => {
      for (const [department, code] of [
        ["2A", "19"],
        ["2a", "19"],
        ["2B", "18"],
      ]) {
        const key = Checker.computeSocialSecurityNumberKey(start + code + end);
        expect(Checker.checkSocialSecurityNumber(start + department + end + String(key).padStart(2, "0"))).toBe(true);
      }
    }),
  );
});

// The sign and the blank matter: `Number` would read "+000000000000" as 0 and " 97" as 97, so the
// keys would match. Just the pattern of 15 digits refuses these two. In "2A5081416802538" the
// letter is not where the department stands.
test.each([
  null,
  "",
  "25508141680253",
  "2550814168025 8",
  "25508141680253A",
  "2A5081416802538",
  "+00000000000097",
  "0000000000000 97",
])("%j is no social security number", (number) => {
  expect(Checker.checkSocialSecurityNumber(number)).toBe(false);
});

// Letters count in upper case and up to I, so "a" and "J" have no value and the key is not a
// number. The key must be a digit: "C" would count 3, the right key here, yet it is refused.
// Work-accident numbers take no letters, and their length has a wording of its own.
test.each([
  [Checker.checkInvoicingNumber, null, "Le numéro d'identification n'à pas été saisi."],
  [Checker.checkInvoicingNumber, "12345678", "Le numéro d'identification saisi doit comporter 9 caractères."],
  [Checker.checkADELINumber, "1a3456784", "Le numéro d'identification saisi ne correspond pas à la clé."],
  [Checker.checkADELINumber, "1J3456784", "Le numéro d'identification saisi ne correspond pas à la clé."],
  [Checker.checkPrescripteurRPPSNumber, "7992739871C", "Le numéro RPPS saisi ne correspond pas à la clé."],
  [Checker.checkWorkAccidentNumber, "1A3456784", "Le numéro d'AT/MP saisi ne correspond pas à la clé."],
  [Checker.checkWorkAccidentNumber, "1234567822", "La longueur du numéro d'AT doit être de 9 caractères."],
])("%o refuses %j with its reason", (check, number, reason) => {
  expect(check(number)).toBe(false);
  expect(Checker.lastCheckLuhnMessage).toBe(reason);
});

// The first check sets a reason on purpose. Zeros are turned away before the key is looked at, so
// that reason must still be there afterwards.
test("zeros alone are refused, and leave the last reason as it was", () => {
  Checker.checkInvoicingNumber(null);
  const reason = Checker.lastCheckLuhnMessage;
  expect([Checker.checkInvoicingNumber("000000000"), Checker.checkPrescripteurRPPSNumber("00000000000")]).toEqual([
    false,
    false,
  ]);
  expect(Checker.lastCheckLuhnMessage).toBe(reason);
});

test("the user is told about an incomplete number, but not about a blank one", () => {
  const openPopup = vi.fn();
  vi.stubGlobal("TheConfirmPopupManager", { openPopup });
  const { checkPrescripteurIdentifiantNumLengthWithMessage: checkInvoicing } = Checker;
  const { checkPrescripteurRPPSNumLengthWithMessage: checkRpps } = Checker;
  // "123456789" passes although its key should be 2: this check looks at the form of the number
  // alone.
  expect([checkRpps(" "), checkRpps("79927398713"), checkInvoicing(null), checkInvoicing("123456789")]).not.toContain(
    false,
  );
  // Four refusals but three boxes, as the last call asks for silence. "1A3456784" has the right
  // length and is therefore called invalid, not incomplete.
  expect([
    checkRpps("7992"),
    checkInvoicing("1234"),
    checkInvoicing("1A3456784"),
    checkInvoicing("1", true),
  ]).not.toContain(true);
  expect(openPopup.mock.calls.map(([box]) => box.title)).toEqual([
    "N° RPPS incomplet",
    "N° d'identification incomplet",
    "N° d'identification invalide",
  ]);
});
