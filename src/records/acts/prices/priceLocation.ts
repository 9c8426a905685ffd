import { AllowancePriceLocation } from "../../../codes/acts/AllowancePriceLocation.js";
import { globals } from "../../../shared.js";

/** The practice's tariff zone; there is none until the host has sent the invoicing settings. */
export const getPriceLocation = (): AllowancePriceLocation =>
  globals.KelmConfig.invoicingParams?.AllowancePriceLocation ?? AllowancePriceLocation.None;
