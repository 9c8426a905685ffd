/*
 * Adds to an act the prices received for a list, and turns them into text. An act outside the
 * nomenclature shows its own fee, the others the price that belongs to the current location.
 */
import { AllowancePriceLocation, AllowancePriceLocationHelper } from "../../../codes/acts/AllowancePriceLocation.js";
import { toOui } from "../../../foundation/dates/formatDate.js";
import { round } from "../../../foundation/texts/amounts.js";
import { getPriceLocation } from "../prices/priceLocation.js";
import { Ngap } from "./Ngap.js";

/** A row of the list of acts. */
export class NgapItem extends Ngap {
  /** The server has already added what the act costs beyond its code. */
  Price?: number | null;
  PriceDomTom?: number | null;

  uiGetPriceText(): string {
    if (this.isHnBased()) return toPriceText(this.UI_SinglePrice);
    const location = getPriceLocation();
    // Without a location neither price can be chosen, so a placeholder is shown instead of an
    // amount.
    if (location === AllowancePriceLocation.None) return "???";
    return toPriceText(AllowancePriceLocationHelper.getLocationPrice(location, this.Price ?? 0, this.PriceDomTom ?? 0));
  }

  uiGetInformationIsCreateByUser(): string {
    return toOui(this.CreatedByUser);
  }
}

/**
 * 12.5 becomes "12,50", while zero and null both give an empty text.
 */
const toPriceText = (price: number | null): string => (price ? round(price, 2).toFixed(2).replace(".", ",") : "");
