/*
 * Finds out whether the rights service has to be asked, and for which reason. The patient's right
 * to third paying is examined first, from the coverages, the service code and the complementary's
 * number; the periods are compared with the invoice's dates only if that gives no reason. The
 * first reason found is returned, so the order of the tests decides which one is reported. Where
 * there are data, a beneficiary must already have been chosen, or `chosenBeneficiary` throws.
 */
import { BeneficiaryAmoServiceCodeHelper } from "../../../codes/amc/BeneficiaryAmoServiceCode.js";
import { Mutnum } from "../../../codes/amc/Mutnum.js";
import { eADRiCallType } from "../../../codes/cards/eADRiCallType.js";
import { BeneficiaryAmoServiceInfos } from "../../amo/BeneficiaryAmoServiceInfos.js";
import { chosenBeneficiary } from "./chosenBeneficiary.js";
import type { AnyVitale } from "./VitaleCardAndADRi.js";

/** Where third paying is the patient's right, the rights service is always asked, whatever the card's periods say. */
export function getADRiCallTypeForRegulationPayingThird(vitale: AnyVitale | null | undefined): eADRiCallType {
  // Has to come first, since `chosenBeneficiary` takes its argument apart and can't be given null.
  if (!vitale) return eADRiCallType.TargetedVitaleMissing;
  const { VitaleCoverages, BeneficiaryAmoServiceCode: service, VitaleMutual } = chosenBeneficiary(vitale);
  // One ALD coverage in the list is enough, and no date is passed. A patient who has both ALD and
  // CMU-C is reported as ALD.
  if (VitaleCoverages?.some((coverage) => coverage.isAldCoverage())) return eADRiCallType.TargetedVitaleAld;
  if (BeneficiaryAmoServiceCodeHelper.isCmuC(service)) return eADRiCallType.TargetedVitaleCmuC;
  if (BeneficiaryAmoServiceCodeHelper.isAcsTpi(service)) return eADRiCallType.TargetedVitaleTpiACS;
  // The number counts only when the service code has pointed to neither right.
  const mutnum = VitaleMutual?.getDisplayableMutnum();
  if (Mutnum.isCmuC(mutnum)) return eADRiCallType.TargetedVitaleCmuC;
  return Mutnum.isAcsTpi(mutnum) ? eADRiCallType.TargetedVitaleTpiACS : eADRiCallType.None;
}

/** Why the card's data aren't enough for an invoice, or `None`. */
export function getADRiCallType(
  vitale: AnyVitale | null | undefined,
  amoRefDate: Date,
  amcRefDate: Date,
): eADRiCallType {
  const regulated = getADRiCallTypeForRegulationPayingThird(vitale);
  // Null data already have their reason in `regulated`; testing `vitale` again tells the compiler
  // that it is set from here on.
  if (!vitale || regulated !== eADRiCallType.None) return regulated;
  const beneficiary = chosenBeneficiary(vitale);
  // Mandatory rights are judged at `amoRefDate`, everything after them at `amcRefDate`.
  if (!beneficiary.isAmoRightsOpened(amoRefDate)) return eADRiCallType.TargetedVitaleAmoObsolete;
  // If a mutual is announced but its object is null, the optional call gives undefined, which
  // counts as closed rights.
  if (beneficiary.isMutualInVitale() && !beneficiary.VitaleMutual?.isMutualRightsOpened(amcRefDate)) {
    return eADRiCallType.TargetedVitaleMutualObsolete;
  }
  if (beneficiary.isAmcInVitale() && !beneficiary.VitaleAmc?.isAmcRightsOpened(amcRefDate)) {
    return eADRiCallType.TargetedVitaleAmcObsolete;
  }
  // Without a beneficiary service this is false and the rights aren't looked up, so the result is
  // `None`.
  const isServiceClosed =
    beneficiary.isBeneficiaryAmoServiceInVitale() &&
    !new BeneficiaryAmoServiceInfos(beneficiary).isRightsOpened(amcRefDate);
  return isServiceClosed ? eADRiCallType.TargetedVitaleAmoBeneficiaryObsolete : eADRiCallType.None;
}
