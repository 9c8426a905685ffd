import type { AmoRateGettingContext } from "../../../invoicing/referenceData/AmoRateGettingContext.js";
import type { AmcSupportBase } from "../../amc/support/AmcSupportBase.js";
import type { AmoSupport } from "../../amo/support/AmoSupport.js";
import type { VitaleADRi } from "../insured/VitaleADRi.js";

/** An answer of the rights service. Its client is no part of the engine; a patient or an invoice holds the answer. */
export interface ADRiQueryResult {
  /** The date at which the rights were asked. */
  readonly ReferenceDate: Date;
  /** Null where the user went on after a failure of the service. */
  readonly Vitale: VitaleADRi | null;
  getAmoSupportFromADRi(context: AmoRateGettingContext): AmoSupport;
  /** Null where the answer holds no complementary. */
  getAmcSupportFromADRi(): AmcSupportBase | null;
}
