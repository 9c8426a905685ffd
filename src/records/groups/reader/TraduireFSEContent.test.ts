/*
 * Checks how a translated FSE becomes an invoice again: its amounts, lines, people and stored
 * record, the groups without which it is refused, and the card data by which its patient is looked
 * up. Most tests build a translation from an invoice, change a group or two and pass it to
 * toInvoice, so each expected value can be traced to the invoice or to the change.
 */
import { expect, test } from "vitest";
import { AmcFlowType } from "../../../codes/amc/AmcFlowType.js";
import { PracticeMode } from "../../../codes/people/professionals/PracticeMode.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { FseDreState } from "../../../codes/transmission/FseDreState.js";
import { defaultFseTlaRdvTime } from "../../../foundation/objects/Values.js";
import { asSent } from "../../../foundation/requests/asSent.fixture.js";
import { aCoveredInvoice, aLine, anInvoice, march, priced } from "../../invoices/invoices.fixture.js";
import type { Patient } from "../../people/patients/Patient.js";
import { aPatient } from "../../people/people.fixture.js";
import type { TraduireFSEContent } from "./TraduireFSEContent.js";
import { anUnloadedFse, aTranslation } from "./unloading.fixture.js";

/**
 * Fixes the arguments that no test varies, such as the B2 and the reader's id, which come back in
 * the stored record.
 */
const toInvoice = (translation: TraduireFSEContent, fse = anUnloadedFse(), patient: Patient | null = null) =>
  translation.toInvoice(fse, defaultFseTlaRdvTime(), "hp-1", patient, "B2", march(13), "tla-1");

test("the groups of an invoice give that invoice back, at 22:00 and ready for a lot", () => {
  const invoice = toInvoice(aTranslation());
  // The amounts must agree with each other: 7.56 for the AMO and 5.04 for the patient make the
  // total of 12.6. Months count from 0 in a Date, so 2 is March.
  expect(invoice).toMatchObject({
    SecureType: SecureType.SV_TLA,
    InvoiceNumber: 57,
    TotalAmount: 12.6,
    TotalAmo: 7.56,
    TotalPatientToPay: 5.04,
    AmcFlowType: AmcFlowType.NoAmcFlow,
    PeriodEnd: new Date(2024, 2, 11),
    ExemptionCode: "0",
    InvoiceItems: [{ AllowanceCode: "AMI", InvoiceCoefficient: 4, RdvDate: new Date(2024, 2, 11, 22) }],
    FseDres: [{ Status: FseDreState.ToBatch, Crl: "CRL  ", BinaryDatas: "B2", TlaId: "tla-1" }],
  });
  expect(asSent(invoice)).toMatchObject({
    Hp: { InvoicingNumber: "756123451", SpecialityCode: 24 },
    Prescriber: { InvoicingNumber: "751123456" },
    Patient: { BirthRank: 1 },
  });
});

test("lines are taken by their numbers, with their complementary", () => {
  const covered = aCoveredInvoice();
  const [act, ifa, ik] = asSent(covered.toFsvGroups()).G16X0;
  // The lines are put in as IK, AMI, IFA and must come out as AMI, IFA, IK, so the order of the
  // list can't be what decides.
  const translation = aTranslation({ G16X0: [{ ...ik, G1820: { P02: "4" } }, act, ifa] }, covered);
  const invoice = toInvoice(translation);
  expect(invoice.InvoiceItems.map((line) => line.AllowanceCode)).toEqual(["AMI", "IFA", "IK"]);
  expect(invoice).toMatchObject({ AmcFlowType: AmcFlowType.InFse, TotalAmc: 7.82, ExemptionCode: "X" });
  expect(translation.getInvoiceItemsDescription()).toMatch(/^Le 11\/03\/24 : .*AMI.* \+ .*IFA.* \+ .*IK/);
});

test("a stored patient is only named", () => {
  const stored = aPatient({ Id: "patient-2", TimeStampDatas: "v1" });
  // The invoice carries the id alone and no Patient object, unlike the first test, where no stored
  // patient is given.
  expect(toInvoice(aTranslation(), anUnloadedFse(), stored)).toMatchObject({ Patient: null, PatientId: "patient-2" });
});

// The two numbers differ only in their third digit, 6 or 0, and the practice mode changes with it.
test.each([
  ["756123451", PracticeMode.Liberal],
  ["750123451", PracticeMode.Salaried],
])("%s prescribed to themselves on the day of the first act", (P04, PracticeMode) => {
  // The line of the 12th comes first in the list, so the expected 11th shows that the earliest
  // date is taken, not the first line's.
  const twoDays = priced(anInvoice([aLine({ RdvDate: march(12) }), aLine()]));
  // Without G1211 the default FSE is refused, as a later test shows; this one carries the holder's
  // number in P04 and again in P02, after 27 other characters.
  const invoice = toInvoice(aTranslation({ G1211: null }, twoDays), anUnloadedFse({ P02: "x".repeat(27) + P04, P04 }));
  expect(invoice.Prescriber).toMatchObject({ InvoicingNumber: P04, PracticeMode, SpecialityCode: 24, RppsNumber: "" });
  expect(invoice.PrescriptionDate).toEqual(new Date(2024, 2, 11));
});

// Exactly one group 151X and one 121X are required: removing the one gives none, and adding G1512
// or G1213 beside it gives two.
test.each([
  [{ G1511: null }, "Il existe 0 occurence(s) du groupe 151X."],
  [{ G1512: { P01: "202401150000" } }, "Il existe 2 occurence(s) du groupe 151X."],
  [{ G1213: { P01: "75012345" } }, "Il existe 2 occurences du groupe 121X au lieu de 1."],
  [{ G1211: null }, "Il n'existe aucune occurence du groupe 121X"],
  [{ G1910: null }, "Le groupe 1910 manque"],
])("a translation with %j is refused", (changes, message) => {
  expect(() => toInvoice(aTranslation(changes))).toThrow(message);
});

test("the patient is looked up with a certified NIR only where it is valid", () => {
  const G1130 = { P02: "1550599123456", P03: "7", P04: "195505050000", P05: "2" };
  // The key of a NIR is 97 less the remainder of its division by 97. For 2550599123456 the
  // remainder is 28, so 69 is valid and 68 is not.
  const vitale = (P02: string) => aTranslation({ G1130, G1160: { P01: "2550599123456", P02 } }).toVitale();
  // The number itself comes from G1130 in both cases; its key "7" is padded to "07" to make 15
  // digits.
  expect(vitale("69").getFullSocialSecurityNumber()).toBe("155059912345607");
  expect(vitale("69").VitaleBeneficiary).toMatchObject({ CertifiedNirNumber: "2550599123456", CertifiedNirKey: 69 });
  // An invalid key doesn't throw: the certified number and key are left out, and the birthday and
  // rank remain for the search.
  expect(vitale("68").VitaleBeneficiary).toEqual({ Birthday: "05/05/1955", BirthRank: 2 });
});
