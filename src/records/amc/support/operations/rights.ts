import { dateNow } from "../../../../foundation/objects/Values.js";
import type { VitaleBeneficiaryGeneric } from "../../../vitale/beneficiary/VitaleBeneficiaryGeneric.js";
import * as AmcHelper from "../../normedFiles/AmcHelper.js";
import { RightsPeriod } from "../../rights/RightsPeriod.js";
import type { AmcSupportBase } from "../AmcSupportBase.js";

/** The periods of the mutual or the AMC itself, without that of a beneficiary's AMO service. */
export function getComplementaryRightsPeriods(this: AmcSupportBase): RightsPeriod[] | null {
  const stored = [new RightsPeriod(this.RightsPeriodBegin, this.RightsPeriodEnd, Boolean(this.RightsPeriodForcing))];
  if (this.RightsPeriodForcing) return this.RightsPeriodOpened ? stored : null;
  if (this.rightsPeriods) return this.rightsPeriods;
  // The dates of an AMC zone bound the time in which the insurer takes claims, whether or not they were read as open.
  return this.RightsPeriodOpened || (this.isVitaleSourceAmcSupport() && this.isSeparateManagement()) ? stored : null;
}

/** A support travels with one period, and the card holds up to three for its mutual. */
export function takeCardPeriods(this: AmcSupportBase, beneficiary: VitaleBeneficiaryGeneric | null | undefined): void {
  const mutual = beneficiary?.VitaleMutual;
  if (!mutual || beneficiary.getVitaleAmcBase() !== mutual || !this.isVitaleCardAmcSupport()) return;
  if (AmcHelper.formatMutnum(mutual.getOriginalMutnum()) !== this.getOriginalMutnum()) return;
  this.rightsPeriods = RightsPeriod.toRightsPeriods(mutual.VitaleMutualRights) ?? [];
}

export function getNearestComplementaryRightsPeriod(this: AmcSupportBase, refDate: Date): RightsPeriod | null {
  return RightsPeriod.getNearestRightsPeriod(this.getComplementaryRightsPeriods(), refDate);
}

export function isComplementaryRightsPeriodOpened(this: AmcSupportBase, refDate: Date): boolean {
  return RightsPeriod.isRightsPeriodOpened(this.getComplementaryRightsPeriods(), refDate);
}

export function getRightsPeriod(this: AmcSupportBase, refDate: Date): RightsPeriod | null {
  return allPeriodsOf(this).find((period) => period.isInPeriod(refDate)) ?? null;
}

export function getNearestRightsPeriod(this: AmcSupportBase, refDate: Date): RightsPeriod | null {
  return RightsPeriod.getNearestRightsPeriod(allPeriodsOf(this), refDate);
}

export function getNearestRightsPeriodText(this: AmcSupportBase, refDate: Date): string {
  return this.getNearestRightsPeriod(refDate)?.toText() ?? "";
}

/** Outside the dates of its AMC zone, a CMU-C in separate management is claimed through the mandatory insurer. */
export function isRightsOpened(this: AmcSupportBase, refDate: Date): boolean {
  if (!this.isEffectiveGuarantiesCompatible()) return false;
  if (this.getRightsPeriod(refDate)) return true;
  return this.isSeparateManagement() && this.getAmcSpecificityInfos(refDate).isCmuC();
}

/** The date at which the support is judged outside an invoice: today, or else a day of its nearest period. */
export function builAmcSupportRefDate(this: AmcSupportBase): Date {
  const today = dateNow();
  const period = this.getNearestRightsPeriod(today);
  if (!period || period.isInPeriod(today)) return today;
  return period.getFirstDay() ?? period.getLastDay() ?? today;
}

/** A complementary that the beneficiary's AMO service names takes its validity from the service first. */
function allPeriodsOf(support: AmcSupportBase): RightsPeriod[] {
  const service = support.getBeneficiaryAmoServiceInfos();
  const periods = support.getComplementaryRightsPeriods() ?? [];
  if (!support.isBeneficiaryAmoService() || !service.isMutualInBeneficiaryAmoService()) return periods;
  return [new RightsPeriod(service.serviceBeginDate, service.serviceEndDate), ...periods];
}
