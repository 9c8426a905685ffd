/*
 * Checks how the complementary share, the STS diagnoses and the formulas change an invoice that
 * has had an STS answer. `answered` sets up most of the tests: it gives a covered invoice its
 * diagnoses line by line and adds a convention. The tests then compare the amounts kept on the
 * objects with the fields written to the STS groups. Calls within a test build on each other, so
 * their order matters.
 */
import { describe, expect, it, vi } from "vitest";
import { AmcFormulaApplyAction } from "../../../codes/amcPhase/AmcFormulaApplyAction.js";
import { StsDiaLevel } from "../../../codes/amcPhase/StsDiaLevel.js";
import { StsResultState } from "../../../codes/amcPhase/StsResultState.js";
import { required } from "../../../foundation/objects/required.js";
import { AmcFormula } from "../../amc/formulas/AmcFormula.js";
import { getFsvFieldValueString } from "../../groups/formats/fsvFields.js";
import { aConvention, aCoveredInvoice, answerAsSts } from "../invoices.fixture.js";

/**
 * Each call makes a new object, so two formulas with the same code are never the same instance.
 */
const formula = (Code: string, amcFormulaSts = true) => Object.assign(new AmcFormula(), { Code, amcFormulaSts });

/** An invoice that the STS price, after their answer. */
function answered(...lineDiagnoses: string[][]) {
  const invoice = aCoveredInvoice();
  const buffer = answerAsSts(invoice, ...lineDiagnoses);
  invoice.amcConvention = aConvention();
  return { invoice, buffer, line: invoice.getInvoiceItem(1) };
}

describe("an AMC amount", () => {
  it.each([
    [15, false, 5.04, "0000504"],
    [2.456, false, 2.46, "0000246"],
    [0, false, 0, ""],
    [0, true, 0, "0000000"],
  ])("of %f on a line, forced: %s, is %f and sent as %j", (amount, forcing, kept, field) => {
    const { invoice, line } = answered();
    invoice.applyAmcAmount(amount, forcing, line, true);
    expect([line.TotalAmc, line.AmcForcingCode]).toEqual([kept, forcing ? "1" : ""]);
    expect(line.stsBuffer).toMatchObject({ P15: field });
    // 2.78 is the 1.10 and 1.68 of the other two lines, so a kept 5.04 makes a total of 7.82.
    expect(invoice.stsBuffer?.G1910?.P05).toBe(field && getFsvFieldValueString(kept + 2.78, 8, true));
  });

  it("forced on the invoice marks its lines, and outlives their sum up to what the AMO leaves", () => {
    const { invoice, buffer } = answered();
    invoice.applyAmcAmount(7, true, null, true);
    // Forcing the total has marked the lines as forced too, so this skips them. Their amounts
    // still add up to 7.82, yet the total must stay at 7 and leave 0.82 to the patient.
    invoice.removeAllNotForcedAmcAmountAndAmcFormula();
    invoice.updateTotals();
    expect([invoice.TotalAmc, invoice.TotalPatientToPay, buffer.G1910?.P06]).toEqual([7, 0.82, "00000700"]);
    expect(invoice.InvoiceItems.map((line) => line.AmcForcingCode)).toEqual(["1", "1", "1"]);
    invoice.removeInvoiceItem(3);
    expect([invoice.TotalAmc, invoice.TotalAmcMax]).toEqual([6.14, 6.14]);
  });
});

describe("diagnoses", () => {
  it("the first line at the highest level stands for the invoice", () => {
    const { invoice } = answered(["2M0305"], ["3U0413"], ["3M0100"]);
    const second = invoice.getInvoiceItem(2);
    expect(invoice.getStsDiagnosis()).toBe(second.stsDiag);
    expect([invoice.getStsResultState(), invoice.getStsResultState(invoice.getInvoiceItem(1))]).toEqual([
      StsResultState.Error,
      StsResultState.Warning,
    ]);
    expect([invoice.getStsResultInfos(), invoice.getStsResultInfos(second)]).toEqual([
      "",
      "Diagnostic STS n° 3U0413 (module STS-CMU) ==> Refus",
    ]);
    expect(invoice.isBlockingStsDiagnosisOnAllInvoiceItems()).toBe(false);
  });

  it("one that is removed still makes the next call one after a failure", () => {
    const { invoice, line } = answered(["4M0200", "1M0001"]);
    // Only the named code goes. The other one stays in the group and now sets the line's level.
    invoice.removeStsDiag(line, "4M0200");
    expect([line.stsDiag?.level, line.stsBuffer?.G3750?.length]).toEqual([StsDiaLevel.Comment, 1]);
    expect(invoice.getStsResultInfos(line)).toBe("");
    expect([null, line, invoice.getInvoiceItem(2)].map((one) => invoice.getStsCallReason(one))).toEqual([
      "E",
      "E",
      "P",
    ]);

    // With no diagnosis left, marking the pricing as executed is enough for an Ok state.
    invoice.removeAllStsDiag();
    invoice.setStsPricingExecution();
    expect([invoice.getStsResultState(), invoice.getStsDiagnosisInfos()]).toEqual([StsResultState.Ok, null]);
  });
});

describe("formulas", () => {
  it("one of the STS goes into the buffer and answers the diagnoses; one of the engine takes it out", () => {
    const { invoice, buffer, line } = answered(["4M0200"]);
    // An engine formula doesn't answer the diagnosis, which therefore stays.
    invoice.applyAmcFormula(formula("052", false), line, true);
    expect(line.stsDiag).not.toBeNull();

    invoice.applyAmcFormulaOnInvoiceItems(null, formula("010"), AmcFormulaApplyAction.OnAllItems);
    // Without a reference line, the current item is the invoice itself: 011 lands in G3720 while
    // the lines keep 010.
    invoice.applyAmcFormulaOnInvoiceItems(null, formula("011"), AmcFormulaApplyAction.OnCurrentItem);
    expect(invoice.InvoiceItems.map(({ stsBuffer }) => stsBuffer?.G3710?.P01)).toEqual(["0001", "0002", "0003"]);
    expect([buffer.G3720?.P01, line.stsDiag, invoice.TotalAmc]).toEqual(["011", null, 0]);

    invoice.applyAmcFormula(formula("052", false), line, true);
    expect([line.stsBuffer?.G3710, line.amcFormula?.Code]).toEqual([undefined, "052"]);
    invoice.applyAmcSupportFormulaOnInvoiceItems();
    expect(invoice.isAnyAmcFormulaOnInvoiceItems()).toBe(false);
  });

  it("only those that the STS offered apply, and the common ones are those of every line with an offer", () => {
    const { invoice, line } = answered();
    const offer = (number: number, ...codes: string[]) =>
      vi
        .spyOn(required(invoice.getInvoiceItem(number), "stsBuffer"), "getStsAmcFormulas")
        .mockReturnValue(codes.map((code) => formula(code)));
    offer(1, "A", "B");
    offer(3, "B", "C");
    expect(invoice.getInvoiceItemsCommonStsAmcFormulas()?.map(({ Code }) => Code)).toEqual(["B"]);
    const candidates = [formula("A"), formula("C"), formula("A", false)];
    expect(candidates.map((one) => line.isAmcFormulaApplicable(one, invoice))).toEqual([true, false, false]);
    // Now three lines have offers and share no code, which gives null rather than an empty list.
    offer(2, "C");
    expect(invoice.getInvoiceItemsCommonStsAmcFormulas()).toBeNull();
  });

  it("names the module that computed the part", () => {
    const invoice = aCoveredInvoice({ StsIdentifier: "M", StsVersion: "0512" });
    // The version 0512 is read as 512 and divided by 100, hence 5.12.
    expect(invoice.getAmcFormulaInfos()).toBe(
      "Part complémentaire calculée par le Module de Tarification STS-FNMF version 5.12",
    );
    Object.assign(invoice, { StsVersion: "", amcFormula: formula("010") });
    expect(invoice.getAmcFormulaInfos()).toMatch(
      /n° 010.*<br \/>\(Calcul effectué par le Module de Tarification STS-FNMF\)$/,
    );
  });
});
