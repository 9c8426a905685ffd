import { AmcDataType, AmcDataTypeHelper } from "../../../../codes/amc/AmcDataType.js";
import { BeneficiaryAmoServiceInfos } from "../../../amo/BeneficiaryAmoServiceInfos.js";
import { MutualSupportedGuaranties } from "../../rights/MutualSupportedGuaranties.js";
import type { AmcSupportBase } from "../AmcSupportBase.js";

/** By its own data, or by a service of the mandatory insurer that stands for one. */
export function isComplementary(this: AmcSupportBase): boolean {
  return this.isMutualOrAmc() || this.getBeneficiaryAmoServiceInfos().isMutualInBeneficiaryAmoService();
}

export function isMutualOrAmc(this: AmcSupportBase): boolean {
  return AmcDataTypeHelper.isComplementaryAtLeast(this.DataType);
}

export function isBeneficiaryAmoService(this: AmcSupportBase): boolean {
  return AmcDataTypeHelper.isBeneficiaryAmoServiceAtLeast(this.DataType);
}

export function isOnlyBeneficiaryAmoServiceInVitale(this: AmcSupportBase): boolean {
  return this.DataType === AmcDataType.BeneficiaryAmoService;
}

/** A service entered from an attestation overrules the one in the Vitale data. Without either, its code is `None`. */
export function getBeneficiaryAmoServiceInfos(this: AmcSupportBase): BeneficiaryAmoServiceInfos {
  this.checkIfAmoSupportSetted();
  const amoSupport = this.getAmoSupport();
  if (amoSupport?.isBeneficiaryAmoService()) return amoSupport.toBeneficiaryAmoServiceInfos();
  return this.getVitaleBeneficiaryAmoServiceInfos() ?? new BeneficiaryAmoServiceInfos();
}

/** A card always states a mutual's guaranties; an attestation that lists none restricts nothing. */
export function statesEffectiveGuaranties(this: AmcSupportBase): boolean {
  return this.isVitaleCardAmcSupport() || Boolean(this.EffectiveGuaranties);
}

export function isEffectiveGuarantiesCompatible(this: AmcSupportBase): boolean {
  if (!AmcDataTypeHelper.isMutualAtLeast(this.DataType) || !this.statesEffectiveGuaranties()) return true;
  return new MutualSupportedGuaranties(this.EffectiveGuaranties).isGuarantiesCompatible();
}
