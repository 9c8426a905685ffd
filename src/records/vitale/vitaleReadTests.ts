import type { SecureType } from "../../codes/secureTypes/SecureType.js";
import {
  isDegradedInvoicing,
  isFseWithVitale,
  isVitaleCardInsertionRequired,
} from "../../codes/secureTypes/secureTypeRequirements.js";
import * as Dates from "../../foundation/dates/Dates.js";

type Flag = boolean | null | undefined;

/** The life of the assertion with which a card read lets the professional ask ADRi for the patient's rights. */
const readValidity = 20 * 60_000;

/** Whether cover and identity come from the card or ADRi, rather than from what was typed into the prescription. */
export const isVitaleCoverageUsed = (
  prescriptionSecureType: SecureType | null | undefined,
  useVitaleCoverage: Flag,
  amoSupportFromADRiUsed: Flag,
): boolean =>
  isFseWithVitale(prescriptionSecureType) ||
  (isDegradedInvoicing(prescriptionSecureType) && Boolean(useVitaleCoverage || amoSupportFromADRiUsed));

/** The final secure type has no say: an invoice that falls back to the degraded mode keeps the cover of its card. */
export const isFinallyVitaleCoverageUsed: (
  ...facts: [...Parameters<typeof isVitaleCoverageUsed>, finalSecureType?: SecureType | null]
) => boolean = (prescriptionSecureType, useVitaleCoverage, amoSupportFromADRiUsed) =>
  isVitaleCoverageUsed(prescriptionSecureType, useVitaleCoverage, amoSupportFromADRiUsed);

/** Goes by the device's clock: the engine's current date can be forced to another day for approval tests. */
export const isVitaleReadObsolete = (vitaleRead: Flag, vitaleReadDateTime: Date | null | undefined): boolean =>
  !vitaleRead || Dates.isNullOrEmpty(vitaleReadDateTime) || Date.now() - vitaleReadDateTime.getTime() > readValidity;

export const isVitaleReadRequired = (
  secureType: SecureType | null | undefined,
  vitaleRead: Flag,
  vitaleReadDateTime: Date | null | undefined,
): boolean => isVitaleCardInsertionRequired(secureType) && isVitaleReadObsolete(vitaleRead, vitaleReadDateTime);
