/*
 * Checks the header groups in both directions: what they write from invoices, professionals and
 * patients, and what an invoice holds once they are read back. Two helpers carry most tests: one
 * loads a group and returns its fields as they are sent, the other builds a group from raw fields
 * and completes an invoice with it. Since the second returns the invoice, reads can be chained
 * where a group depends on an earlier one, such as a complementary insurer after the AMO.
 */
import { describe, expect, test } from "vitest";
import { AmcManagementType } from "../../../codes/amc/AmcManagementType.js";
import { CmuOrAmeType } from "../../../codes/amc/CmuOrAmeType.js";
import { AmoRightsDocumentType } from "../../../codes/amo/AmoRightsDocumentType.js";
import { RiskType } from "../../../codes/amo/RiskType.js";
import { NationalIdentificationType } from "../../../codes/people/professionals/NationalIdentificationType.js";
import { PracticeMode } from "../../../codes/people/professionals/PracticeMode.js";
import { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { emptyDate } from "../../../foundation/dates/arithmetic.js";
import type { Constructor } from "../../../foundation/model/CtorMapping.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { asSent } from "../../../foundation/requests/asSent.fixture.js";
import { engine } from "../../../shared.js";
import { Invoice } from "../../invoices/invoice/Invoice.js";
import { aLine, anInvoice } from "../../invoices/invoices.fixture.js";
import { aNurse, aPatient, aPrescriber } from "../../people/people.fixture.js";
import { Group1120 } from "./Group1120.js";
import { Group1130 } from "./Group1130.js";
import { Group1140 } from "./Group1140.js";
import { Group1150 } from "./Group1150.js";
import { Group1151 } from "./Group1151.js";
import { Group1160 } from "./Group1160.js";
import { Group1211 } from "./Group1211.js";
import { Group1213 } from "./Group1213_1214.js";
import { Group1310 } from "./Group1310.js";
import { Group1321 } from "./Group1321.js";
import { Group1410 } from "./Group1410.js";
import { Group1440 } from "./Group1440.js";
import { Group1511 } from "./Group1511.js";
import { Group1512 } from "./Group1512.js";
import { Group1513 } from "./Group1513.js";
import { Group1514 } from "./Group1514.js";
import { Group1515 } from "./Group1515.js";

type Fields = Record<string, string>;

/**
 * The default invoice is created anew at each call, so tests share nothing unless they pass one.
 * The invoice returned is the one passed in, which lets a call serve as the last argument of
 * another.
 */
function read(
  Class: Constructor<{ completeInvoice(invoice: Invoice): void }>,
  fields: Fields,
  invoice = new Invoice(),
) {
  buildWithProperties(fields, Class).completeInvoice(invoice);
  return invoice;
}

/**
 * Source is inferred from the group's own loadFromDB, so the compiler refuses a professional
 * passed to a group that loads an invoice.
 */
function written<Source>(group: { loadFromDB(source: Source): void }, source: Source) {
  group.loadFromDB(source);
  return asSent(group);
}

// P04 is expected as the number 3, while its neighbours are texts. toEqual tells 3 from "3", so a
// change of type would fail here.
test("the identification has the signatory's situation as a number", () => {
  const SignatoryHp = aNurse({ Id: "hp-2" }, { P01: 3 });
  expect(written(new engine.Group1110(), anInvoice([aLine()], { SignatoryHp }))).toEqual({
    P01: "000000057",
    P02: "1",
    P03: "202403310000",
    P04: 3,
    P05: "",
    P06: "",
  });
});

describe("the professionals", () => {
  // Comparing the values as a list also fixes the order and the count of the fields. The number of
  // nines set on the nurse must not show up: the card's 1000123456 and its key 5 are expected.
  test("the titular is written from the card, whose RPPS number wins", () => {
    expect(Object.values(written(new Group1120(), aNurse({ RppsNumber: "99999999999" })))).toEqual([
      "75612345",
      "1",
      "DURAND",
      "ANNE",
      "1",
      "24",
      "10",
      "01",
      "2",
      "3",
      "6",
      "L",
      "1000123456",
      "5",
    ]);
  });

  // Only the two fields that differ from the nurse above are compared: P06 goes from 24 to 1, and
  // P12 from L to S.
  test("a health centre has its own practice mode and speciality", () => {
    const centre = aNurse({ PracticeMode: PracticeMode.Salaried, SpecialityCode: 1 }, { P09: "75012345" });
    expect(written(new Group1120(), centre)).toMatchObject({ P06: "1", P12: "S" });
  });

  // The structure's identifier has fifteen characters, of which the first fourteen are expected.
  // The RPPS number 10009876543 is split into 1000987654 and its key 3.
  test("a structure without a name takes the card's, and a substitute is named by card and RPPS number", () => {
    const nurse = aNurse({ RppsNumber: "10009876543" }, { P06: "123456789012345", P08: "" });
    const card = nurse.HpSmartcard ?? new engine.HpSmartcard();
    expect(written(new Group1140(), card)).toEqual({ P01: "4", P02: "12345678901234", P03: "DURAND" });
    expect(Object.values(written(new Group1150(), nurse))).toEqual(["75612345", "1", "DURAND", "ANNE", "S"]);
    expect(written(new Group1151(), nurse)).toEqual({ P01: "1000987654", P02: "3" });
    // Once the nurse's own identification is of the RPPS type, the same group must come out
    // without a single field.
    nurse.NationalIdentificationType = NationalIdentificationType.RPPS;
    expect(written(new Group1151(), nurse)).toEqual({});
  });
});

describe("the beneficiary", () => {
  // The birthday is a text in the order day, month, year, and is not a calendar date: 05/13/1955,
  // with its month 13, must be written as 195513050000.
  const withoutCard = (SecureType: SecureType, Birthday = "05/13/1955") =>
    written(
      new Group1130(),
      anInvoice([aLine()], { SecureType, CoverageCode: 30057, Patient: aPatient({ Birthday }) }),
    );
  // The fields that don't depend on how the invoice is secured. P07 and P08, which do, are added
  // by each expectation.
  const file = { P01: "A", P02: "2550599123456", P03: "69", P04: "195513050000", P05: "1", P06: "00", P09: "" };

  test("comes from the card where the invoice is secured with it", () => {
    const invoice = anInvoice([aLine()]);
    const card = invoice.getInvoiceUsableVitaleSupport();
    expect(written(new Group1130(), invoice)).toMatchObject({ P02: card?.SocialSecurityNumber, P07: "0", P08: "0000" });
    // The first write has succeeded, so the day 00 put on the card is the sole cause of the error,
    // whose message must name the card and not the patient's file.
    Object.assign(card?.VitaleBeneficiary ?? {}, { Birthday: "00/05/1955" });
    expect(() => written(new Group1130(), invoice)).toThrow("dans les données de la carte Vitale du patient");
  });

  // The coverage code 30057 is split into 3 and 0057 for a visit, and left empty in degraded mode.
  // An invoice secured by the card can't fall back on the file, so it throws.
  test("comes from the file otherwise, with the coverage only where that was the card's", () => {
    expect(withoutCard(SecureType.SV_Degraded)).toEqual({ ...file, P07: "", P08: "" });
    expect(withoutCard(SecureType.SV_Visite)).toEqual({ ...file, P07: "3", P08: "0057" });
    expect(() => withoutCard(SecureType.SV_Vitale)).toThrow("les données vitales n'existent plus");
  });

  // Refused are an empty text, a day of one digit, a month 00 and a year 0000. The message must
  // quote the value as it was typed.
  test.each(["", "5/05/1955", "05/00/1955", "05/05/0000"])("can't be born on « %s »", (birthday) => {
    expect(() => withoutCard(SecureType.SV_Degraded, birthday)).toThrow(
      `La valeur « ${birthday} » comme date de naissance indiquée dans la fiche du patient`,
    );
  });

  // Both parts are filled up with zeros on the left: 12345 becomes thirteen digits and 7 becomes
  // 07. For the certified number the key 69 is right, and 68 leaves the property undefined.
  test("is read back on fifteen characters, with a certified NIR only where its key is right", () => {
    const invoice = read(Group1130, { P02: "12345", P03: "7", P04: "195513050000", P05: "2" });
    expect(invoice.Patient).toMatchObject({ SocialSecurityNumber: "000000001234507", Birthday: "05/13/1955" });
    expect(read(Group1160, { P01: "2550599123456", P02: "68" }).Patient?.CertifiedNir).toBeUndefined();
    expect(read(Group1160, { P01: "2550599123456", P02: "69" }).Patient?.CertifiedNir).toBe("255059912345669");
  });
});

describe("the prescriber", () => {
  // Months count from 0 in a JavaScript Date, so this is 1 March, written as 202403010000.
  const invoice = Object.assign(new Invoice(), { PrescriptionDate: new Date(2024, 2, 1) });
  const salaried = { PracticeMode: PracticeMode.Salaried, SpecialityCode: 1, StructureNumber: "750A" };

  // The salaried prescriber has one more field, 01, in third place, which moves the date and what
  // follows by one. Missing numbers become empty texts and don't shorten the group.
  test.each([
    [{}, ["75112345", "6", "202403010000", "", "1000123456", "5", ""]],
    [{ InvoicingNumber: null, RppsNumber: null }, ["", "", "202403010000", "", "", "", ""]],
    [salaried, ["75112345", "6", "01", "202403010000", "", "1000123456", "5", "750A"]],
  ])("%j is written", (values, fields) => {
    expect(Object.values(asSent(aPrescriber(values).toGroup121x(invoice)))).toEqual(fields);
  });

  // A round trip: what toGroup121x wrote is read by Group1213, and each number must come back
  // joined to its key, as in 75112345 and 6.
  test("is read back from the shifted fields of an establishment", () => {
    const back = read(Group1213, asSent(aPrescriber(salaried).toGroup121x(invoice)));
    expect(back.Prescriber).toMatchObject({ ...salaried, InvoicingNumber: "751123456", RppsNumber: "10001234565" });
    expect(back.PrescriptionDate).toEqual(invoice.PrescriptionDate);
  });

  // The three numbers differ in their third digit alone, 6, 3 or 1, and that is what changes the
  // expected speciality.
  test.each([
    ["75612345", SpecialityCode.Infirmier],
    ["75312345", SpecialityCode.Labo],
    ["75112345", SpecialityCode.None],
  ])("%s has the speciality of its category, and zeros are nothing", (P01, code) => {
    const back = read(Group1211, { P01, P02: "1", P03: "000000000000", P05: "0000000000", P06: "0", P07: "A1" });
    expect(back.Prescriber).toMatchObject({ SpecialityCode: code, RppsNumber: "", StructureNumber: "" });
    expect(back.PrescriptionDate).toEqual(emptyDate());
  });
});

describe("the insurers that are read back", () => {
  // A function and not a constant, because the tests go on completing the invoice and each needs a
  // fresh one. The code 017510012 comes from 1, 751 and 12, filled up to two, three and four
  // digits.
  const withAmo = () => read(Group1310, { P01: "1", P02: "751", P03: "12" });

  test("the AMO's codes are completed, and its rights are the card's", () => {
    const support = withAmo().AmoSupport;
    expect(support?.Amo?.getAmoCode()).toBe("017510012");
    expect(support?.AmoRightsDocumentType).toBe(AmoRightsDocumentType.VitaleCard);
  });

  const { Single, AttestationRequired } = AmcManagementType;
  // Up to eight significant digits make a mutual's number: 0012345678 gives 12345678 and 123 gives
  // 00000123. The nine digits of the last row make a code of ten characters instead, and no
  // mutual's number.
  test.each([
    [{ P01: "89", P02: "         M" }, "99999997", "", Single, CmuOrAmeType.CmuC],
    [{ P01: "91", P02: "M", P05: "2 T1" }, "11111119", "", AttestationRequired, CmuOrAmeType.AcsTpiA],
    [{ P02: "0012345678" }, "12345678", "", Single, CmuOrAmeType.None],
    [{ P02: "123" }, "00000123", "", Single, CmuOrAmeType.None],
    [{ P02: "123456789" }, "", "0123456789", Single, CmuOrAmeType.Unknown],
  ])("the complementary %j", (fields, mutnum, AmcCode, ManagementType, CmuOrAmeType) => {
    // The row is spread last, so its own P05 replaces the default 4 T1. The class expected on the
    // next line depends on whether the row brought one.
    const invoice = read(Group1321, { P05: "4 T1", ...fields }, withAmo());
    const Class = "P05" in fields ? engine.PrescriptionAmcSupport : engine.AmcSupportFromVitaleCard;
    expect(invoice.AmcSupport).toBeInstanceOf(Class);
    expect(invoice.AmcSupport?.getOriginalMutnum()).toBe(mutnum);
    expect(invoice.AmcSupport?.AmcCode ?? "").toBe(AmcCode);
    expect(invoice.AmcSupport).toMatchObject({ ManagementType, CmuOrAmeType, RightsPeriodOpened: true });
  });

  // The M alone isn't enough: it gave a complementary with P01 at 89 and 91 above, and gives none
  // at 05.
  test("a top M of an ordinary contract is no complementary", () => {
    expect(read(Group1321, { P01: "05", P02: "M" }, withAmo()).AmcSupport).toBeUndefined();
  });

  // The flags are the AMO's third paying, then the complementary's. Frame 2 is tried both ways,
  // since there the second flag follows the presence of a complementary.
  test.each([
    ["1", true, [false, false]],
    ["2", false, [true, false]],
    ["2", true, [true, true]],
    ["3", false, [true, true]],
    ["4", false, [false, true]],
  ])("the frame %s, with a complementary: %s", (P01, hasAmc, flags) => {
    // The innermost call runs first: the AMO, then the complementary, then the frame, which needs
    // to know whether there is one.
    const invoice = read(Group1410, { P01 }, read(Group1321, { P02: hasAmc ? "123" : "" }, withAmo()));
    expect([invoice.AmoPayingThird, invoice.AmcPayingThird]).toEqual(flags);
  });

  test("an unknown frame is refused", () => {
    expect(() => read(Group1410, { P01: "9" })).toThrow("ReimbursementScope");
  });

  // Besides the ordinary cases, an empty accident date must become the empty date, an accident
  // without a number must pass, and the last two digits of 00002550 are cents, which gives 25.5.
  test("each risk brings its data", () => {
    expect(read(Group1511, { P01: "", P02: "O" }, withAmo())).toMatchObject({
      RiskType: RiskType.Disease,
      PrivacyAccidentDate: emptyDate(),
      LocalPlan: true,
      AmoSupport: { LocalPlan: true },
    });
    expect(read(Group1512, { P01: "202401150000" }).MaternityDate).toEqual(new Date(2024, 0, 15));
    expect(read(Group1513, { P01: "202401150000", P02: "", P03: "" }, withAmo()).TreatmentWorkAccident).toMatchObject({
      AccidentDate: new Date(2024, 0, 15),
      AmoCode: "017510012",
    });
    expect(() => read(Group1513, { P01: "202401150000", P02: "1234", P03: "5" })).toThrow("Le N° d'AT 12345 provenant");
    expect(() => read(Group1514, {})).toThrow("Non implémentée");
    expect(read(Group1515, { P01: "00002550" }).AmoSupport).toMatchObject({ SmgSupport: true, SmgAmount: 25.5 });
  });
});

// filter keeps the order of the letters tried, hence A, Y, I, J. The empty text is tried too, as
// an invoice without forcing must not conflict.
test("only the forcings of third paying and of an exemption conflict with ADRi", () => {
  const conflicts = (P01: string) => Object.assign(new Group1440(), { P01 }).isADRiIncompatibleAmoForcingIndicator();
  expect([..."MASWTUYZDNOPRGHIJ", ""].filter(conflicts)).toEqual([..."AYIJ"]);
  expect(read(Group1440, { P01: " A " })).toMatchObject({ AmoForcingCode: "A", AmcForcingCode: "" });
});
