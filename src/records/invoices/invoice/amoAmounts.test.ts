/*
 * Checks how the AMO and AMC shares move together when an invoice is priced, a line is abated or
 * an AMO amount is changed. The tests compare total, AMO and AMC shares on lines and invoice, and
 * the groups as they would be sent. The covered invoice has three lines with a 60 % AMO share, and
 * each test starts from a fresh one because the calls change it in place.
 */
import { describe, expect, it } from "vitest";
import { AmcFlowType } from "../../../codes/amc/AmcFlowType.js";
import { StsResultState } from "../../../codes/amcPhase/StsResultState.js";
import { asSent } from "../../../foundation/requests/asSent.fixture.js";
import { aConvention, aCoveredInvoice, answerAsSts, priced, sharesOf } from "../invoices.fixture.js";
import type { Invoice } from "./Invoice.js";

it("prices a visit, and the complementary takes the rest", () => {
  const invoice = aCoveredInvoice();
  expect(invoice.InvoiceItems.map(sharesOf)).toEqual([
    [12.6, 7.56, 5.04],
    [2.75, 1.65, 1.1],
    [4.2, 2.52, 1.68],
  ]);
  // The sums of the three lines in cents: 19.55 in total, 11.73 for the AMO and 7.82 for the
  // complementary.
  expect(Object.values(asSent(invoice.toFsvGroups()).G1910)).toEqual([
    "003",
    "00001955",
    "00001173",
    "00000782",
    "00000782",
    "00000782",
  ]);
  expect([invoice.TotalPatient, invoice.TotalPatientToPay]).toEqual([0, 0]);
});

describe("an abatement", () => {
  it("carries through to the totals, and keeps a forcing of the act", () => {
    const invoice = aCoveredInvoice();
    const ik = invoice.getInvoiceItem(3);
    ik.setAmoForcing_3("C");
    // Half of 4.20 is 2.10, of which the AMO pays 1.26. The invoice total falls by the same 2.10,
    // from 19.55 to 17.45.
    invoice.applyIkAbatementRate(50, ik);
    expect([sharesOf(ik), sharesOf(invoice)]).toEqual([
      [2.1, 1.26, 0.84],
      [17.45, 10.47, 6.98],
    ]);
    expect(ik.AmoForcingCode).toBe("C");
  });

  it("of 100 % makes the line free until it is taken back", () => {
    const invoice = aCoveredInvoice();
    const ik = invoice.getInvoiceItem(3);
    invoice.applyIkAbatementRate(100, ik);
    // Applying the same rate twice must change nothing more. The basis stays at 4.20 while the
    // shares are zero, and a rate of 0 brings the old amounts back.
    invoice.applyIkAbatementRate(100, ik);
    expect([...sharesOf(ik), ik.ReimbursableBasis, ik.QualifierCode]).toEqual([0, 0, 0, 4.2, "G"]);
    invoice.applyIkAbatementRate(0, ik);
    expect([...sharesOf(ik), ik.AmoRate, ik.QualifierCode]).toEqual([4.2, 2.52, 1.68, 60, ""]);
  });

  it.each([50, 100])("of %i after an answer of the STS is sent as it would be before one", (rate) => {
    const [before, after] = [aCoveredInvoice(), aCoveredInvoice()];
    answerAsSts(after);
    for (const invoice of [before, after]) invoice.applyIkAbatementRate(rate, invoice.getInvoiceItem(3));
    // The invoice with an answer may send more groups, but must hold everything that the other one
    // sends.
    expect(asSent(after.toFsvGroups())).toMatchObject(asSent(before.toFsvGroups()));
  });

  it("that is previewed leaves the line's STS group alone", () => {
    const invoice = aCoveredInvoice();
    answerAsSts(invoice);
    const before = asSent(invoice.toStsGroups());
    // The preview works on a clone, whose amount drops to 0 while the groups of the invoice stay
    // as they were.
    const preview = invoice.getInvoiceItem(3).clone();
    preview.applyIkAbatementRateAndUpdateTotalAmount(100, invoice);
    expect(preview.TotalAmount).toBe(0);
    expect(asSent(invoice.toStsGroups())).toEqual(before);
  });
});

describe("an AMO amount", () => {
  /** Fees of 14.60 on a basis of 12.60, of which the AMO pays 7.56. */
  function withExcess(amc: number, values: Partial<Invoice> = {}) {
    const invoice = aCoveredInvoice(values);
    const line = invoice.getInvoiceItem(1);
    // The excess has to be there before the pricing, so that the AMC part can reach 14.60 - 7.56 =
    // 7.04.
    line.ExceedingAmount = 2;
    priced(invoice).applyAmcAmount(amc, false, line, false);
    return { invoice, line };
  }

  // Cutting the AMO part to 5 leaves 9.60 of the fees and 7.60 of the basis. A part that covered
  // all the rest grows to 9.60 either way; one that covered the rest of the basis grows to 7.60
  // only through the edited path. With an AMO part of 12, just 2.60 is left, which cuts the 3.
  it.each([
    ["all the rest", 7.04, 5, 9.6, 9.6],
    ["the rest of the basis", 5.04, 5, 5.04, 7.6],
    ["a smaller part", 3, 5, 3, 3],
    ["a part that no longer fits", 3, 12, 2.6, 2.6],
  ])("moves an AMC part that covered %s", (_, amc, amo, applied, typed) => {
    const [one, other] = [withExcess(amc), withExcess(amc)];
    one.invoice.applyAmoAmount(amo, one.line, false);
    other.invoice.applyEditedAmoAmount(amo, other.line);
    expect([sharesOf(one.line), sharesOf(other.line)]).toEqual([
      [14.6, amo, applied],
      [14.6, amo, typed],
    ]);
  });

  it("is capped at the basis, and forced unless it is the computed one", () => {
    const { invoice, line } = withExcess(0, { AmcFlowType: AmcFlowType.NoAmcFlow });
    line.setAmoForcing_3("A");
    // 99 is cut to the basis of 12.60, not to the fees of 14.60, so the patient keeps the excess
    // of 2. The invoice's AMO total is 12.60 + 1.65 + 2.52 = 16.77.
    invoice.applyAmoAmount(99, line, false);
    expect([line.TotalAmo, line.AmoForcingCode, line.TotalPatientToPay, invoice.TotalAmo]).toEqual([
      12.6,
      "5",
      2,
      16.77,
    ]);
    // 7.56 is the computed amount, so the forcing code set earlier returns in place of the 5.
    invoice.applyAmoAmount(7.56, line, false);
    expect(line.AmoForcingCode).toBe("A");
  });

  it("leaves an AMC part that the STS priced for them to price again", () => {
    const invoice = aCoveredInvoice();
    answerAsSts(invoice, [], ["2M0305"]);
    invoice.amcConvention = aConvention();
    invoice.setStsPricingExecution();
    invoice.setBySoftPricingExecution();
    // The AMO total becomes 5 + 1.65 + 2.52 = 9.17 and leaves 10.38 of the 19.55. Both marks of an
    // executed pricing must go, since they belonged to the old share.
    invoice.applyAmoAmount(5, invoice.getInvoiceItem(1), false);
    const groups = asSent(invoice.toStsGroups());
    expect(groups.G16X0[0]).toMatchObject({ P14: "0000500", P15: "" });
    expect(groups.G1910).toMatchObject({ P03: "00000917", P04: "00001038", P05: "", P06: "" });
    expect([invoice.getStsResultState(), invoice.isBySoftPricingExecuted()]).toEqual([StsResultState.ToExecute, false]);
  });
});
