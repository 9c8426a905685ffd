/*
 * Works out the processing indicator of a complementary part, then the third-paying modes that
 * this indicator opens. Single and separate management use different sets of codes, so both steps
 * branch on the support's management type. The second step builds on the first, and an exception
 * from either one reaches the caller.
 */
import { AmcProcessingIndicator } from "../../../codes/amc/AmcProcessingIndicator.js";
import { AmcThirdPayingService } from "../../../codes/amc/AmcThirdPayingService.js";
import { MutualProcessingIndicator } from "../../../codes/amc/MutualProcessingIndicator.js";
import { InvalidEnumException } from "../../../foundation/exceptions/InvalidEnumException.js";
import { NullReferenceException } from "../../../foundation/exceptions/NullReferenceException.js";
import type { AmcConvention } from "../../../records/amc/normedFiles/AmcConvention.js";
import type { AmcSupportBase } from "../../../records/amc/support/AmcSupportBase.js";

const { None, ThirdPaying, OffThirdPaying, BothThirdPaying } = AmcThirdPayingService;

/** The convention only counts in separate management, for a support that isn't the Vitale card. */
export function getProcessingIndicator(
  support: AmcSupportBase,
  convention: AmcConvention | null,
  isFseByCoordinatedManagement: boolean,
): string {
  if (!support.isSeparateManagement()) {
    // A null or empty indicator falls back to the default "01". Coordinated management has no
    // influence on this branch.
    return support.ProcessingIndicator || MutualProcessingIndicator.FseInThirdPayingByAccord;
  }
  // Worked out even if coordinated management then replaces it, so a missing convention throws in
  // that case too, unless the support is a card.
  const indicator = getSeparateManagementIndicator(support, convention);
  return isFseByCoordinatedManagement ? AmcProcessingIndicator.DreForCmuC : indicator;
}

function getSeparateManagementIndicator(support: AmcSupportBase, convention: AmcConvention | null): string {
  // Must come before the test on the convention, because a card needs none.
  if (support.isVitaleCardAmcSupport()) return support.ProcessingIndicator ?? "";
  if (!convention) throw new NullReferenceException("La propriété amcConvention vaut null.");
  // The support's own indicator is ignored here: an attestation with "22" gives "32".
  if (!convention.isAttestationDecisive()) return AmcProcessingIndicator.DreInBothThirdPaying;
  return support.ProcessingIndicator || AmcProcessingIndicator.None;
}

/** The third-paying modes in which the complementary accepts an electronic claim. */
export function getOpenedService(support: AmcSupportBase, convention: AmcConvention): AmcThirdPayingService {
  // The opened service is judged without regard to coordinated management, whose "62" would hide
  // the indicator that really came from the support or the convention.
  const indicator = getProcessingIndicator(support, convention, false);
  return support.isSeparateManagement() ? serviceOfDre(indicator) : serviceOfFse(indicator);
}

function serviceOfDre(indicator: string): AmcThirdPayingService {
  const isOffOpen = AmcProcessingIndicator.isDreInOffThirdPayingAllowed(indicator);
  if (AmcProcessingIndicator.isDreInThirdPayingAllowed(indicator)) return isOffOpen ? BothThirdPaying : ThirdPaying;
  return isOffOpen ? OffThirdPaying : None;
}

/**
 * An FSE opens third paying or nothing, so an invoice off third paying is refused for every
 * support in single management. A code outside the known ones throws instead of passing for "no
 * service".
 */
function serviceOfFse(indicator: string): AmcThirdPayingService {
  if (MutualProcessingIndicator.isFseInThirdPayingAllowed(indicator)) return ThirdPaying;
  if (indicator === MutualProcessingIndicator.None) return None;
  throw new InvalidEnumException("svEnums.MutualProcessingIndicator", indicator);
}
