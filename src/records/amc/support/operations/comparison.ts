import { AmcDataTypeHelper } from "../../../../codes/amc/AmcDataType.js";
import { AmcManagementType } from "../../../../codes/amc/AmcManagementType.js";
import { CmuOrAmeTypeHelper } from "../../../../codes/amc/CmuOrAmeType.js";
import * as Strings from "../../../../foundation/texts/Strings.js";
import * as AmcHelper from "../../normedFiles/AmcHelper.js";
import type { AmcSupportBase } from "../AmcSupportBase.js";

/** Not symmetric: in single management, only the other support may lack the STS switch code. */
export function isSameComplementary(this: AmcSupportBase, other: AmcSupportBase, refDate: Date): boolean {
  if (this.isSeparateManagement() && other.isSeparateManagement()) return isSameAmc(this, other, refDate);
  if (this.isSingleManagement() && other.isSingleManagement()) return isSameMutual(this, other, refDate);
  return isUndecided(this) && isUndecided(other) && isSameAcsTpi(this, other, refDate);
}

/** Tells one insurer or scheme from another, whatever the date and the AMO service. */
export function getPayerKey(this: AmcSupportBase): string {
  const scheme = CmuOrAmeTypeHelper.isNoneOrUnknown(this.CmuOrAmeType) ? "" : this.CmuOrAmeType;
  return [this.getOriginalMutnum(), paddedAmcCode(this), scheme].join();
}

/** Whether the user forced another period than the one that the card gives for the same complementary. */
export function isVitaleComplementaryRightsForced(
  this: AmcSupportBase,
  card: AmcSupportBase | null | undefined,
  refDate: Date,
): boolean {
  if (!card || !this.RightsPeriodForcing || !this.isSameComplementary(card, refDate)) return false;
  const forced = this.getNearestComplementaryRightsPeriod(refDate);
  const read = card.getNearestComplementaryRightsPeriod(refDate);
  return forced ? !forced.isSamePeriod(read) : read !== null;
}

/** Whether the support states other guaranties than the card does for the same mutual. */
export function isVitaleEffectiveGuarantiesForced(
  this: AmcSupportBase,
  card: AmcSupportBase | null | undefined,
  refDate: Date,
): boolean {
  if (!card || !this.isSameComplementary(card, refDate)) return false;
  return (
    AmcDataTypeHelper.isMutualAtLeast(card.DataType) &&
    this.statesEffectiveGuaranties() &&
    !isSameText(this.EffectiveGuaranties, card.EffectiveGuaranties)
  );
}

/** The server may hand an empty text back as null. */
const isSameText = (first: string | null, second: string | null) => (first ?? "") === (second ?? "");

const isUndecided = (support: AmcSupportBase) =>
  support.getComputedManagementType() === AmcManagementType.AttestationRequired;

const paddedAmcCode = (support: AmcSupportBase) => (support.AmcCode ?? "").padStart(AmcHelper.amcCodeLength, "0");

/** A scheme whose rights are closed doesn't tell two supports of one insurer apart. */
function isSameAmc(support: AmcSupportBase, other: AmcSupportBase, refDate: Date): boolean {
  const openScheme = (of: AmcSupportBase) => {
    const infos = of.getAmcSpecificityInfos(refDate);
    return infos.isAnySpecificity() && infos.isRightsOpened(refDate, false) ? infos.cmuOrAmeType : null;
  };
  return paddedAmcCode(support) === paddedAmcCode(other) && openScheme(support) === openScheme(other);
}

function isSameMutual(support: AmcSupportBase, other: AmcSupportBase, refDate: Date): boolean {
  if (support.getAmcSpecificityInfos(refDate).isSameSpecificity(other.getAmcSpecificityInfos(refDate))) return true;
  if (!support.getOriginalMutnum() && !support.AmcCode) return false;
  return (
    support.getOriginalMutnum() === other.getOriginalMutnum() &&
    isSameText(support.AmcCode, other.AmcCode) &&
    (!other.StsSwitchCode || support.StsSwitchCode === other.StsSwitchCode)
  );
}

/** A service or an entered type names the contract as well as a number does, so a number on one side is no difference. */
function isSameAcsTpi(support: AmcSupportBase, other: AmcSupportBase, refDate: Date): boolean {
  const infos = support.getAmcSpecificityInfos(refDate);
  if (!infos.isAcsTpi() || !infos.isSameSpecificity(other.getAmcSpecificityInfos(refDate))) return false;
  const mutnums = [support.getOriginalMutnum(), other.getOriginalMutnum()];
  return mutnums[0] === mutnums[1] || mutnums.some(Strings.isNullOrWhiteSpace);
}
