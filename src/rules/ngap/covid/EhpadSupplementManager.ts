/*
 * Lets the base class put this supplement on a new act that doesn't ask, when no act that asks can
 * carry it, for instance because it is free.
 */
import { AllowancePriceLocation } from "../../../codes/acts/AllowancePriceLocation.js";
import type { NgapCareSessionItem } from "../sessions/NgapCareSessionItem.js";
import { NurseConstants } from "../tables/NurseConstants.js";
import { CovidSupplementManager } from "./CovidSupplementManager.js";

/** The supplement for a passage in a nursing home. */
export class EhpadSupplementManager extends CovidSupplementManager {
  static readonly covidSupplementName = "complément de cotation Covid-19 en EHPAD";

  protected readonly askingField = "IsEhpadSupplementAsked";
  protected readonly coefficientField = "EhpadSupplementCoefficient";
  protected readonly coefficients = {
    [AllowancePriceLocation.Metropolitan]: { AMI: 2.7, AIS: 3.2 },
    [AllowancePriceLocation.OverSeas]: { AMI: 2.6, AIS: 3.15 },
  };

  /** The passage earns it, whichever of its treatments asks. */
  protected override mayCarryUnasked(act: NgapCareSessionItem): boolean {
    const isForbidden = NurseConstants.ehpadSupplementForbiddenNgaps.includes(act.ngap?.NgapName ?? "");
    // An IFI that asks isn't held to this test and can still bring a line of its own.
    return act.invoiceItem.IsRunningAtHome && !act.isHad() && !act.isIfi() && !isForbidden;
  }
}
