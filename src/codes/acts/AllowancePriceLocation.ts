/*
 * Prices an allowance in two steps: the zone picks one of two unit prices, then the allowance's
 * name may add supplements. Callers can use either step alone or both together. The same table of
 * cases serves the two choosers, which differ only in the enum name they are given.
 */
import { type Cases, chooseBy } from "../../foundation/enums/chooseBy.js";
import { enumHelper } from "../../foundation/enums/enumHelper.js";
import { round } from "../../foundation/texts/amounts.js";

/** The practice's tariff zone. Without one, every price is 0. */
export enum AllowancePriceLocation {
  None = 0,
  Metropolitan = 1,
  OverSeas = 2,
}

const { None, Metropolitan, OverSeas } = AllowancePriceLocation;

/** What the injections against COVID-19 add to the price of their allowance, one rounded step after the other. */
const supplements: ReadonlyMap<string | null | undefined, readonly number[]> = new Map([
  ["PINJ19", [1.5]],
  ["PINJI19", [1.5, 1.35]],
]);

/**
 * A case is either a plain value or a function of the two prices, so None needs no function.
 */
const prices: Cases<AllowancePriceLocation, number, [metropolitan: number, overSeas: number]> = {
  [None]: 0,
  [Metropolitan]: (metropolitan) => metropolitan,
  [OverSeas]: (_, overSeas) => overSeas,
};
const unitPriceOf = chooseBy("KelmEnums.eAllowancePriceLocation", prices);

/**
 * Starts from the unit price and rounds to two decimals after each supplement: PINJI19 at 6.3
 * gives 7.8, then 9.15. A name without supplements returns the unit price as it came, unrounded.
 */
const getNgapAllowancePriceAmount = (ngapName: string | null | undefined, unitPrice: number): number =>
  (supplements.get(ngapName) ?? []).reduce((price, supplement) => round(price + supplement, 2), unitPrice);

export const AllowancePriceLocationHelper = {
  ...enumHelper(
    AllowancePriceLocation,
    chooseBy("KelmEnums.PriceLocation", {
      [None]: "Sélectionnez une valeur",
      [Metropolitan]: "de la Métropole",
      [OverSeas]: "des DOM-TOM",
    }),
  ),

  getLocationPrice: chooseBy("KelmEnums.AllowancePriceLocation", prices),
  getNgapAllowancePriceAmount,

  // None is answered before the supplements are added; otherwise PINJI19 without a zone would cost
  // 0 + 1.5 + 1.35 = 2.85 instead of 0.
  getNgapLocationAllowancePriceAmount: (
    ngapName: string | null | undefined,
    location: AllowancePriceLocation | null | undefined,
    metropolitanPrice: number,
    overSeasPrice: number,
  ): number =>
    location === None
      ? 0
      : getNgapAllowancePriceAmount(ngapName, unitPriceOf(location, metropolitanPrice, overSeasPrice)),
};
