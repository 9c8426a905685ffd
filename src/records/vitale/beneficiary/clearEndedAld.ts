import { AmoRightsDocumentType } from "../../../codes/amo/AmoRightsDocumentType.js";
import { eVitaleDataSource } from "../../../codes/cards/eVitaleDataSource.js";
import { equalsDatePart } from "../../../foundation/dates/arithmetic.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import type { AmoSupport } from "../../amo/support/AmoSupport.js";
import type { VitaleBeneficiaryGeneric } from "./VitaleBeneficiaryGeneric.js";

/**
 * Takes an ALD off a support when the card's coverage of the day is another. Only one that came from the card goes,
 * which its period tells: with another end, the user has extended it. A card may have dropped the period since the
 * reading that is named as its origin.
 */
export function clearEndedAld(
  onCard: VitaleBeneficiaryGeneric,
  today: Date,
  support: AmoSupport,
  origin: VitaleBeneficiaryGeneric | null | undefined = onCard,
): void {
  if (onCard.getVitaleDataSource() !== eVitaleDataSource.VitaleCard) return;
  if (support.AmoRightsDocumentType === AmoRightsDocumentType.VitaleADRi) return;
  if (onCard.getVitaleCoverage(today)?.isAldCoverage() !== false) return;
  const { AldBeneficiaryBegin: begin, AldBeneficiaryEnd: end } = support;
  const isFromCard = origin?.VitaleCoverages?.some(
    (coverage) =>
      coverage.isAldCoverage() &&
      isSameDay(coverage.CoverageBegin, begin) &&
      (Dates.isNullOrEmpty(end) || isSameDay(coverage.CoverageEnd, end)),
  );
  // No reading gives an ALD that is still to come.
  if (!isFromCard || !Dates.isBetween(today, begin, null)) return;
  support.AldBeneficiary = false;
  support.AldBeneficiaryBegin = null;
  support.AldBeneficiaryEnd = null;
}

const isSameDay = (first: Date | null, second: Date | null): boolean =>
  Dates.isNullOrEmpty(first) ? Dates.isNullOrEmpty(second) : equalsDatePart(first, second);
