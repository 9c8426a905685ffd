/*
 * Checks how an invoice is cut into several, by size, by complementary rights, by the dates of the
 * rules and by ADRi rights, and then how the age of its first act is judged. `fees` builds lines
 * on successive days, and `days` turns the resulting parts back into day numbers, so that an
 * expectation such as [[1], [2, 3]] shows the cut itself. A split changes the invoice that it
 * receives, so each case builds a new one.
 */
import { describe, expect, it } from "vitest";
import { configure } from "../../../../test/configure.fixture.js";
import { AmcManagementType } from "../../../codes/amc/AmcManagementType.js";
import { AmoRightsDocumentType } from "../../../codes/amo/AmoRightsDocumentType.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { emptyDate } from "../../../foundation/dates/arithmetic.js";
import { first } from "../../../foundation/lists/elements.js";
import { ngap } from "../../acts/acts.fixture.js";
import { attestationSupport, type SupportFields } from "../../amc/amcSupports.fixture.js";
import type { AmcSupportBase } from "../../amc/support/AmcSupportBase.js";
import { aPatient } from "../../people/people.fixture.js";
import { aLine, anAmoSupport, anInvoice, aVisit, march } from "../invoices.fixture.js";
import type { InvoiceItem } from "../line/InvoiceItem.js";
import type { Invoice } from "./Invoice.js";

/**
 * `fees(5, 8)` gives a line of 5 on March 1 and a line of 8 on March 2.
 */
const fees = (...amounts: number[]) => amounts.map((TotalAmount, i) => aLine({ RdvDate: march(i + 1), TotalAmount }));
const days = (invoices: Invoice[]) => invoices.map((part) => part.InvoiceItems.map((line) => line.RdvDate.getDate()));
/**
 * Separate management is what brings the DRE rules into play: without it, neither the
 * complementary's rights nor the new year cuts anything.
 */
const separate = (fields: SupportFields = {}) =>
  attestationSupport({ AmcCode: "123456", ManagementType: AmcManagementType.Separate, ...fields });

describe("by size", () => {
  it("keeps 9999.99 whole, and starts another invoice with one more cent", () => {
    // The three amounts make exactly 9999.99, but a sum of binary fractions can land slightly
    // beside it, hence the rounding to two decimals before the split compares.
    expect(days(anInvoice(fees(2090.8, 2090.8, 5818.39)).getValidatedSizeInvoices())).toEqual([[1, 2, 3]]);

    const invoice = anInvoice(fees(2090.8, 2090.8, 5818.39, 0.01), { Id: "invoice-1" });
    const parts = invoice.getValidatedSizeInvoices();
    expect(days(parts)).toEqual([[1, 2, 3], [4]]);
    // The first part is the same object, reduced in place, so whoever already holds the invoice
    // sees it lose its later lines.
    expect(parts[0]).toBe(invoice);
    expect(parts).toMatchObject([
      { Id: "invoice-1", InvoiceNumber: 57, TotalAmount: 9999.99, PeriodEnd: march(3) },
      { InvoiceNumber: -1, TotalAmount: 0.01, PeriodBegin: march(4), InvoiceItems: [{ LineNumber: 1 }] },
    ]);
    expect(parts[1]?.Id).not.toBe("invoice-1");
  });

  // Each line counts for three groups. 199 + 1 lines make 600 and hold together, while 200 + 1
  // make 603 and are cut. A day of 250 exceeds the limit alone but stays whole, and the count
  // restarts after it, so the next two days share a part. Paper has no limit on the count, and an
  // invoice without lines comes back as it is.
  it.each([
    [SecureType.SV_Vitale, [199, 1], [200]],
    [SecureType.SV_Vitale, [200, 1], [200, 1]],
    [SecureType.SV_Degraded, [250, 1, 1], [250, 2]],
    [SecureType.Paper, [200, 1], [201]],
    [SecureType.SV_Vitale, [], [0]],
  ])("in mode %i, days of %j lines give %j", (SecureType, counts, expected) => {
    const lines = counts.flatMap((length, i) => Array.from({ length }, () => aLine({ RdvDate: march(i + 1) })));
    const parts = anInvoice(lines, { SecureType }).getValidatedSizeInvoices();
    expect(parts.map((part) => part.InvoiceItems.length)).toEqual(expected);
  });
});

it("by AMC rights, cuts once, where a day that leaves something to pay is no longer like the first", () => {
  // The rights are open on March 2 only, so the three days of `fees(5, 5, 5)` are closed, open,
  // then closed again.
  const period = {
    RightsPeriodOpened: true,
    RightsPeriodBegin: new Date(2024, 2, 2),
    RightsPeriodEnd: new Date(2024, 2, 2),
  };
  const split = (lines: InvoiceItem[], values: Partial<Invoice> = {}) =>
    days(
      anInvoice(lines, {
        AmcSupport: separate(period),
        AmcPayingThird: true,
        ...values,
      }).getValidatedAmcRightsInvoices(),
    );
  // Only the first change cuts: day 3 stays with day 2 although its rights are closed.
  expect(split(fees(5, 5, 5))).toEqual([[1], [2, 3]]);
  expect(split(fees(5, 5, 5), { AmcPayingThird: false })).toEqual([[1, 2, 3]]);
  expect(split(fees(5, 5, 5), { IsolatedItems: true })).toEqual([[1, 2, 3]]);
  const lines = fees(5, 5, 5);
  // The AMO now pays the whole 5 of day 1, so its closed rights no longer matter. Day 1 counts
  // like day 2, and the first change comes at day 3.
  first(lines).TotalAmo = 5;
  expect(split(lines)).toEqual([[1, 2], [3]]);
});

describe("by the dates of the rules", () => {
  it("cuts at an NGAP rule and at a tariff, and secondary lines follow their act", () => {
    // The rule of 2020 precedes all the care and cuts nothing. That of March 10 is carried by the
    // line of the 9th, yet it separates the lines that follow.
    const Ngap = ngap(
      "PSTT",
      { StartApplicationDate: new Date(2020, 0, 1) },
      { StartApplicationDate: new Date(2024, 2, 10) },
    );
    const tariff = { RdvDate: march(20), applicationRulesDates: [emptyDate(), new Date(2024, 2, 20)] };
    const invoice = anInvoice([aLine({ RdvDate: march(9), NgapId: "PSTT", Ngap }), ...aVisit(), aLine(tariff)]);
    const parts = invoice.splitInvoiceByApplicationRulesDates();
    expect(days(parts)).toEqual([[9], [11, 11, 11], [20]]);
    // The visit's lines are renumbered from 1 in their new invoice, so the two secondary lines
    // must point to 1, the new number of their act.
    expect(parts[1]?.InvoiceItems.map((line) => line.MainLineNumber)).toEqual([0, 1, 1]);
  });

  it("cuts only a DRE at the new year", () => {
    const split = (AmcSupport: AmcSupportBase | null) => {
      const lines = [new Date(2023, 11, 30), new Date(2024, 0, 2)].map((RdvDate) => aLine({ RdvDate }));
      return days(anInvoice(lines, { AmcSupport }).splitInvoiceByApplicationRulesDates());
    };
    expect([split(separate()), split(null)]).toEqual([[[30], [2]], [[30, 2]]]);
    // No lines means no groups, and the answer is still a list that holds the invoice.
    expect(days(anInvoice([]).splitInvoiceByApplicationRulesDates())).toEqual([[]]);
  });
});

// Under 03 the reference date follows the day in question, so the 1st falls before the opening.
// The open days come first because the original invoice keeps them. Under 01 the days all get the
// same answer, and nothing is cut.
it.each([
  ["03", [[2, 3], [1]]],
  ["01", [[1, 2, 3]]],
])("by ADRi rights that open on the second day, regime %s gives %j", (regime, expected) => {
  const rights = {
    AmoRightsDocumentType: AmoRightsDocumentType.VitaleADRi,
    ADRiRightsPeriodBegin: new Date(2024, 2, 2),
  };
  const invoice = anInvoice(fees(5, 5, 5), {
    Patient: aPatient(),
    AmoSupport: anAmoSupport(rights, `${regime}7510001`),
  });
  expect(days(invoice.getValidatedADRiOpenedAmoRightsInvoices())).toEqual(expected);
});

describe("the age of the acts", () => {
  const boxFor = (firstDay: number, InvoiceDate: Date, withDetails = false) => {
    configure({ dateNow: new Date(2026, 5, 10) });
    // The line of the 25th is there to show that the oldest act decides, not the latest.
    const lines = [firstDay, 25].map((day) => aLine({ RdvDate: march(day) }));
    return anInvoice(lines, { InvoiceDate }).checkInvoiceItemDatesValidity(withDetails);
  };

  // With today set at June 10, 2026, an act of March 11, 2024 still passes and one of March 10
  // doesn't. An invoice date of June 11, 2026 is later than today and replaces it, which makes
  // March 11 too old in turn.
  it.each([
    [11, march(31), undefined],
    [10, march(31), "Actes trop anciens"],
    [11, new Date(2026, 5, 11), "Actes trop anciens"],
  ])("is that of the first, at the later of today and the invoice's date (%#)", (day, invoiceDate, title) => {
    expect(boxFor(day, invoiceDate)?.title).toBe(title);
  });

  it("names the invoice only when asked to", () => {
    expect(boxFor(10, march(31))?.message).toContain("de la facture que vous souhaitez établir ont été");
    expect(boxFor(10, march(31), true)?.message).toMatch(/Facture : n°.*57.*31\/03\/2024/);
  });
});
