/*
 * Picks a single reason for a rights request from the card, the feature level and a date. Reasons
 * are tried in a fixed order and the first that applies is returned, so moving a test changes what
 * is reported when several apply.
 */
import { eADRiCallType } from "../../codes/cards/eADRiCallType.js";
import { eADRiFeatureLevel } from "../../codes/cards/eADRiFeatureLevel.js";
import { InvalidEnumException } from "../../foundation/exceptions/InvalidEnumException.js";
import { RightsPeriod } from "../../records/amc/rights/RightsPeriod.js";
import { VitaleGeneric } from "../../records/vitale/insured/VitaleGeneric.js";

type Beneficiary = NonNullable<VitaleGeneric["VitaleBeneficiary"]>;

/** Why the rights on a card must be asked of ADRi; `None` where the card can be trusted at that date. */
export function vitaleCallType(
  vitale: VitaleGeneric | null | undefined,
  level: eADRiFeatureLevel,
  refDate: Date,
): eADRiCallType {
  // Where third-party payment is a right (ALD, CMU-C, ACS), the insurer always wants it confirmed.
  const regulated = VitaleGeneric.getADRiCallTypeForRegulationPayingThird(vitale);
  // Tested before the level, so it prevails even over `Systematic`.
  if (regulated !== eADRiCallType.None) return regulated;
  if (level === eADRiFeatureLevel.SystematicCall) return eADRiCallType.Systematic;
  // `Deactivated` ends here as an error; `checkIsNeeded` filters it out beforehand.
  if (level !== eADRiFeatureLevel.TargetedCall) throw new InvalidEnumException("svEnums.eADRiFeatureLevel", level);
  // A card on which no beneficiary is selected counts as a missing card.
  return vitale?.VitaleBeneficiary
    ? firstClosedRights(vitale.VitaleBeneficiary, refDate)
    : eADRiCallType.TargetedVitaleMissing;
}

function firstClosedRights(beneficiary: Beneficiary, refDate: Date): eADRiCallType {
  const { VitaleAmoRights, BeneficiaryAmoServiceBegin, BeneficiaryAmoServiceEnd, VitaleMutual, VitaleAmc } =
    beneficiary;
  const areClosed = (periods: RightsPeriod[] | null) => !RightsPeriod.isRightsPeriodOpened(periods, refDate);

  if (areClosed(RightsPeriod.toRightsPeriods(VitaleAmoRights))) return eADRiCallType.TargetedVitaleAmoObsolete;
  // The beneficiary's own period is judged only if the card carries one.
  if (
    beneficiary.isBeneficiaryAmoServiceInVitale() &&
    areClosed([new RightsPeriod(BeneficiaryAmoServiceBegin, BeneficiaryAmoServiceEnd)])
  ) {
    return eADRiCallType.TargetedVitaleAmoBeneficiaryObsolete;
  }
  // Complementary cover is optional, so its absence is no reason. With mandatory rights open on 1
  // June 2024 and a mutual that ended on 31 December 2023, the result is
  // `TargetedVitaleMutualObsolete`.
  if (VitaleMutual && areClosed(RightsPeriod.toRightsPeriods(VitaleMutual.VitaleMutualRights))) {
    return eADRiCallType.TargetedVitaleMutualObsolete;
  }
  if (VitaleAmc && areClosed([new RightsPeriod(VitaleAmc.ValidityBegin, VitaleAmc.ValidityEnd)])) {
    return eADRiCallType.TargetedVitaleAmcObsolete;
  }
  return eADRiCallType.None;
}
