/*
 * Presents one person from the card and from the rights service's answer as a single record. The
 * names given to MergedView cover the plain fields and the operations of VitaleBeneficiaryGeneric.
 * Since beneficiaryFields is also what isSameVitaleDatas compares, a field added to it enters both
 * the comparison and this view. The child records are not in that list: getters build them as
 * merged views of their own.
 */
import { VitaleAmcCardAndADRi } from "../complementary/VitaleAmcCardAndADRi.js";
import { VitaleMutualCardAndADRi } from "../complementary/VitaleMutualCardAndADRi.js";
import { MergedView } from "../frame/MergedView.js";
import { VitaleAmoRightCardAndADRi } from "../rights/VitaleAmoRightCardAndADRi.js";
import { VitaleCoverageCardAndADRi } from "../rights/VitaleCoverageCardAndADRi.js";
import { beneficiaryFields, VitaleBeneficiaryGeneric } from "./VitaleBeneficiaryGeneric.js";
import { VitaleBeneficiaryRufCardAndADRi } from "./VitaleBeneficiaryRufCardAndADRi.js";

/** A beneficiary of a card, of an answer of the rights service, or of both. */
export type AnyVitaleBeneficiary = VitaleBeneficiaryGeneric | VitaleBeneficiaryCardAndADRi;

/** One person on the card and in the answer. Operations see one source only, while a child may come from either. */
export class VitaleBeneficiaryCardAndADRi extends MergedView(VitaleBeneficiaryGeneric, [
  ...beneficiaryFields,
  "VirtualCard",
  "ADRiBeneficiaryAmoRightsSupportCode",
  "getPatientLastName",
  "getFullName",
  "getBirthdayDate",
  "getCertifiedNir",
  "isSameBeneficiary",
  "isSameVitaleDatas",
  "isDoctorDeclaration",
  "getDoctorDeclarationMessageInfos",
  "toGroup104",
  "toGroup111",
  "isAmcInVitale",
  "isMutualInVitale",
  "isBeneficiaryAmoServiceInVitale",
  "isMutualInBeneficiaryAmoService",
  "isComplementaryInVitale",
  "getVitaleAmcBase",
  "toPatientAmcSupport",
  "toAmcSupportFromVitaleDatas",
  "getVitaleCoverage",
  "getCoverageCode",
  "getVitaleCoveragesDataSource",
  "isAmoRightsOpened",
  "getNearestAmoRightsPeriod",
  "getObsoleteVitaleAmoRightsMessageHtml",
  "isADRiDatasUsable",
  "updateCoverageText",
  "fillPatientIncludingLocality",
]) {
  /**
   * The first argument picks the child from a beneficiary, the second gives the view class for it,
   * so callers receive a merged child and not that of one source.
   */
  get VitaleMutual(): VitaleMutualCardAndADRi | null {
    return this._getVitaleItemChildMixer((item) => item.VitaleMutual, this._viewsOf(VitaleMutualCardAndADRi));
  }

  get VitaleAmc(): VitaleAmcCardAndADRi | null {
    return this._getVitaleItemChildMixer((item) => item.VitaleAmc, this._viewsOf(VitaleAmcCardAndADRi));
  }

  get VitaleBeneficiaryRuf(): VitaleBeneficiaryRufCardAndADRi | null {
    return this._getVitaleItemChildMixer(
      (item) => item.VitaleBeneficiaryRuf,
      this._viewsOf(VitaleBeneficiaryRufCardAndADRi),
    );
  }

  /**
   * A list needs more than a single child does: the mixer also receives the begin and end of each
   * right.
   */
  get VitaleAmoRights(): VitaleAmoRightCardAndADRi[] | null {
    return this._getVitaleItemChildMixers(
      (item) => item.VitaleAmoRights,
      this._viewsOf(VitaleAmoRightCardAndADRi),
      (right) => [right.RightsBegin, right.RightsEnd],
    );
  }

  /**
   * Same path as the rights, but a coverage has its own names for the period, hence its own
   * selector.
   */
  get VitaleCoverages(): VitaleCoverageCardAndADRi[] | null {
    return this._getVitaleItemChildMixers(
      (item) => item.VitaleCoverages,
      this._viewsOf(VitaleCoverageCardAndADRi),
      (coverage) => [coverage.CoverageBegin, coverage.CoverageEnd],
    );
  }
}
