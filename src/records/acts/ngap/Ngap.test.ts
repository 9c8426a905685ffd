/*
 * Tests an act of the nomenclature through its rules: which rule holds on a day, what the choice
 * lists offer, how the editor's accessors reach the latest rule, and what the history and the
 * notes on cumulation say. The fixture builds an act from a name and one set of values for each
 * rule, and dates are written with the day first. Expected texts are mostly compared whole, so
 * blanks and punctuation in them count.
 */
import { describe, expect, test } from "vitest";
import { configure } from "../../../../test/configure.fixture.js";
import { NgapState } from "../../../codes/acts/NgapState.js";
import { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { setPropertyValue, toObservable } from "../../../foundation/model/Observable.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { buildParamJSon } from "../../../foundation/objects/Json.js";
import { day, ngap } from "../acts.fixture.js";
import { Ngap } from "./Ngap.js";
import { NgapRule } from "./NgapRule.js";

/**
 * Lies within the open period of the second rule and after the end of the first.
 */
const today = day("01/03/2024");
/**
 * Ends on the day before the second begins, so the two neither overlap nor leave a gap.
 */
const first = { StartApplicationDate: day("01/01/2020"), EndApplicationDate: day("31/12/2021") };
const second = { StartApplicationDate: day("01/01/2022") };

describe("the rule of a day", () => {
  test("is the one whose period holds it, whatever the hour", () => {
    const act = ngap("IM", { ...first, Coefficient: 1 }, { ...second, Coefficient: 2 });
    // Late in the evening of the last day, the first rule must still hold.
    expect(act.getProperRule(day("31/12/2021", 23)).Coefficient).toBe(1);
    expect(act.getProperRule(day("01/01/2022")).Coefficient).toBe(2);
  });

  test("must exist, and only once", () => {
    // The rule without values starts in 1900 and has no end, so it overlaps with the other.
    expect(() => ngap("IM", second, {}).getProperRule(today)).toThrow(
      "Plusieurs NgapRule applicables au 01/03/2024 pour l'acte IM",
    );
    // An act without any rule is told apart from one whose rules miss the day. With true, it
    // receives a default rule instead of an error.
    expect(() => ngap("IM").getProperRule(today)).toThrow("Les NgapRules ne sont pas chargés dans le contexte.");
    expect(ngap("IM").getProperRule(today, true)).toEqual(new NgapRule());
  });
});

test("a rule's codes are read without blanks, and the first is the default", () => {
  // The split gives an empty text, AMK, an empty text, a blank and "AMC " with its trailing blank.
  // Trimming and dropping the empty ones leaves two codes.
  const rule = ngap("RK", { AllowanceCodeList: ";AMK;; ;AMC " }).getProperRule(today);
  expect(rule.getAllowanceCodes()).toEqual(["AMK", "AMC"]);
  expect([rule.defaultAllowanceCode, new NgapRule().defaultAllowanceCode]).toEqual(["AMK", ""]);
});

// The columns are the rule's value, the code's value and the result. Only a null in the rule lets
// the code decide; the last case shows that a false in the rule beats a true of the code.
test.each([
  [null, true, true],
  [null, false, false],
  [true, false, true],
  [false, true, false],
])("a rule's agreement %s and the code's %s give %s", (AgreementRequired, ofCode, isPossible) => {
  expect(Object.assign(new NgapRule(), { AgreementRequired }).isAgreementRequirementPossible(ofCode)).toBe(isPossible);
});

// The first and fourth cases differ only in that the rule names IFA itself, which removes IFS from
// the offer. In the fifth, a physiotherapist's act keeps IFS, and IFO is offered although the list
// passed in doesn't contain it. Without an act, that list comes back unchanged.
test.each([
  [ngap("IM", {}), ["IFA (acte NGAP)", "IFS"]],
  [ngap("BSI1", { AllowanceCodeList: "DI" }), ["IFI (acte NGAP)"]],
  [ngap("BSA", { AllowanceCodeList: "BSA" }), ["IFI (acte NGAP)"]],
  [ngap("IM", { IfdCode: "IFA" }), ["IFA (acte NGAP)"]],
  [
    Object.assign(ngap("RK", { IfdCode: "IFO" }), { SpecialityCode: SpecialityCode.MasseurKine }),
    ["IFO (acte NGAP)", "IFS"],
  ],
  [null, ["IFA", "IFI", "IFS"]],
])("the travel allowances offered for act %#", (act, texts) => {
  const items = Ngap.getIfdCodeDataSource(["IFA", "IFI", "IFS"], act, today);
  expect(items.map((item) => item.comboBoxDataText)).toEqual(texts);
});

test("the detailed list quotes the act, without a quantity of one", () => {
  // AIS is offered only when there is no act; otherwise the code comes from the act's rule. A
  // quantity left out still leaves its blank in front, as in " AMI 1.5".
  const offer = (act: Ngap | null) => Ngap.getDetailledNgapComboBoxDataSource(["AIS"], act, today);
  expect(offer(ngap("IM", { Coefficient: 1.5 }))).toEqual([{ Id: "AMI", comboBoxDataText: " AMI 1.5" }]);
  expect(offer(ngap("IM", { Quantity: 2 }))).toEqual([{ Id: "AMI", comboBoxDataText: "2 AMI 1" }]);
  expect(offer(null)).toEqual([{ Id: "AIS", comboBoxDataText: "AIS" }]);
});

describe("the editor's accessors", () => {
  test("read and write the latest rule, and tell a screen", () => {
    // The observable wrapper is what lets the listener below hear of a change made through an
    // accessor.
    const act = toObservable(ngap("IM", { ...second, Coefficient: 2 }, first));
    const changed: unknown[] = [];
    act.bind("change", ({ field }) => changed.push(field));
    expect(act.UI_Coefficient).toBe(2);
    setPropertyValue(act, "UI_Coefficient", 3);
    // Only the rule of 2022 has changed; the older one keeps its coefficient of 1.
    expect(act.NgapRules.map((rule) => rule.Coefficient)).toEqual([3, 1]);
    expect(changed).toContain("UI_Coefficient");
  });

  test("give an act a rule only when a value is written", () => {
    const copy = buildWithProperties(new Ngap(), Ngap);
    // Reading must have no side effect: the value is null and the list of rules stays empty.
    expect([copy.UI_Quantity, copy.NgapRules]).toEqual([null, []]);
    // False is a value like any other, so writing it creates the rule. Writing null afterwards
    // empties the field but keeps the rule.
    copy.UI_AddMauAllowance = false;
    expect(copy.NgapRules).toMatchObject([{ AddMauAllowance: false }]);
    copy.UI_AddMauAllowance = null;
    expect(copy.NgapRules).toMatchObject([{ AddMauAllowance: null }]);
  });

  test("don't travel, and leave a copy's rules as they were", () => {
    // These notes have the form of a date and must stay text when the act is copied.
    const act = ngap("IM", first, { ...second, Coefficient: 2, Notes: "2024-03-05" });
    // Matches the UI_ accessors and the two getters for default codes, whose values are computed
    // from the rules. The capital letter keeps DefaultRatio, a real field, out of the pattern.
    expect(buildParamJSon({ act })).not.toMatch(/UI_|default[AI]/);
    expect(buildWithProperties(act, Ngap).NgapRules).toEqual(act.NgapRules);
    expect(act.NgapRules[1]?.Notes).toBe("2024-03-05");
  });
});

describe("the history", () => {
  test("tells every change, from the latest back", () => {
    // The steps are a change of values in 2022, a deactivation in 2023 and a reactivation in 2024.
    // For the last one only the reactivation is expected, although that rule also sets
    // AddMauAllowance.
    const act = ngap(
      "IM",
      { ...first, Designation: "Plaie" },
      { ...second, Designation: "Plaie < 5 cm", Coefficient: 1.5, SinglePrice: 4, AddMciAllowance: true },
      { StartApplicationDate: day("01/01/2023"), ActivationState: NgapState.Deactivated },
      { StartApplicationDate: day("01/01/2024"), AddMauAllowance: false },
    );
    expect(act.getInfoHistory(true).split("\n")).toEqual([
      "<b>A partir du 01/01/2024 :</b>",
      "- Activation de l'acte",
      "",
      "<b>A partir du 01/01/2023 :</b>",
      " - Désactivation de l'acte",
      "",
      "<b>A partir du 01/01/2022 :</b>",
      "- La désignation de l'acte devient : Plaie &lt; 5 cm (avant Plaie)",
      "- Le coefficient devient : 1.5 (avant 1)",
      "- Le prix devient : 4 (avant /)",
      "- MCI autorisé : Oui (avant Non)",
      "",
      "<b>Le 01/01/2020 :</b> ",
      " - Création de l'acte",
      "",
    ]);
    // The short form names only the date of the latest rule.
    expect(act.getInfoHistory(false)).toBe("L'acte a évolué le 01/01/2024");
  });

  test("of one rule has no change, and a future rule is announced", () => {
    // So distant a start is still ahead whatever the clock says, which gives the future wording.
    // With a single rule there is nothing to compare, so the long form reports no change.
    const act = ngap("IM", { StartApplicationDate: day("01/01/2999") });
    expect(act.getInfoHistory(true)).toBe("Il n'y a pas eu de modification sur cet acte.");
    expect(act.getInfoHistory(false)).toBe("L'acte va évoluer le 01/01/2999");
  });
});

test("the notes on cumulation are numbered when there are several", () => {
  // The notes are asked for without a day, so the clock is set first.
  configure({ dateNow: today });
  const notes = (name: string) => ngap(name, {}).getInvoicingSpecificRuleTextHtmls();
  expect(notes("PLE")).toEqual([
    "1) L'acte <strong>PLE</strong> se cumule à taux plein avec l'acte <strong>ATPLE</strong>.",
    expect.stringMatching(
      /^2\) .* la cotation des actes <strong>GAR2, GAR1, SAP<\/strong>\.<br\/>=> .*l'un de ces actes/,
    ),
  ]);
  // A single note begins with its sentence at once, which the anchor at the start of the pattern
  // verifies.
  expect(notes("PSTL")).toEqual([expect.stringMatching(/^L'acte <strong>PSTL<\/strong> est <strong>inclus dans/)]);
  expect(notes("TLL").at(-1)).toContain("TLD");
});
