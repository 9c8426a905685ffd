/*
 * Checks what a prescriber contributes to an invoice, how the speciality is found, and the names
 * and tooltip shown to the user. Most cases start from the fixture's doctor and change one or two
 * values, so the invoicing number 751123456 and the RPPS number 10001234565 are behind many of the
 * expected texts.
 */
import { expect, test } from "vitest";
import { PracticeMode } from "../../../codes/people/professionals/PracticeMode.js";
import { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { engine } from "../../../shared.js";
import { aPrescriber } from "../people.fixture.js";
import { Prescriber } from "./Prescriber.js";
import * as PrescriberHelper from "./PrescriberHelper.js";
import { SVPrescriber } from "./SVPrescriber.js";

/**
 * The prescription date, 5 March 2024, is what the groups write as 202403050000.
 */
const anInvoice = () => Object.assign(new engine.Invoice(), { PrescriptionDate: new Date(2024, 2, 5) });

test.each([
  [PracticeMode.Liberal, "Group1211", { P03: "202403050000", P05: "1000123456" }],
  [PracticeMode.Salaried, "Group1213", { P03: "01", P04: "202403050000" }],
  [PracticeMode.Volunteer, "Group1214", { P03: "01", P04: "202403050000" }],
])("the practice mode %s gives %s", (mode, name, fields) => {
  const group = aPrescriber({ PracticeMode: mode, SpecialityCode: SpecialityCode.MedecineGenerale }).toGroup121x(
    anInvoice(),
  );
  // Groups 1213 and 1214 expect identical fields here, so only the class name tells them apart.
  expect(group.constructor.name).toBe(name);
  // The number 751123456 is split into its first eight characters and its last one. In the same
  // way P05 of group 1211 has the RPPS number without its final 5.
  expect(group).toMatchObject({ P01: "75112345", P02: "6", ...fields });
});

test("without a practice mode there is no group", () => {
  expect(() => aPrescriber({ PracticeMode: PracticeMode.None }).toGroup121x(anInvoice())).toThrow(
    "Le mode d'exercice n'a pas été indiqué dans la fiche du prescripteur « MARTIN Paul ».",
  );
});

// A speciality that was entered wins over the number, even one that points to a nurse. None counts
// as not entered, and a missing number gives None instead of failing.
test.each([
  [{ SpecialityCode: SpecialityCode.Cardiologie, InvoicingNumber: "756123451" }, SpecialityCode.Cardiologie],
  [{ SpecialityCode: SpecialityCode.None, InvoicingNumber: "756123451" }, SpecialityCode.Infirmier],
  [{ InvoicingNumber: "751123456" }, SpecialityCode.None],
  [{ InvoicingNumber: null }, SpecialityCode.None],
])("the speciality of %j is %s", (values, code) => {
  expect(aPrescriber(values).computeSpecialitCode()).toBe(code);
});

test("a structure, which has no first name, is still named", () => {
  const structure = aPrescriber({ FirstName: null, LastName: "HAD NORD" });
  expect(structure.getFriendlyFullName()).toBe("Had Nord");
  expect(structure.getAutoCompleteTemplate()).toBe("HAD NORD (751123456)");
  // A blank number counts as no number, so no empty brackets follow the name.
  expect(aPrescriber({ InvoicingNumber: " " }).getAutoCompleteTemplate()).toBe("Martin PAUL");
});

test("an entry of the directory becomes a prescriber of the practice, not the same record", () => {
  const entry = { Id: "entry", Address: "1 rue Haute", PracticeMode: PracticeMode.Liberal };
  const prescriber = new Prescriber(Object.assign(new SVPrescriber(), entry));
  expect(prescriber).toMatchObject({ Id: null, Address1: "1 rue Haute" });
  // The entry has no invoicing number: its practice mode alone is enough.
  expect([prescriber.isSesamVitale(), new Prescriber().isSesamVitale()]).toEqual([true, false]);
});

test("the tooltip gives the mobile number first", () => {
  // The formatted number has non-breaking spaces, replaced here so that the expected text can be
  // typed with ordinary ones.
  expect(PrescriberHelper.getDescriptionInfo("Martin", "0102030405", null).replaceAll("\u00a0", " ")).toBe(
    "Dr Martin (N° mobile: inconnu - N° fixe: 01 02 03 04 05)",
  );
  expect(PrescriberHelper.getDescriptionInfo("", "0102030405", null)).toBe("");
});
