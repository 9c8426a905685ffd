/*
 * Checks the texts and picture path that present a patient. Each table changes a few fields of the
 * fixture's patient, whose other values also count: the rank 1 of the birth line comes from there.
 */
import { expect, test } from "vitest";
import { ePatientSituation } from "../../../codes/people/patients/ePatientSituation.js";
import { Gender } from "../../../codes/people/patients/Gender.js";
import { aPatient } from "../people.fixture.js";

const town = { LocalityZC: "42000", LocalityName: "Saint-Jean" };

// A locality needs both its code and its name, so "42000" alone is left out. ZoneName wins over
// LocalityZoneName, and "Tournée" isn't put before a name that already has it, in whatever case.
// Markup also escapes the ampersand.
test.each([
  [
    { Address1: "A & B", ...town, ZoneName: "Nord", LocalityZoneName: "Sud" },
    "A & B, 42000 Saint-Jean - Tournée : Nord",
    "A &amp; B<br/>42000 Saint-Jean<br/>Tournée : Nord",
  ],
  [{ Address1: "1 rue Haute", LocalityZC: "42000" }, "1 rue Haute", "1 rue Haute"],
  [{ Address1: " ", ...town }, "42000 Saint-Jean", "42000 Saint-Jean"],
  [{ LocalityZoneName: "TOURNÉE Sud" }, "TOURNÉE Sud", "TOURNÉE Sud"],
])("address and tour of %j", (values, plain, markup) => {
  const patient = aPatient(values);
  expect([patient.getFullAddressAndZone(), patient.getFullAddressAndZone(true)]).toEqual([plain, markup]);
});

// Ten bare digits are grouped in pairs, other forms stay as entered, and a blank number leaves no
// empty line.
test.each([
  ["0102030405", "06 07 08 09 10", "01 02 03 04 05<br/>06 07 08 09 10"],
  [" ", "+33607080910", "+33607080910"],
  [null, "", "Non renseigné"],
])("the phones %j and %j read %j", (PhoneNumber, CellNumber, text) => {
  expect(aPatient({ PhoneNumber, CellNumber }).getPhoneNumbersOrEmptyMessage()).toBe(text);
});

// The death date shows for the dead alone: an inactive patient who has one still reads "Inactif".
test.each([
  [ePatientSituation.Inactive, new Date(2024, 2, 5), "Inactif"],
  [ePatientSituation.Dead, new Date(2024, 2, 5), "Décédé le 05/03/2024"],
  [ePatientSituation.Dead, null, "Décédé"],
])("situation %s with the death date %s", (Situation, DeathDate, text) => {
  expect(aPatient({ Situation, DeathDate }).getSituationText()).toBe(text);
});

test("the birth line needs a birthday", () => {
  expect(aPatient({ Birthday: "05/03/1950" }).getInvoicingBirthdayInfosText()).toBe("Né(e) le 05/03/1950 (rang 1)");
  expect(aPatient({ Birthday: "" }).getInvoicingBirthdayInfosText()).toBe("");
});

// An Id leads to the patient's own picture, otherwise a stock one is used. Emptying the NIR is
// what turns the first row into a man.
test.each([
  [{ SocialSecurityNumber: "" }, "Content/images/avatars/man1.png"],
  [{ Gender: Gender.Female }, "Content/images/avatars/woman3.png"],
  [{ Id: "p1" }, "Patient/GetAvatar?_patientId=p1&width=1500&height=1500&crop=false&preventEnlarge=true&isMan=false"],
])("the picture of %j is %s", (values, path) => {
  expect(aPatient({ LastName: "A", FirstName: null, ...values }).getAvatarPath()).toContain(path);
});
