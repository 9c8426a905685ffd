/*
 * Checks how a unit price is found and shown. Rows rebuilt from JSON are looked up by code, date
 * and speciality, and the amount then depends on the practice's zone and the act's name. The zone
 * is no argument but part of the shared configuration, so the tests that depend on it call
 * setLocation first. The remaining tests cover the failure for a missing price and the built-in
 * tariffs.
 */
import { expect, test } from "vitest";
import { configure } from "../../../../test/configure.fixture.js";
import { AllowancePriceLocation } from "../../../codes/acts/AllowancePriceLocation.js";
import { rebuildDatas } from "../../../foundation/requests/rebuildDatas.js";
import { CdcSvRuleException } from "../../ruleFailures/CdcSvRuleException.js";
import { InvoicingParameter } from "../../settings/InvoicingParameter.js";
import { day, ngap } from "../acts.fixture.js";
import { getAllowancePrice, getNoAllowancePriceCdcSvRuleException } from "../lookups/prices.js";
import { NgapItem } from "../ngap/NgapItem.js";
import { AllowancePrice } from "./AllowancePrice.js";
import { AllowancePricesInfos } from "./AllowancePricesInfos.js";

const { None, Metropolitan, OverSeas } = AllowancePriceLocation;

/**
 * Passing null leaves the invoicing settings out altogether, a case in which getPriceLocation
 * falls back to None.
 */
const setLocation = (location: AllowancePriceLocation | null) =>
  configure({
    invoicingParams:
      location === null ? null : Object.assign(new InvoicingParameter(), { AllowancePriceLocation: location }),
  });

const received = (SpecialityCode: number, date: string, Price: number, PriceDomTom: number) => ({
  AllowanceCode: "AMI",
  SpecialityCode,
  ApplicationDate: `${date}T00:00:00`,
  Price,
  PriceDomTom,
});

/**
 * Two rows share 27/05/2012 and differ in their amounts, so the result tells which one won. The
 * row of speciality 26 is the most recent, and would be picked for 2024 if the speciality were
 * ignored.
 */
const json = [
  received(24, "2012-05-27", 3.1, 3.2),
  received(24, "2012-05-27", 3.15, 3.3),
  received(24, "2009-04-18", 3, 3.05),
  received(26, "2020-01-01", 9, 9),
];
const prices = rebuildDatas(json, [AllowancePrice]) ?? [];

// The amounts 3.15 and 3.3 are those of the second 2012 row. No row holds 6: that amount depends
// on the act's name, and even so zone None gives 0.
test.each([
  [Metropolitan, null, 3.15],
  [OverSeas, null, 3.3],
  [Metropolitan, "PINJI19", 6],
  [None, "PINJI19", 0],
  [null, null, 0],
])("the unit price in zone %s of the act %s", (location, name, amount) => {
  setLocation(location);
  const price = getAllowancePrice(prices, "AMI", day("01/03/2024"), 24);
  expect(price?.getNgapLocationAllowancePriceAmount(name)).toBe(amount);
});

test("a price holds from its day on, and the later of two rows wins", () => {
  const priceOn = (date: string) => getAllowancePrice(prices, "AMI", day(date, 8), 24)?.Price;
  // The day before the oldest row has no price, 26/05/2012 still has the 3 of 2009, and 27/05/2012
  // already has 3.15.
  expect(["17/04/2009", "26/05/2012", "27/05/2012"].map(priceOn)).toEqual([undefined, 3, 3.15]);
  expect(() => getAllowancePrice(prices, "AMI", null, 24)).toThrow("_allowanceExecutingDate");
});

test("a missing price is a failure of the rules", () => {
  const failure = getNoAllowancePriceCdcSvRuleException(null, "BSA", day("01/03/2024"));
  expect(failure).toBeInstanceOf(CdcSvRuleException);
  expect(failure.message).toContain("à la date du 01/03/24 pour la prestation <strong>BSA</strong>.<br/><br/>Veuillez");
});

test("the built-in tariffs follow the date", () => {
  // The argument loads the default tariffs. Without it the list is empty and a lookup throws
  // whatever the code, as the last expectation shows.
  const tariffs = new AllowancePricesInfos(true);
  const priceOn = (code: string, date: string) => tariffs.getAllowancePriceInfos(code, day(date)).price;
  // IFA stands in both the 2009 and the 2012 tariffs, and neither entry has an end. The lookup
  // takes the first match from the latest down, so 27/05/2012 finds 2.5 and the day before falls
  // through to 2.3.
  expect([priceOn("IFA", "26/05/2012"), priceOn("IFA", "27/05/2012")]).toEqual([2.3, 2.5]);
  expect(() => priceOn("AMX", "31/12/2019")).toThrow(
    "Aucun tarif applicable à la date du 31/12/2019 pour la prestation AMX",
  );
  expect(() => new AllowancePricesInfos().getAllowancePriceInfos("AMI", day("01/01/2020"))).toThrow("Aucun tarif");
});

// The text "3,10" comes from the item's own Price and "12,50" from the SinglePrice of its rule. HN
// shows that rule price even in zone None, where AMI shows "???".
test.each([
  [Metropolitan, "AMI", "3,10"],
  [OverSeas, "AMI", ""],
  [None, "AMI", "???"],
  [None, "HN", "12,50"],
])("the list of acts in zone %s shows for %s %j", (location, AllowanceCodeList, text) => {
  setLocation(location);
  const { NgapRules } = ngap("IM", { AllowanceCodeList, SinglePrice: 12.5 });
  expect(Object.assign(new NgapItem(), { NgapRules, Price: 3.1 }).uiGetPriceText()).toBe(text);
});
