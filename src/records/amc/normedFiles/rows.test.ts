/*
 * Tests conventions, groupings and correspondences through their keys, matching, validation,
 * display texts and list filter. The cases start from shared field sets and override a few values,
 * so each shows just what differs. Validation is tested both for its verdict and for the codes it
 * rewrites in the row.
 */
import { describe, expect, test } from "vitest";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { asSent } from "../../../foundation/requests/asSent.fixture.js";
import { verdict } from "../../settings/settings.fixture.js";
import { AmcConvention } from "./AmcConvention.js";
import { AmcCorrespondence } from "./AmcCorrespondence.js";
import { AmcGrouping } from "./AmcGrouping.js";
import { parseConventionCompositKey } from "./AmcHelper.js";

/**
 * A convention in single management, valid as it stands. Being of type "RO", it needs neither a
 * paper attestation use nor a DRE address.
 */
const single = {
  CategoryCode: 6,
  SpecialityCode: 24,
  SignatoryCode: "123",
  ConventionType: "RO",
  SecondaryEndPoint: "01???????",
  AmcCode: "4567",
  AgreementType: "T",
  StsSwitchCode: "4",
};
/**
 * Spread over `single`, this gives a valid convention in separate management. Its agreement type
 * stays "T", so the address fields are required.
 */
const separate = {
  ConventionType: "MU",
  SecondaryEndPoint: "A1",
  PaperAttestationUse: 0,
  RoutingCode: "AC",
  HostIdentifier: "7",
  DomaineName: "MUTUELLE",
};
const convention = (values: object = {}) => buildWithProperties({ ...single, ...values }, AmcConvention);
const grouping = (values: object) => buildWithProperties({ ...single, ...values }, AmcGrouping);

describe("the key of a convention", () => {
  test("parses back", () => {
    const key = convention().getCompositeKey();
    // Category 6, speciality 24, signatory padded to 10, type, end point of 9, AMC number padded
    // to 10 and agreement T make 35 characters, the one length that the parser accepts.
    expect(key).toBe("6240000000123RO01???????0000004567T");
    expect(parseConventionCompositKey(key)).toEqual({
      categoryCode: "6",
      specialityCode: "24",
      signatoryCode: "0000000123",
      conventionType: "RO",
      secondaryEndPoint: "01???????",
      amcCode: "0000004567",
      agreementType: "T",
    });
    expect(AmcConvention.replaceAgreementTypeInCompositeKey(key, "H")).toBe("6240000000123RO01???????0000004567H");
    expect(AmcConvention.replaceCategoryCodeInCompositeKey(key, 7)).toBe("7240000000123RO01???????0000004567T");
  });

  // Missing texts are filled with spaces and missing codes with zeros. A 14-character AMC number
  // isn't cut, so its key has 39 characters and can't be parsed back.
  test.each([
    [{ ConventionType: "", SecondaryEndPoint: "A1" }, "6240000000123  A1       0000004567T"],
    [{ AmcCode: "12345678901234" }, "6240000000123RO01???????12345678901234T"],
    [
      { SignatoryCode: null, ConventionType: null, SecondaryEndPoint: null, AmcCode: null, AgreementType: null },
      "6240000000000           0000000000 ",
    ],
  ])("with %j", (values, key) => {
    expect(convention(values).getCompositeKey()).toBe(key);
  });
});

describe("matching", () => {
  // An empty type or end point in the criterion doesn't restrict the match. A pattern may sit
  // inside a longer value, as "A?" does in "BAC", but the shorter "0175" fails. Without a wildcard
  // the values must be equal. "." and "(" stand for themselves.
  test.each([
    ["01???????", "RO", "017510001", true],
    ["01???????", "RO", "027510001", false],
    ["01???????", "RO", "0175", false],
    ["01???????", "ro", "017510001", false],
    ["01???????", "RO", "", true],
    ["01???????", "", "", true],
    ["A?", "", "BAC", true],
    ["AB", "", "ABC", false],
    [".?", "", "AB", false],
    ["(?", "", "(B", true],
  ])("a row for %s and the criterion (%j, %j): %s", (SecondaryEndPoint, type, endPoint, expected) => {
    expect(convention({ SecondaryEndPoint }).isLikeCriterion(type, endPoint)).toBe(expected);
  });

  // Both sides are padded to 10 first, so "12??" is compared as "00000012??" and meets
  // "0000001234".
  test.each([
    ["12??", "1234", true],
    ["12??", "0000001234", true],
    ["12??", "1334", false],
    ["00123456", "123456", true],
    ["123456", "1234567", false],
  ])("a grouping for %s and the AMC %s: %s", (AmcCode, code, expected) => {
    expect(grouping({ AmcCode }).isLikeAmcCode(code)).toBe(expected);
  });

  // In the second case the joined texts are the same, "12345678017510001", but split elsewhere.
  // That is why a row without a wildcard compares each code on its own.
  test.each([
    ["017510001", "12345678", "017510001", true],
    ["017510001", "1234567", "8017510001", false],
    ["01751????", "12345678", "017519999", true],
    ["01751????", "12345679", "017519999", false],
  ])("a correspondence for the AMO %s and (%s, %s): %s", (AmoCode, mutnum, amo, expected) => {
    const row = buildWithProperties({ Mutnum: "12345678", AmoCode }, AmcCorrespondence);
    expect(row.isLikeMutnumAndAmoCode(mutnum, amo)).toBe(expected);
  });

  test("a code that is no text is refused", () => {
    expect(() => Object.assign(convention(), { AmcCode: 12 })).toThrow("de type Number au lieu de String");
  });
});

describe("validation", () => {
  // The expected text joins the property and the short title of the first problem. Two spaces as a
  // signatory are incorrect, not missing, and category 0 is valid where -1 is not.
  test.each([
    [{}, "valid"],
    [{ SignatoryCode: "" }, "SignatoryCode: Identifiant du signataire requis"],
    [{ SignatoryCode: "  " }, "SignatoryCode: Identifiant du signataire incorrect"],
    [{ CategoryCode: -1 }, "CategoryCode: Code Catégorie requis"],
    [{ CategoryCode: 0, AmcCode: "" }, "valid"],
    [{ ConventionType: "ro", SecondaryEndPoint: "" }, "SecondaryEndPoint: Critère secondaire requis"],
    [{ ConventionType: "ro", SecondaryEndPoint: "001" }, "SecondaryEndPoint: Critère secondaire incorrect"],
    [{ AmcCode: "000" }, "AmcCode: Numéro de la complémentaire incorrect"],
    [{ AgreementType: null }, "AgreementType: Type d'accord requis"],
    [{ StsSwitchCode: null }, "StsSwitchCode: Code d'aiguillage STS requis"],
    [{ StsSwitchCode: null, StsDeactivated: true }, "valid"],
    [{ StsSwitchCode: "u" }, "StsSwitchCode: Code d'aiguillage STS incorrect"],
    [{ OperatorCode: "00" }, "OperatorCode: Opérateur de règlement incorrect"],
    [{ ...separate, SecondaryEndPoint: "" }, "valid"],
    [{ ...separate, PaperAttestationUse: -1 }, "PaperAttestationUse: Usage de l'attestation papier requis"],
    [{ ...separate, RoutingCode: " " }, "RoutingCode: Code routage requis"],
    [{ ...separate, RoutingCode: "", AgreementType: "H" }, "valid"],
    [{ ...separate, HostIdentifier: "" }, "HostIdentifier: Identificant de l'hôte requis"],
    [{ ...separate, HostIdentifier: "00" }, "HostIdentifier: Identifiant de l'hôte incorrect"],
    [{ ...separate, DomaineName: null }, "DomaineName: Nom de domaine requis"],
  ])("of a convention with %j", (values, expected) => {
    expect(verdict(convention(values))).toBe(expected);
  });

  // The same empty number is valid for a convention, as the table above shows.
  test("of a grouping requires its AMC number", () => {
    expect(verdict(grouping({ AmcCode: "" }))).toBe("AmcCode: Numéro de la complémentaire requis");
    expect(verdict(grouping({ AmcCode: "12??" }))).toBe("valid");
  });

  test.each([
    ["7", "007"],
    ["7a", "07A"],
    ["a", "a"],
  ])("brings the codes to their stored form, the host %s as %s", (HostIdentifier, host) => {
    // Speciality 0 replaces the 24 of `single`, so the 24 expected below comes from the
    // configuration.
    const keyedIn = { SignatoryCode: "ab", ConventionType: "mu", SpecialityCode: 0, StsSwitchCode: "m" };
    const row = convention({ ...separate, ...keyedIn, OperatorCode: "12345", HostIdentifier });
    // This must come before `asSent`, because the checks write the stored forms into the row.
    expect(verdict(row)).toBe("valid");
    expect(asSent(row)).toMatchObject({
      SignatoryCode: "00000000AB",
      ConventionType: "MU",
      SpecialityCode: 24,
      AmcCode: "0000004567",
      SecondaryEndPoint: "A1",
      StsSwitchCode: "M",
      OperatorCode: "0000012345",
      HostIdentifier: host,
    });
  });
});

// These rows aren't validated first, so the host shows as "7" and not "007". `as const` keeps the
// method names literal, which lets the indexed call below type-check.
test.each([
  [{ AmcDesignation: "MUTUELLE D'ICI" }, "uiGetAmcInfosText", "4567 Mutuelle D'Ici"],
  [separate, "uiGetAmcInfosText", "AC / 7 / mutuelle"],
  [{ ...separate, HostIdentifier: "" }, "uiGetAmcInfosText", "Incomplète"],
  [{ SecondaryEndPoint: "01__1___4" }, "getTypeAndSecondaryEndPoint", "RO / 01 ??1 ???4"],
  [{ ...separate, ConventionType: "" }, "getTypeAndSecondaryEndPoint", "A1"],
  [{ CategoryCode: -1 }, "getCategoryText", "-1"],
  [{ CategoryCode: 0 }, "getCategoryText", "CS"],
  [{}, "getStsStateInfoText", "4 - FFSA (activé)"],
  [{ StsSwitchCode: null, StsDeactivated: true }, "getStsStateInfoText", "désactivé"],
  [{ SvTrustTransmitter: { Name: "OCT", Email: "a@b.fr" } }, "getSvTrustTransmitterText", "OCT (a@b.fr)"],
  [{ SvTrustTransmitter: null }, "getSvTrustTransmitterText", ""],
] as const)("a convention with %j: %s gives %j", (values, operation, text) => {
  expect(convention(values)[operation]()).toBe(text);
});

// Case is ignored, so "RHÔ" finds "Rhône". "12" is found in the signatory code "123", and a blank
// filter keeps the row.
test.each([
  [" ", true],
  ["RHÔ", true],
  ["12", true],
  ["loire", false],
])("the list's filter %j finds a convention by its signatory: %s", (Value, expected) => {
  const row = convention({ SignatoryName: "Union du Rhône" });
  expect(row.$$matchFilter({ Value }, row)).toBe(expected);
});
