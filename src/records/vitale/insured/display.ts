/*
 * Prepares an insured person's data for screens, as date texts, a visibility flag and lists. The
 * functions take the insured as `this` because `VitaleGeneric` mixes them in as methods. Those
 * that look at the beneficiary accept that none is chosen yet.
 */
import { Mutnum } from "../../../codes/amc/Mutnum.js";
import { eVitaleDataSource } from "../../../codes/cards/eVitaleDataSource.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { orderBy } from "../../../foundation/lists/ordering.js";
import type { VitaleMutualRight } from "../complementary/VitaleMutualRight.js";
import type { VitaleCoverage } from "../rights/VitaleCoverage.js";
import type { VitaleGeneric } from "./VitaleGeneric.js";

export function uiGetValidityEnd(this: VitaleGeneric): string {
  return Dates.getDefaultDateText(this.ValidityEnd);
}

export function uiGetShortReadDate(this: VitaleGeneric): string {
  return Dates.getDefaultShortDateText(this.TimeStamp);
}

/** For AME the rights service gives no mandatory period, which must not look like closed rights. */
export function uiIsAmoRightsPeriodsVisible(this: VitaleGeneric): boolean {
  const beneficiary = this.VitaleBeneficiary;
  if (!beneficiary || beneficiary.VitaleAmoRights?.length) return true;
  const isAme = Mutnum.isAme(beneficiary.VitaleMutual?.getDisplayableMutnum());
  // Reached only without a mandatory period. An AME number hides the periods if the rights service
  // has priority; with the card in that place they stay visible.
  return !(isAme && this.getVitalePriorityLevelDataSource() === eVitaleDataSource.ADRiQuery);
}

/**
 * Hands out the mutual's own array where there is one, so changing the result changes the data.
 */
export function getVitaleMutualRights(this: VitaleGeneric): VitaleMutualRight[] {
  return this.VitaleBeneficiary?.VitaleMutual?.VitaleMutualRights ?? [];
}

export function getVitaleCoverages(this: VitaleGeneric): VitaleCoverage[] {
  // Ordered by end of coverage, unlike the list on the beneficiary, which keeps the order of its
  // source.
  return orderBy(this.VitaleBeneficiary?.VitaleCoverages ?? [], (coverage) => coverage.CoverageEnd);
}
