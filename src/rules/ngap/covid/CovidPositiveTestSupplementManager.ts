/*
 * Gives the base class the fields and amounts of this supplement. As mayCarryUnasked stays false,
 * no act carries it unasked.
 */
import { AllowancePriceLocation } from "../../../codes/acts/AllowancePriceLocation.js";
import { CovidSupplementManager } from "./CovidSupplementManager.js";

/** The supplement for a passage within ten days of the patient's positive test. */
export class CovidPositiveTestSupplementManager extends CovidSupplementManager {
  static readonly covidSupplementName = "complément de cotation pour un patient testé positif à la Covid-19";

  protected readonly askingField = "IsCovidPositiveTestSupplementApplicable";
  protected readonly coefficientField = "CovidPositiveTestSupplementCoefficient";
  /**
   * Added to the act's own coefficient: a half IM at 0.5 comes to 2.15 in the metropolitan zone.
   */
  protected readonly coefficients = {
    [AllowancePriceLocation.Metropolitan]: { AMI: 1.65, AIS: 1.96 },
    [AllowancePriceLocation.OverSeas]: { AMI: 1.58, AIS: 1.93 },
  };
}
