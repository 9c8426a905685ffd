/*
 * Checks what SchemaSB_SF leaves on a line, namely its prices, its basis and its tariff dates, and
 * how a run ends when a price is missing. Each case runs the schema on an invoice with a single
 * line through the price helper, which reads the context that beforeEach rebuilds. The first suite
 * compares the amounts on the line; the second answers the alert on the simulated host before it
 * reads the outcome.
 */
import { beforeEach, describe, expect, it } from "vitest";
import { AllowancePriceLocation } from "../../../codes/acts/AllowancePriceLocation.js";
import { eNgapEngineMode } from "../../../codes/acts/eNgapEngineMode.js";
import { ConventionalCode } from "../../../codes/people/professionals/ConventionalCode.js";
import { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { emptyDate } from "../../../foundation/dates/arithmetic.js";
import type { BillingContext } from "../../../invoicing/contexts/BillingContext.js";
import { ngap, row } from "../../../records/acts/acts.fixture.js";
import { AllowancePrice } from "../../../records/acts/prices/AllowancePrice.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { aLine, anInvoice } from "../../../records/invoices/invoices.fixture.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";
import { aNurse } from "../../../records/people/people.fixture.js";
import { stored } from "../../../records/prescriptions/prescriptions.fixture.js";
import { InvoicingParameter } from "../../../records/settings/InvoicingParameter.js";
import { newPractice, type Practice } from "../../../records/settings/settings.fixture.js";
import { aBillingContext, ngapContextOf, run } from "../rates/pricing.fixture.js";
import { SchemaSB_SF } from "./SchemaSB_SF.js";

let practice: Practice;
let context: BillingContext;
beforeEach(() => {
  practice = newPractice();
  context = aBillingContext();
  // One case moves the practice to OverSeas, so the zone is put back before each test.
  InvoicingParameter.current().AllowancePriceLocation = AllowancePriceLocation.Metropolitan;
});

/**
 * Two settings of the run stand beside the invoice's own values; price takes them out and hands
 * the rest to anInvoice.
 */
interface Options extends Partial<Invoice> {
  withoutInclusion?: boolean;
  mode?: eNgapEngineMode;
}

/**
 * An undefined mode gives the default of ngapContextOf, which is InvoiceCalculation.
 */
const price = (line: InvoiceItem, { withoutInclusion = false, mode, ...values }: Options = {}) =>
  run(new SchemaSB_SF(ngapContextOf(context, mode), context, withoutInclusion), anInvoice([line], values));

const pricesOf = (line: InvoiceItem) => [
  line.AllowancePrice,
  line.IncreaseCode,
  line.IncreasePrice,
  line.ReimbursableBasis,
];

/**
 * The price of 6.3 and the Sunday increase of 8.5 merge into 14.8 for a single vaccination. With a
 * coefficient of 2 they stay apart, and the basis is 2 × 6.3 + 8.5 = 21.1.
 */
const sundayVaccination = { AllowanceCode: "VAC", OriginalCoefficient: 1, IncreaseCode: "F" };
const outsideNomenclature = { AllowanceCode: "HN", OriginalCoefficient: 1 };

describe("the prices of a line", () => {
  // The expected values follow the order of pricesOf. The usual basis of 12.6 is 4 × 3.15, and the
  // night adds 9.15 to make 21.75. With a coefficient of 1.5 the exact result is 4.725, expected
  // as 4.73.
  it.each<[string, Partial<InvoiceItem>, (number | string)[]]>([
    ["a stale increase goes", { IncreasePrice: 9 }, [3.15, "", 0, 12.6]],
    ["at night", { IncreaseCode: "N" }, [3.15, "N", 9.15, 21.75]],
    ["half a cent goes up", { OriginalCoefficient: 1.5, Ratio: null }, [3.15, "", 0, 4.73]],
    ["a Covid injection", { Ngap: ngap("PINJ19"), OriginalCoefficient: 1 }, [4.65, "", 0, 4.65]],
    [
      "kilometres, whatever their increase",
      { AllowanceCode: "IK", OriginalQuantity: 12, IncreaseCode: "?" },
      [0.35, "", 0, 4.2],
    ],
    ["one vaccination on a Sunday", sundayVaccination, [14.8, "", 0, 14.8]],
    ["a double one", { ...sundayVaccination, OriginalCoefficient: 2 }, [6.3, "F", 8.5, 21.1]],
    ["outside the nomenclature", { ...outsideNomenclature, AllowancePrice: 20 }, [20, "", 0, 0]],
  ])("%s", (_name, values, expected) => {
    // The price of 1 is there to be overwritten by the tariff; only the case outside the
    // nomenclature enters its own, which must stay at 20.
    const line = aLine({ AllowancePrice: 1, ...values });
    expect([price(line).result, ...pricesOf(line)]).toEqual(["Success", ...expected]);
  });

  it("keep an included increase from one run to the next", () => {
    const line = aLine(sundayVaccination);
    // The runs share one line, so each starts from what the one before left on it.
    const afterRun = (withoutInclusion: boolean) => {
      price(line, { withoutInclusion });
      return [
        ...pricesOf(line),
        line.IncludedInAllowancePriceFixedIncreaseCode,
        line.IncludedInAllowancePriceFixedIncreasePrice,
      ];
    };
    const included = [14.8, "", 0, 14.8, "F", 8.5];
    // The second run starts with an empty increase code and must still end at 14.8, not at the
    // bare 6.3. The third, with inclusion switched off, shows 6.3 and 8.5 apart again for the same
    // basis, and clears the two fields that held the merged increase.
    expect([false, false, true, false].map(afterRun)).toEqual([
      included,
      included,
      [6.3, "F", 8.5, 14.8, null, null],
      included,
    ]);
  });

  it("are those of the act's day and zone, and the line notes since when they hold", () => {
    InvoicingParameter.current().AllowancePriceLocation = AllowancePriceLocation.OverSeas;
    const from = (ApplicationDate: Date, PriceDomTom: number) =>
      row(AllowancePrice, "MFN", { SpecialityCode: SpecialityCode.Infirmier, ApplicationDate, PriceDomTom });
    // Months count from 0, so these are 12 and 11 March 2024, and the act is of the 11th. The row
    // of the 12th comes first in the list but isn't in force yet, so the increase is 10 and the
    // basis 4 × 3.3 + 10 = 23.2.
    context.allowancePrices.unshift(from(new Date(2024, 2, 12), 11), from(new Date(2024, 2, 11), 10));
    const line = aLine({ IncreaseCode: "N" });
    price(line);
    expect(pricesOf(line)).toEqual([3.3, "N", 10, 23.2]);
    // The act's tariff and that of its increase each leave their own date.
    expect(line.getApplicationRulesDates()).toEqual([new Date(2012, 0, 1), new Date(2024, 2, 11)]);
  });

  it("hold no increase for a speech therapist", () => {
    // Moves the tariffs to the therapist's speciality, so that the act still finds its price and
    // only the increase is missing.
    for (const tariff of context.allowancePrices) tariff.SpecialityCode = SpecialityCode.Orthophoniste;
    const line = aLine({ IncreaseCode: "N" });
    price(line, { Hp: aNurse({ SpecialityCode: SpecialityCode.Orthophoniste }) });
    expect(pricesOf(line)).toEqual([3.15, "", 0, 12.6]);
  });

  it("stay as they are on a stored invoice", () => {
    const line = aLine({ AllowancePrice: 3, IncreaseCode: "N" });
    // A stored invoice is left before the first step, so even the basis stays at 0.
    price(line, stored("invoice-1"));
    expect(pricesOf(line)).toEqual([3, "N", 0, 0]);
  });
});

describe("a line without a price", () => {
  // Built when a case runs, and so after beforeEach, not while the cases are being listed.
  const outsideConvention = () => ({ Hp: aNurse({ ConventionalCode: ConventionalCode.NotContracted }) });
  const zeroFee = { ...outsideNomenclature, AllowancePrice: 0 };
  const in2011 = { RdvDate: new Date(2011, 4, 3) };

  // The second case has both a day without tariffs and a fee of 0; the missing price list is
  // reported, as it is looked up first.
  it.each<[Partial<InvoiceItem>, () => Options, string, string]>([
    [in2011, () => ({}), "Stopped", "du 03/05/11 pour la prestation <strong>AMI</strong>."],
    [{ ...zeroFee, ...in2011 }, () => ({}), "Stopped", "pour la spécialité <strong>24 - Infirmier</strong>."],
    [zeroFee, () => ({}), "Exception", "Voir l'acte HN du 11/03/24 à 08:30"],
    [{ IncreaseCode: "?" }, () => ({}), "Exception", "FixedIncreaseCode"],
    [{}, outsideConvention, "Exception", "AllowancePrice ne peut pas être 0"],
  ])("ends the run (%#)", (values, options, result, text) => {
    const outcome = price(aLine(values), options());
    expect(practice.alert().message).toContain(text);
    // The outcome stays "waiting" until the alert is answered, so the button must be pressed
    // before the result is read.
    practice.host.press(result === "Stopped" ? "Arrêter" : "Ok");
    expect(outcome.result).toBe(result);
  });

  it("passes outside the nomenclature, for statistics or outside the convention", () => {
    const line = aLine({ ...zeroFee, IncreaseCode: "N" });
    expect(price(line, outsideConvention()).result).toBe("Success");
    // The increase code stays on the line at a price of 0, and the empty date appears once
    // although both the act and the increase note it.
    expect([pricesOf(line), line.getApplicationRulesDates()]).toEqual([[0, "N", 0, 0], [emptyDate()]]);
    // This run is under the convention again; the fee of 0 passes only because the check is
    // limited to InvoiceCalculation.
    expect(price(line, { mode: eNgapEngineMode.StatisticalCalculation }).result).toBe("Success");
  });
});
