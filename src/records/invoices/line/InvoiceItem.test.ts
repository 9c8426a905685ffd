/*
 * Checks how an invoice line is priced, qualified, forced, mirrored in its STS group, quoted and
 * copied. Unless a case overrides it, the line is the fixture's AMI 4 at 3.15 and 60 %, so a basis
 * of 12.6 and an AMO part of 7.56 are the figures to compare with. Some cases compute the basis
 * alone, others run the AMO pricing of a whole invoice.
 */
import { describe, expect, it } from "vitest";
import { Ratio } from "../../../codes/acts/Ratio.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { ArgumentTypeException } from "../../../foundation/exceptions/ArgumentTypeException.js";
import { first } from "../../../foundation/lists/elements.js";
import { asSent } from "../../../foundation/requests/asSent.fixture.js";
import { ngap } from "../../acts/acts.fixture.js";
import { Group1610 } from "../../groups/items/Group1610.js";
import { HpExecute } from "../../people/professionals/HpExecute.js";
import { CdcSvRuleException } from "../../ruleFailures/CdcSvRuleException.js";
import type { Invoice } from "../invoice/Invoice.js";
import { aCoveredInvoice, aLine, anInvoice, answerAsSts, aVisit, march, priced } from "../invoices.fixture.js";
import type { InvoiceItem } from "./InvoiceItem.js";

/**
 * Prices a one-line invoice and returns its line. An error raised while pricing passes through,
 * which the refusal cases below rely on.
 */
const pricedLine = (values: Partial<InvoiceItem>, invoice: Partial<Invoice> = {}) =>
  first(priced(anInvoice([aLine(values)], invoice)).InvoiceItems);

describe("the basis", () => {
  // Expected values are the invoiced quantity, the invoiced coefficient and the basis. In the
  // first row 3.15 × 2.5 = 7.875 becomes 7.88 before it is doubled, hence 15.76 and not 15.75. A
  // half goes to the quantity when it can (4 becomes 2) and otherwise to the coefficient (3 acts
  // at 2 instead of 4). The increase is added per passage: (12.6 + 9.15) × 2 = 43.5.
  it.each<[string, Partial<InvoiceItem>, number[]]>([
    ["rounds each step", { OriginalCoefficient: 2.5, OriginalQuantity: 2 }, [2, 2.5, 15.76]],
    ["halves an even quantity", { Ratio: Ratio.Half, OriginalQuantity: 4 }, [2, 4, 25.2]],
    ["halves the coefficient of an odd one", { Ratio: Ratio.Half, OriginalQuantity: 3 }, [3, 2, 18.9]],
    ["halves the coefficient of a repeated act", { Ratio: Ratio.Half, OriginalQuantity: 2, Counting: 2 }, [2, 2, 25.2]],
    ["keeps a free act whole", { Ratio: Ratio.Free }, [1, 4, 12.6]],
    ["adds supplements in full", { Ratio: Ratio.Half, EhpadSupplementCoefficient: 1 }, [1, 3, 9.45]],
    ["counts the increase at each passage", { IncreasePrice: 9.15, Counting: 2 }, [1, 4, 43.5]],
    ["prices an IFI like an act", { AllowanceCode: "IFI", OriginalCoefficient: 0, AllowancePrice: 2.5 }, [1, 1, 2.5]],
    ["gives travel no coefficient or increase", { AllowanceCode: "IFA", IncreasePrice: 9 }, [1, 0, 3.15]],
    ["lets a DAP have no price", { AllowanceCode: "DAP", AllowancePrice: 0 }, [1, 4, 0]],
  ])("%s", (_, values, expected) => {
    const line = aLine(values);
    // No invoice is needed here, since the line has its ratio and the basis comes from the line's
    // own values.
    line.updateReimbursableBasis(null, false);
    expect([line.InvoiceQuantity, line.InvoiceCoefficient, line.ReimbursableBasis]).toEqual(expected);
    expect(line.conventionalPrice).toBe(expected[2]);
  });

  it.each<[Partial<InvoiceItem>, string]>([
    [
      { AllowancePrice: 0 },
      "La valeur de InvoiceItem.AllowancePrice ne peut pas être 0.\n\nCe problème apparait sur l'acte  (1 AMI 4) du 11/03/24 à 08:30\n\nContactez l'assistance.",
    ],
    [{ Counting: 0 }, "InvoiceItem.Counting ne peut pas être 0."],
    [{ OriginalQuantity: Number.NaN }, "InvoiceItem.InvoiceQuantity ne peut pas être NaN."],
    [{ Ratio: Ratio.NotToInvoice }, "InvoiceItem.InvoiceCoefficient ne peut pas être -0.04."],
    [
      { Ratio: null },
      "Ratio ne peut pas être null pour l'acte 1 AMI 4 du 11/03/24 à 08:30 de la prescription du 01/03/24 établie par MARTIN Paul du Patient DUPONT Marie.",
    ],
    [{ AllowanceCode: "IK", IkAbatementRate: 50 }, "Les valeurs d'<b>abattement</b> ne sont pas configurées."],
  ])("refuses %o", (values, message) => {
    // A string given to toThrow matches part of the message, so a row may quote just the telling
    // piece. The -0.04 comes from a ratio of -1 taken as a percentage of the coefficient 4.
    expect(() => pricedLine(values)).toThrow(message);
  });

  it("refuses an abatement that isn't allowed, as a rule failure", () => {
    const [, , ik] = aVisit();
    // The refusal message quotes the session's time, which the fixture leaves unset.
    ik.careSessionRdvDateTime = ik.RdvDate;
    ik.HpExecute = Object.assign(new HpExecute(), { PhysicalHpFullName: "A & B" });
    // The visit allows 50 and 100, so 30 is refused. The call is wrapped in a function because it
    // runs twice, once for the class of the error and once for its text.
    const abate = () => ik.applyIkAbatementRateAndUpdateReimbursableBasis(30, anInvoice());
    expect(abate).toThrow(CdcSvRuleException);
    // The ampersand in the name must come out escaped, because the message carries bold tags.
    expect(abate).toThrow(/11\/03\/24 à 08:30<\/b> réalisé par <b>A &amp; B<.*\(50, 100\)\.$/);
  });
});

describe("the qualifier", () => {
  const hn = { AllowanceCode: "HN", AllowancePrice: 10 };

  // Expected values follow the order of state() below. A positive excess adds to the total alone
  // (12.6 + 2), while a negative one also lowers the basis to 10 and leaves the AMO part at 7.56.
  // With "N" the excess of 10 is merged into the total, 22.6, and then reads 0. An HN act costs
  // its bare price on paper, but price × coefficient, 10 × 4, for a HAD.
  it.each<[string, Partial<InvoiceItem>, SecureType, unknown[]]>([
    ["an excess", { ExceedingAmount: 2 }, SecureType.Paper, ["", 14.6, 12.6, 7.56, 2]],
    ["a negative excess", { ExceedingAmount: -2.6 }, SecureType.Paper, ["", 10, 10, 7.56, -2.6]],
    ["a free act", { QualifierCode: "G", ExceedingAmount: 2 }, SecureType.Paper, ["G", 0, 12.6, 0, 0]],
    [
      "an act that isn't reimbursed",
      { QualifierCode: "N", ExceedingAmount: 10 },
      SecureType.Paper,
      ["N", 22.6, 0, 0, 0],
    ],
    ["no fees", { AllowanceCode: "SGA", AllowancePrice: 0 }, SecureType.Paper, ["G", 0, 0, 0, 0]],
    [
      "no fees under an SMG agreement",
      { AllowanceCode: "SGA", AllowancePrice: 0, QualifierCode: "L" },
      SecureType.Paper,
      ["L", 0, 0, 0, 0],
    ],
    ["an HN act", hn, SecureType.Paper, ["N", 10, 0, 0, 0]],
    ["an HN act for a HAD", hn, SecureType.HadSsiad, ["N", 40, 0, 0, 0]],
  ])("prices %s, and the same again", (_, values, SecureType, expected) => {
    const line = aLine(values);
    const invoice = anInvoice([line], { SecureType });
    // A function, so that the line is read afresh after each pricing.
    const state = () => [
      line.QualifierCode,
      line.TotalAmount,
      line.ReimbursableBasis,
      line.TotalAmo,
      line.ExceedingAmount,
    ];
    priced(invoice);
    expect(state()).toEqual(expected);
    // The second run starts from fields that the first one changed, such as an excess set to 0,
    // and must neither lose nor add anything.
    priced(invoice);
    expect(state()).toEqual(expected);
  });

  it("must be a known one, and N or G under basic AME", () => {
    const line = aLine();
    expect(() => line.setQualifierCode("?")).toThrow(ArgumentTypeException);
    expect(() => line.assertQualifierCode(true)).toThrow(
      `Dans le cas d'une AME de base, la valeur de InvoiceItem.QualifierCode doit être N ou G et non "".`,
    );
    line.setQualifierCode("N");
    line.assertQualifierCode(true);
    expect(line.isReimbursableAmo).toBe(false);
  });
});

describe("forcing", () => {
  // A step sets a code, "-5" removes the code 5, and a bare "-" removes whatever is there. "A"
  // holds against "C" and against an empty code, and "5" holds against "A". Setting "5" twice must
  // not overwrite the "C" remembered beneath it, which returns once the 5 is removed. A bare "-"
  // drops that remembered code too.
  it.each([
    [["C", "A"], "A"],
    [["A", "C"], "A"],
    [["A", ""], "A"],
    [["C", ""], ""],
    [["5", "A"], "5"],
    [["C", "5", "5", "-5"], "C"],
    [["5", "-5"], ""],
    [["A", "-5"], "A"],
    [["C", "5", "-"], ""],
  ])("%j ends at %j", (steps, expected) => {
    const line = aLine();
    for (const step of steps) {
      if (step.startsWith("-")) line.removeAmoForcing_3(step === "-5" ? "5" : undefined);
      else line.setAmoForcing_3(step);
    }
    expect(line.AmoForcingCode).toBe(expected);
  });

  it("refuses unknown codes, and explains known ones", () => {
    const line = aLine({ AmoForcingCode: "C" });
    line.setAmcForcing_4("F");
    expect(() => line.setAmoForcing_3("X")).toThrow("Le code de forçage AMO de niveau acte X n'est pas implémenté.");
    expect(() => line.setAmcForcing_4("2")).toThrow("Le code de forçage AMC de niveau acte « 2 » n'est pas supporté.");
    // Both codes are still in place after the two refusals above, so a refused code changes
    // nothing.
    expect(line.getForcingInfos()).toBe("AMO : Code C = Attributs de la prestation / AMC : Code F = Part AMC");
  });
});

describe("the line's STS group", () => {
  it("follows its amounts and its forcing codes", () => {
    const invoice = aCoveredInvoice();
    answerAsSts(invoice);
    const line = invoice.getInvoiceItem(1);
    // Object.assign goes through the line's setters, and these write the group.
    Object.assign(line, {
      ReimbursableBasis: 10,
      AmoRate: 100,
      QualifierCode: "E",
      TotalAmo: 9,
      TotalAmc: 2,
      TotalAmount: 11,
    });
    line.setAmoForcing_3("5");
    line.setAmcForcing_4("1");
    // Amounts are written in cents over seven digits, so 11 becomes "0001100".
    expect(line.stsBuffer).toMatchObject({
      P06: "0001100",
      P07: "E",
      P12: "0001000",
      P13: "100",
      P14: "0000900",
      P15: "0000200",
    });
    expect(line.stsBuffer).toMatchObject({ G2000: { P01: "0001", P02: "5" }, G2010: { P02: "1" } });

    line.removeAmoForcing_3("5");
    line.setAmcForcing_4("");
    // The ?? yields whichever of the two groups is left, so a leftover of either one fails the
    // test.
    expect(line.stsBuffer?.G2000 ?? line.stsBuffer?.G2010).toBeUndefined();
  });

  it("keeps an amount as the STS wrote it", () => {
    const line = aLine({ stsBuffer: Object.assign(new Group1610(), { P15: "504" }) });
    // The amount is new to the line but equals what the group already says, so the setter leaves
    // the text alone instead of writing "0000504".
    line.TotalAmc = 5.04;
    expect(line.stsBuffer).toMatchObject({ P15: "504" });
  });
});

// The text shows the values as entered with "/2" beside them, as in 1,25/2, not the rounded
// result. The half stands by the quantity or by the coefficient, whichever takes it, and a
// supplement isn't shown.
it.each<[Partial<InvoiceItem>, string]>([
  [{ OriginalQuantity: 4, OriginalCoefficient: 2.5, Ratio: Ratio.Half }, "PSTT / 2 (2/2 AMI 2,5)"],
  [{ OriginalCoefficient: 2.1, Ratio: Ratio.Half }, "PSTT / 2 (AMI 2,1/2)"],
  [{ OriginalCoefficient: 1.25, Ratio: Ratio.Half }, "PSTT / 2 (AMI 1,25/2)"],
  [{ OriginalCoefficient: 4, Ratio: Ratio.Half, EhpadSupplementCoefficient: 1.6 }, "PSTT / 2 (AMI 4/2)"],
  [{ OriginalCoefficient: 1, QualifierCode: "G", IncreaseCode: "N" }, "PSTT / GR (AMI 1/GR) + Nuit"],
  [{ OriginalCoefficient: 10, IncreaseCode: "F", Ngap: null }, "AMI 10 + Férié"],
  [{ AllowanceCode: "IK", OriginalQuantity: 12, Ngap: null }, "12 IK"],
])("quotes %o", (values, text) => {
  // The row is spread after the default Ngap, so a null in it removes the NGAP and its prefix from
  // the text.
  expect(pricedLine({ Ngap: ngap("PSTT"), ...values }).toCotationText(true, true, true)).toBe(text);
});

it("knows a nursing package that isn't to be invoiced, before and after the ranking", () => {
  const lines: Partial<InvoiceItem>[] = [
    { Ratio: Ratio.Free },
    { QualifierCode: "G" },
    {},
    { AllowanceCode: "AMI", Ratio: Ratio.Free },
  ];
  // Either the free ratio or the "G" is enough for a BSA. The last row replaces the code with AMI,
  // which shows that a free ratio alone doesn't make a package.
  expect(lines.map((values) => aLine({ AllowanceCode: "BSA", ...values }).isBsxToNotInvoice())).toEqual([
    true,
    true,
    false,
    false,
  ]);
});

it("is copied with lists of its own and the same children", () => {
  const line = pricedLine({ Ngap: ngap("PSTT") });
  // The date is added before the copy so that there is a list to share by mistake. Adding the same
  // day again to the copy doesn't lengthen its list, even though march builds a new Date.
  line.addApplicationRulesDate(march(1));
  const copy = line.clone();
  copy.addApplicationRulesDate(march(1));
  copy.addApplicationRulesDate(march(2));
  expect([line, copy].map((one) => one.getApplicationRulesDates().length)).toEqual([1, 2]);
  expect(copy.Ngap).toBe(line.Ngap);
  // The two lists of dates differ by now, so equal results also show that they aren't sent.
  expect(asSent(copy)).toEqual(asSent(line));
  expect(asSent(copy)).toMatchObject({ NgapId: "PSTT", TotalAmo: 7.56 });
  expect(asSent(copy)).not.toHaveProperty("Ngap");
});
