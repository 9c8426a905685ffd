/*
 * Checks the nurses' rules against their real tables, one group for each kind of question:
 * packages, article 11B, full-rate cumulation, incompatibilities and the order of favourites. Acts
 * are written as short texts that `act` turns into records, so a case reads as one line. Many
 * cases come in pairs, either the same acts on the last day before a change and on the day itself,
 * or the same two acts swapped.
 */
import { describe, expect, it } from "vitest";
import { ePrescriptionType } from "../../../codes/prescriptions/ePrescriptionType.js";
import { emptyDate } from "../../../foundation/dates/arithmetic.js";
import { day, ngap, supportRow } from "../../../records/acts/acts.fixture.js";
import { AllowanceDiverse } from "../../../records/acts/allowances/AllowanceDiverse.js";
import { aLine, anInvoice } from "../../../records/invoices/invoices.fixture.js";
import { NgapCareSessionItem } from "../sessions/NgapCareSessionItem.js";
import { NgapNamesNurseHelper } from "./NgapNamesNurseHelper.js";
import { SpecificRulesNurse } from "./SpecificRulesNurse.js";

const { Standard, IPA } = ePrescriptionType;
/**
 * One instance serves all the cases. Building it reads the OBSP end date from
 * `globals.KelmConfig`, so that configuration must be ready when this module loads.
 */
const rules = new SpecificRulesNurse();
const today = day("15/03/2021", 8);

/** "NUR1 AIS 3"; a name alone is an AMI 1. */
function act(text: string) {
  // A default replaces only a missing word: "BSA BSA" gets coefficient 1, and "PLU" gets both AMI
  // and 1.
  const [name = "", AllowanceCodeList = "AMI", coefficient = "1"] = text.split(" ");
  return ngap(name, { AllowanceCodeList, Coefficient: Number(coefficient) });
}

describe("packages", () => {
  // The rank belongs to the first act. IM beside SSI1 passes from 3 to 2 when its start date is
  // reached, while PSG beside NUR1 passes from 3 to 1. GAR1 and GAR2 show that swapping the acts
  // changes the result.
  it.each([
    ["IFI", "NUR1", "15/03/2021", 1],
    ["IFIMP", "NUR1", "15/03/2021", 1],
    ["IFIMP", "BSA", "15/03/2021", 1],
    ["NUR1", "IFI", "15/03/2021", 3],
    ["BSA", "BSB", "15/03/2021", 1],
    ["PSG", "NUR1", "30/11/2019", 3],
    ["PSG", "NUR1", "01/12/2019", 1],
    ["VC19", "BSC", "29/02/2020", 3],
    ["VC19", "BSC", "01/03/2020", 1],
    ["IM", "SSI1", "30/04/2020", 3],
    ["IM", "SSI1", "01/05/2020", 2],
    ["IM", "SAP", "01/05/2020", 3],
    ["PUGC", "NUR1", "15/03/2021", 3],
    ["ATPD", "BSA", "15/03/2021", 1],
    ["GAR1", "GAR2", "15/03/2021", 3],
    ["GAR2", "GAR1", "15/03/2021", 1],
    ["SAP", "SAP", "15/03/2021", 1],
    ["NUR1", "PLU", "15/03/2021", 1],
  ])("%s beside %s on %s starts at rank %i", (name, packageName, date, rank) => {
    const found = rules.getCumulableWithPackageStartingNgapRank(act(name), act(packageName), day(date, 23), Standard);
    expect(found).toBe(rank);
  });

  it("name no act twice for one package, which would fail its invoicing", () => {
    // The helper's members are single names, lists or functions that return lists; calling the
    // functions and flattening one level gives a single list.
    const names = Object.values(NgapNamesNurseHelper).flatMap(
      (value) => (typeof value === "function" ? value() : value) as unknown,
    );
    // The cast leaves the elements as `unknown`, so this filter drops what is not a name and gives
    // the loop its string type.
    for (const name of names.filter((name) => typeof name === "string")) {
      // One call puts the act to all the packages that have data for this type, so a failing
      // lookup in any of them shows here.
      expect(() => rules.getIncludedInPackageNgapNames(name, today, Standard)).not.toThrow();
    }
  });

  it("include nothing in an advanced-practice prescription", () => {
    // `toEqual` compares the order too, and that is the order of the package table: moving a
    // package there can break this line.
    expect(rules.getIncludedInPackageNgapNames("PSTL", today, Standard)).toEqual(["GAR2", "GAR1", "SAP"]);
    expect(rules.getIncludedInPackageNgapNames("PSTL", today, IPA)).toEqual([]);
    // In a standard prescription the same pair starts at rank 3, as the table above expects.
    expect(rules.getCumulableWithPackageStartingNgapRank(act("NUR1"), act("IFI"), today, IPA)).toBe(1);
  });

  it("tell since when an act is payable beside them", () => {
    const since = (name: string) =>
      rules.getCumulableWithPackageApplicationDate(act(name), act("BSA"), today, Standard);
    // The three possible answers: a start date for IM, the empty date for PLU and null for NUR1. A
    // caller must not take the empty date for null.
    expect(["IM", "PLU", "NUR1"].map(since)).toEqual([day("01/05/2020"), emptyDate(), null]);
  });

  // The package must match by code and coefficient: IFI 0.01 and AIS 4 fail although their codes
  // are known. BSI1 fails because its own code is DI, not AMI. IM on that day has the right codes
  // and date, but the package still includes it, so it stays unconverted.
  it.each([
    ["PLU", "NUR1 AIS 3", "01/01/2020", Standard, true],
    ["PLU", "NUR1 AIS 3", "31/12/2019", Standard, false],
    ["PLU", "BSB BSB 1", "15/03/2021", Standard, true],
    ["PLU", "IFI IFI 1", "15/03/2021", Standard, true],
    ["PLU", "IFI IFI 1", "15/03/2021", IPA, false],
    ["PLU", "IFIMP IFI 0.01", "15/03/2021", Standard, false],
    ["PLU", "SSCP AIS 4", "15/03/2021", Standard, false],
    ["IM", "NUR1 AIS 3", "30/04/2020", Standard, false],
    ["BSI1 DI 2.5", "NUR1 AIS 3", "15/03/2021", Standard, false],
  ])("%s beside %s on %s (type %i) becomes AMX: %s", (name, packageAct, date, type, isConverted) => {
    expect(rules.isAmxConversionApplicable(act(name), act(packageAct), day(date), type)).toBe(isConverted);
  });
});

describe("article 11B", () => {
  const inSession = (text: string) => {
    const known = act(text);
    // The code and the coefficient are read as of `today`, whatever the date of the case.
    const { defaultAllowanceCode: code, Coefficient } = known.getProperRule(today);
    const line = aLine({ OriginalCoefficient: Coefficient ?? 1 });
    return new NgapCareSessionItem(anInvoice([line]), line, supportRow(code), new AllowanceDiverse(), known);
  };

  // PSG is exempt beside NUR1 AIS 3, but ranked again once another AIS package, SAP AIS 3.1, joins
  // them. TAC19 turns from exempt to ranked when PRCC19 is in the session.
  it.each([
    ["IM", [], "15/03/2021", true],
    ["NUR1 AIS 3", ["IM"], "15/03/2010", false],
    ["MASSAGE HN", ["IM"], "15/03/2021", false],
    ["PSG", ["NUR1 AIS 3", "IM"], "01/12/2019", false],
    ["PSG", ["IM"], "30/11/2019", true],
    ["PSG", ["NUR1 AIS 3", "SAP AIS 3.1"], "01/12/2019", true],
    ["VC19", [], "01/03/2020", false],
    ["VC19 AMX", ["BSA BSA"], "01/03/2020", true],
    ["TAC19", ["IM"], "15/03/2021", false],
    ["TAC19", ["PRCC19"], "15/03/2021", true],
    ["INJ19 INJ", [], "15/03/2021", false],
  ])("%s beside %j on %s is ranked: %s", (name, others, date, isRanked) => {
    // The examined act is itself among the session's items, as well as the others.
    const session = { careSessionDateTime: day(date, 8), careSessionItems: [name, ...others].map(inSession) };
    expect(rules.isArticle11bApplicable(act(name), session)).toBe(isRanked);
  });
});

describe("full-rate cumulation", () => {
  // FPC lists FPL, but FPL has no entry of its own, so only the first direction holds. ATPLE with
  // PLE is false because derogation sets are not part of this table.
  it.each([
    ["ISCI", "ISCI", true],
    ["ATPD", "PSTD", true],
    ["FPC", "FPL", true],
    ["FPL", "FPC", false],
    ["CFSC", "FSC", false],
    ["ATPLE", "PLE", false],
  ])("of %s with %s: %s", (name, other, isCumulable) => {
    expect(rules.isCumulableAtFullRate(act(name), act(other))).toBe(isCumulable);
  });

  // FPL has no entry and no set, so it is told of the lists that name it; FPC's list holds just
  // FPL, hence its own name. RSUPO is in four sets, whose repeated names are reduced to three.
  it.each([
    ["FSC", ["FPC", "FSC"]],
    ["FPL", ["FPL"]],
    ["PLE", ["ATPLE"]],
    ["RSUPO", ["SCAPO", "CFRDPO", "SCPAPO"]],
    ["IM", []],
  ])("is told in the notes of %s as %j", (name, names) => {
    expect(rules.getFullRateCumulNgapNames(name)).toEqual(names);
  });
});

describe("incompatibilities", () => {
  // True means that the first act becomes free. VAC19 refuses any act, whereas IM has no rule, so
  // only one direction holds. OBSP loses its incompatibility with ISCI after the configured end
  // date.
  it.each([
    ["TLL", "TLD", "15/03/2021", true],
    ["TLD", "TLL", "15/03/2021", false],
    ["DSI2", "BSI1", "15/03/2021", true],
    ["BSI1", "DSI2", "15/03/2021", false],
    ["SSI2", "SSCP", "15/03/2021", true],
    ["OBSP", "ISCI", "30/11/2019", true],
    ["OBSP", "ISCI", "01/12/2019", false],
    ["VAC19", "IM", "15/03/2021", true],
    ["IM", "VAC19", "15/03/2021", false],
  ])("%s is free beside %s on %s: %s", (name, other, date, isFree) => {
    expect(rules.isIncompatible(act(name), act(other), day(date, 23))).toBe(isFree);
  });

  it("allow some acts once a passage", () => {
    const isSingle = (name: string | null) => rules.isIncompatibleWithHimself(name ? act(name) : null, today);
    // TLD lists itself and TC19 refuses every act, itself included. TLL lists only TLD, IM has no
    // rule, and null is accepted and gives false.
    expect(["TLD", "TC19", "TLL", "IM", null].map(isSingle)).toEqual([true, true, false, false, false]);
  });

  it("describe themselves", () => {
    const describeRule = (name: string) => rules.getIncompatibilityRule(name)?.getRuleHtmlDescription(name);
    // Must match the bullet built in `IncompatibilityRuleBase`, with its six non-breaking spaces.
    const bullet = "<br/>&nbsp;&nbsp;&nbsp;&nbsp;&nbsp;&nbsp;- ";
    expect(describeRule("TLS")).toBe(
      "L'acte <strong>TLS</strong> ne peut pas être exécuté en même temps que les actes TLL, TLD et TLS." +
        "<br/>=> Si une <strong>séance de soins</strong> contient l'acte <strong>TLS</strong> et <strong>l'un de ces actes</strong>, " +
        "lors de la <strong>facturation</strong>, il est <strong>facturé</strong> en <strong>Gratuit</strong> (pas d'honoraires) lorsque le mode de facturation est <strong>Automatique</strong>.",
    );
    // With a single listed act the text is in the singular and names that act again, where several
    // become "l'un de ces actes".
    expect(describeRule("TLL")).toMatch(/en même temps que l'acte TLD\..* et <strong>l'acte TLD<\/strong>, lors/);
    expect(describeRule("TC19")).toContain(
      `et <strong>d'autres actes</strong> :${bullet}lors de la <strong>facturation</strong>, elle <strong>s'arrête</strong>.` +
        `${bullet}lors du <strong>calcul des statistiques</strong>, l'acte <strong>TC19</strong> est considéré comme <strong>gratuit</strong>.`,
    );
  });
});

// There are 24 favourites. AMX is at index 12, so it gives 12 + 1 = 13, then 24 - 12 = 12. AMK is
// not among them and gives the two infinities.
it.each([
  ["DI", 1, 24],
  ["AMX", 13, 12],
  ["MM", 24, 1],
  ["AMK", Number.POSITIVE_INFINITY, Number.NEGATIVE_INFINITY],
])("the favourite order of %s is %d, and %d descending", (code, ...orders) => {
  expect([false, true].map((descending) => rules.getAllowanceCodeFavoriteOrder(code, descending))).toEqual(orders);
});
