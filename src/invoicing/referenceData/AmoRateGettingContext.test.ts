/*
 * Runs the context's lookups against small tables of coverages written by hand. `load` turns
 * compact rows into a context, from the shared `table` unless a test passes its own, and each case
 * builds a new one. The groups go from the rate and exemption of a coverage, to the text found
 * from a card's code or an exemption, then to the choice lists and the text that replaces another
 * when ALD or the local plan changes.
 */
import { describe, expect, it } from "vitest";
import { Reimbursement, Response } from "../../codes/amo/AmoRateSearch.js";
import { buildWithProperties } from "../../foundation/model/Prototype.js";
import { AmoCoverage } from "../../records/amo/coverages/AmoCoverage.js";
import { coverageRow } from "../../rules/amo/rates/pricing.fixture.js";
import { AmoRateGettingContext } from "./AmoRateGettingContext.js";

/**
 * Coverages are looked up by their text, so the table, the calls and the expectations share these
 * strings. A change of wording here changes what is searched for.
 */
const plain = "Non exonéré";
const local = "Taux Alsace-Moselle";
const fsv = "Taux FSV";
const full = "100 % toutes prestations";
const maternity = "100 % jusqu'au 12ème jour après accouchement";
const ald = "100 % si soins liés à une ALD - sinon non exonéré";
const aldLocal = "100 % si soins liés à une ALD - sinon taux Alsace-Moselle";
const aldFull = "100 % si soins liés à une ALD - sinon 100 %";
const aldMaternity = "100 % si ALD - 100 % jusqu'à l'accouchement";
const sncf = "Non exonéré - 100 % si médecin SNCF";
const sncfFull = "100 % régime spécial";
const minesAld = "100 % si liés à une ALD XXXXX";

/**
 * `regimes` is a list separated by semicolons, a missing `coverageCode` counts as 0, and `more`
 * overrides the columns that `load` derives from the others.
 */
type Row = [
  text: string,
  rate: number,
  exemptionCode: string,
  regimes: string,
  coverageCode?: number,
  more?: Partial<AmoCoverage>,
];

/**
 * One text may have several rows: `ald` has 100 % with exemption 4 for the related care, and 60 %
 * with exemption 0 for the rest.
 */
const table: Row[] = [
  ["", 60, "0", "01", 199],
  [`${full} (invalidité)`, 100, "5", "01"],
  [full, 100, "5", "01;07", 101],
  [maternity, 100, "5", "01", 103],
  [fsv, 80, "9", "01", 104],
  [`${plain} (accidents non couverts)`, 60, "0", "02"],
  [plain, 60, "0", "01;02", 100],
  [local, 90, "0", "01", 105],
  [ald, 100, "4", "01"],
  [ald, 60, "0", "01", 10100],
  [aldLocal, 90, "0", "01", 10105],
  [aldFull, 100, "5", "01"],
  [aldMaternity, 100, "5", "01"],
  [sncf, 75, "0", "04"],
  [sncfFull, 100, "6", "04", 401],
  ["Autre taux", 80, "0", "04"],
  [minesAld, 100, "4", "07"],
  ["Pas de remboursement", 0, "0", "03"],
];

/** Exemption 4 marks the row for care related to the ALD, and an ALD code that for the other care. */
function load(rows: Row[] = table): AmoRateGettingContext {
  // The order of the spreads matters: exemption 4 is applied after the ALD code and would win over
  // it, and `more` comes last so that a test can replace any column. A condition that is false
  // spreads nothing.
  const amoCoverages = rows.map(([CoverageText, Rate, ExemptionCode, RegimeList, code = 0, more]) =>
    coverageRow({
      CoverageText,
      Rate,
      ExemptionCode,
      RegimeList,
      CoverageCode: AmoCoverage.getSituationCode(code),
      ReimbursementType: Rate === 0 ? Reimbursement.No : Reimbursement.Yes,
      ...(AmoCoverage.isAldBeneficiary(code) && { AldResponse: Response.No }),
      ...(ExemptionCode === "4" && { AldResponse: Response.Yes }),
      ...more,
    }),
  );
  const allowanceDiverses = [{ AllowanceCode: "AMI", AmoRate: 60, CrpcenRate: 60 }];
  return buildWithProperties({ amoCoverages, allowanceDiverses }, AmoRateGettingContext);
}

/**
 * Keeps the order of the rows, so the expectations check the sorting too.
 */
const texts = (rows: AmoCoverage[]) => rows.map((row) => row.CoverageText);

describe("the rate and exemption of a coverage", () => {
  // The local plan raises 60 % and 80 % to 90 %, and leaves 100 % and 0 % as they are. `aldFull`
  // has no row with exemption 4 and `sncf` none at 100 %, yet both halves of their sentences are
  // expected. The last text has no row at all and reads as not exempted.
  it.each([
    [plain, false, "60 % Non exonéré (exo 0)"],
    [plain, true, "90 % Taux Alsace-Moselle (exo 0)"],
    [local, false, "90 % Taux Alsace-Moselle (exo 0)"],
    [fsv, false, "80 % Taux FSV (exo 9)"],
    [fsv, true, "90 % FSV - Taux Alsace-Moselle (exo 9)"],
    [full, true, "100 % Toutes prestations (exo 5)"],
    ["Pas de remboursement", true, "0 % Soins non remboursés (exo 0)"],
    [`${plain} (accidents non couverts)`, false, "60 % Non exonéré (accidents non couverts) (exo 0)"],
    [ald, false, "100 % si ALD sinon 60 % Non exonéré (exo 4 si ALD sinon 0)"],
    [aldFull, false, "100 % si ALD ou pas (exo 4 si ALD sinon 5)"],
    [aldMaternity, false, "100 % si ALD sinon 100 % Jusqu'au 12ème jour après accouchement (exo 4 si ALD sinon 5)"],
    [sncf, false, "100 % si médecin SNCF sinon 75 % Non exonéré (exo 6 si médecin SNCF sinon 0)"],
    ["Ancien libellé ALD", false, "60 % Non exonéré (exo 0)"],
  ])("%s, local plan %s", (text, localPlan, expected) => {
    // Takes the first regime of the first row with this text: "01;07" gives "01". A text without a
    // row gives undefined.
    const regime = table.find(([other]) => other === text)?.[3].slice(0, 2);
    expect(load().getAmoRateAndExemptionCodeHtmlTextFromCoverageText(text, regime, localPlan, true, false)).toBe(
      expected,
    );
  });

  it("names the ALD only when asked to, and has markup unless refused", () => {
    expect(load().getAmoRateAndExemptionCodeHtmlTextFromCoverageText(ald, "01", false, false)).toBe(
      "<strong>60 %</strong> Non exonéré (exo <strong>0</strong>)",
    );
    // The table has `aldLocal` at 90 % only, so the 100 % and the exemption 4 of the ALD half
    // don't come from a row of that text.
    expect(load().getAmoRateAndExemptionCodeHtmlTextFromCoverageCode(10105)).toBe(
      "<strong>100 %</strong> si <strong>ALD</strong> sinon <strong>90 %</strong> Taux Alsace-Moselle " +
        "(exo <strong>4</strong> si <strong>ALD</strong> sinon <strong>0</strong>)",
    );
  });
});

describe("the coverage text", () => {
  // 100 and 10100 must lead to different rows, the plain one and its ALD counterpart. 900 is in no
  // row and gives an empty text.
  it.each([
    [100, plain],
    [101, full],
    [103, maternity],
    [104, fsv],
    [105, local],
    [10100, ald],
    [10105, aldLocal],
    [900, ""],
  ])("of the card's code %i", (code, expected) => {
    expect(load().getCoverageTextFromCoverageCode(code)).toBe(expected);
  });

  // The exemption can outweigh the other arguments: 4 gives the ALD text although the flag is
  // false, and 6 gives `sncfFull` although 75 % is the rate of `sncf`. At 70 % no row of regime 02
  // matches, and the plain text is still found. Exemption 5 at 0 % finds nothing, even though
  // `full` belongs to regime 07.
  it.each([
    ["4", 60, false, "01", ald],
    [null, 0, false, "01", plain],
    ["0", 70, false, "02", plain],
    ["5", 100, true, "01", aldFull],
    ["6", 75, true, "04", sncfFull],
    ["0", 100, true, "07", minesAld],
    ["9", 100, false, "07", full],
    ["5", 0, false, "07", ""],
  ])("of exemption %s at %i per cent, ALD %s, regime %s", (code, rate, isAld, regime, expected) => {
    expect(load().getCoverageTextFromExemptionCode(code, rate, isAld, regime, false, false, false)).toBe(expected);
  });

  it("must name the SNCF for its prescriber, and an ALD in capitals", () => {
    // The three rows share rate, exemption and regime, so nothing but the text can tell them
    // apart.
    const context = load([
      ["Autre", 75, "0", "04"],
      ["Médecin SNCF", 75, "0", "04"],
      ["100 % si ald", 75, "0", "04"],
    ]);
    expect(context.getCoverageTextFromExemptionCode("0", 75, false, "04", false, false, true)).toBe("Médecin SNCF");
    expect(context.getCoverageTextFromExemptionCode("0", 75, true, "04", false, false, false)).toBe("");
  });
});

describe("the choice lists", () => {
  // With the local plan, `local` takes the place of `plain`; with ALD, the ALD texts take the
  // place of the others. `sncf` comes after `sncfFull`, although its own row says 75 %.
  it.each([
    [null, null, null, [plain, fsv, maternity, full]],
    ["01", true, false, [fsv, local, maternity, full]],
    ["01", false, true, [ald, aldMaternity, aldFull]],
    ["04", true, false, ["Autre taux", sncfFull, sncf]],
  ])("of the phone: regime %s, local plan %s, ALD %s", (regime, localPlan, isAld, expected) => {
    expect(texts(load().getOrderedSimplifiedAmoCoverageTextList(regime, localPlan, isAld))).toEqual(expected);
  });

  it("of the phone put the higher exemption code first", () => {
    // Both rows have the same rate and the lower exemption comes first, so the expected order
    // can't be that of the table.
    const context = load([
      ["A", 100, "0", "01"],
      ["B", 100, "5", "01"],
    ]);
    expect(texts(context.getOrderedSimplifiedAmoCoverageTextList("01", false, false))).toEqual(["B", "A"]);
  });

  it("of the pages have one row for each text, with its columns", () => {
    // Three rows share the text `full` and must become one item. Without ALD its exemption 4 is
    // left out, and the row that depends on the prescriber comes first: "6 sinon 5".
    const context = load([
      [full, 100, "4", "01"],
      [full, 100, "5", "01"],
      [full, 100, "6", "01", 0, { PrescriberResponse: Response.Yes }],
      [fsv, 80, "9", "01"],
      [local, 90, "0", "01"],
    ]);
    const items = context.getAmoCoverageTextSelectionListItems("01", true, false);
    // The local plan changes the rate and label of `fsv` from 80 % to 90 %, but `coverageText`
    // keeps the original text. The label of `full` loses its "100 %", which has a column of its
    // own.
    expect(items.map((i) => [i.coverageText, i.rate, i.rateText, i.groupedExemptionCodes, i.libelle])).toEqual([
      [local, 90, "90 %", "0", local],
      [fsv, 90, "90 %", "9", "FSV - Taux Alsace-Moselle"],
      [full, 100, "100 %", "6 sinon 5", "toutes prestations"],
    ]);
  });
});

describe("a change of ALD or local plan", () => {
  // An unknown text comes back unchanged. `aldLocal` loses ALD and local plan in one step and
  // becomes `plain`. `fsv` keeps its text under the local plan alone, but with ALD as well it
  // becomes `aldLocal`.
  it.each([
    ["Inconnu", false, false, "Inconnu"],
    [plain, true, false, local],
    [local, false, false, plain],
    [plain, false, true, ald],
    [aldLocal, false, false, plain],
    [full, true, true, aldFull],
    [maternity, false, true, aldMaternity],
    [fsv, true, false, fsv],
    [fsv, true, true, aldLocal],
  ])("turns %s, with local plan %s and ALD %s", (text, localPlan, isAld, expected) => {
    expect(load().getUpdatedAmoCoverageText(text, "01", localPlan, isAld)).toBe(expected);
  });

  it("chooses among several rates the current one, or the regime's own after the local plan", () => {
    const context = load([
      [local, 90, "0", "10"],
      ["Taux réduit", 60, "0", "10"],
      [plain, 80, "0", "10"],
      ["100 % si ALD, taux réduit", 60, "0", "10"],
      ["100 % si ALD, autre taux", 70, "0", "10"],
    ]);
    // Without the local plan, 60 % and 80 % both remain possible, and the plain text at 80 % is
    // taken.
    expect(context.getUpdatedAmoCoverageText(local, "10", false, false)).toBe(plain);
    // The current 60 % picks the ALD row at 60 % rather than the one at 70 %.
    expect(context.getUpdatedAmoCoverageText("Taux réduit", "10", false, true)).toBe("100 % si ALD, taux réduit");
    // The current rate is 80 % and the ALD rows have 60 % and 70 %, so there is no choice to make
    // and the text is empty.
    expect(context.getUpdatedAmoCoverageText(plain, "10", false, true)).toBe("");
    expect(context.getUpdatedAmoCoverageText(local, "10", false, false, [])).toBe("");
  });
});
