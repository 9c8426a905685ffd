import { BeneficiaryTypeHelper } from "../../../codes/people/patients/BeneficiaryType.js";
import type { Constructor, CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { WithOperations } from "../../../foundation/model/WithOperations.js";
import type { VitaleAmcSupportBase } from "../../amc/support/VitaleAmcSupportBase.js";
import type { AmoSupport } from "../../amo/support/AmoSupport.js";
import { CtorMappingInfoArray, CtorMappingInfoObject } from "../../core/CtorMappingInfo.js";
import type { VitaleAmc } from "../complementary/VitaleAmc.js";
import type { VitaleMutualGeneric } from "../complementary/VitaleMutualGeneric.js";
import { hasSameFields } from "../frame/hasSameFields.js";
import { sharedWithView } from "../frame/sharedWithView.js";
import type { VitaleBase } from "../insured/VitaleBase.js";
import type { VitaleAmoRight } from "../rights/VitaleAmoRight.js";
import type { VitaleCoverage } from "../rights/VitaleCoverage.js";
import { aCenturyLater } from "./aCenturyLater.js";
import * as cardGroups from "./cardGroups.js";
import * as complementaryData from "./complementaryData.js";
import * as coverages from "./coverages.js";
import type { IBeneficiaryInfo } from "./IBeneficiaryInfo.js";
import * as patientFilling from "./patientFilling.js";
import { VitaleBeneficiaryBase } from "./VitaleBeneficiaryBase.js";
import type { VitaleBeneficiaryRuf } from "./VitaleBeneficiaryRuf.js";

/** Each source has its own classes for the children of a beneficiary. */
export interface BeneficiaryChildClasses {
  readonly ruf: Constructor<VitaleBeneficiaryRuf>;
  readonly amoRight: Constructor<VitaleAmoRight>;
  readonly coverage: Constructor<VitaleCoverage>;
  readonly amc: Constructor<VitaleAmc>;
  readonly mutual: Constructor<VitaleMutualGeneric>;
}

/** A person whom a Vitale card or an answer of the rights service covers, with their rights. */
export abstract class VitaleBeneficiaryGeneric extends WithOperations(
  VitaleBeneficiaryBase,
  sharedWithView(cardGroups),
  sharedWithView(complementaryData),
  sharedWithView(coverages),
  sharedWithView(patientFilling),
) {
  VitaleAmoRights: VitaleAmoRight[] | null = null;
  /** A card that is read without a professional's card shows none. */
  VitaleCoverages: VitaleCoverage[] | null = null;
  VitaleMutual: VitaleMutualGeneric | null = null;
  VitaleAmc: VitaleAmc | null = null;
  VitaleBeneficiaryRuf: VitaleBeneficiaryRuf | null = null;
  /** What proves the AMO service; only the rights service gives it. */
  ADRiBeneficiaryAmoRightsSupportCode: string | null = null;

  /** The NIR is that of the insured person, so it is the same for all who are on the card. */
  static matchBeneficiary<B extends Pick<VitaleBeneficiaryBase, "Birthday" | "BirthRank" | "BeneficiaryType">>(
    vitale: Pick<VitaleBase, "getFullSocialSecurityNumber">,
    beneficiaries: readonly B[],
    expected: IBeneficiaryInfo,
  ): B[] {
    if (vitale.getFullSocialSecurityNumber() !== expected.SocialSecurityNumber) return [];
    // A file that was typed by hand often leaves the quality open, or the rank, which then is 0.
    const quality = BeneficiaryTypeHelper.isDefined(expected.BeneficiaryType) ? expected.BeneficiaryType : null;
    const fitting = beneficiaries.filter(
      ({ BirthRank, BeneficiaryType }) =>
        BirthRank === (Number(expected.BirthRank) || BirthRank) && BeneficiaryType === (quality ?? BeneficiaryType),
    );
    const born = fitting.filter(({ Birthday }) => Birthday === expected.Birthday);
    // A card may make a child a century too old, which the user has then corrected in the file.
    return born.length ? born : fitting.filter(({ Birthday }) => aCenturyLater(Birthday) === expected.Birthday);
  }

  /** Null without complementary data. An incomplete address for claims is never kept, whatever the caller wishes. */
  abstract toAmcSupportFromVitaleDatas(
    amoSupport: AmoSupport | null,
    keepIncompleteDreAddress?: boolean,
  ): VitaleAmcSupportBase | null;

  protected abstract _getChildClasses(): BeneficiaryChildClasses;

  override ctorMappings(received: object): CtorMappings {
    const { ruf, amoRight, coverage, amc, mutual } = this._getChildClasses();
    return {
      ...super.ctorMappings(received),
      VitaleBeneficiaryRuf: new CtorMappingInfoObject(ruf),
      VitaleAmoRights: new CtorMappingInfoArray(amoRight),
      VitaleCoverages: new CtorMappingInfoArray(coverage),
      VitaleAmc: new CtorMappingInfoObject(amc),
      VitaleMutual: new CtorMappingInfoObject(mutual),
    };
  }

  isSameVitaleDatas(other: VitaleBeneficiaryGeneric): boolean {
    return (
      hasSameFields(this, other, beneficiaryFields) &&
      children.every((name) => this.areSameDatas(this[name], other[name]))
    );
  }
}

/** What the insurer says of the person, as against how it was obtained. */
export const beneficiaryFields = [
  "UsualLastName",
  "LastName",
  "FirstName",
  "Address1",
  "Address2",
  "Address3",
  "Address4",
  "Address5",
  "CertifiedNirNumber",
  "CertifiedNirKey",
  "CertifiedNirDate",
  "Birthday",
  "BirthRank",
  "BeneficiaryType",
  "BeneficiaryAmoServiceCode",
  "BeneficiaryAmoServiceBegin",
  "BeneficiaryAmoServiceEnd",
  "BeneficiaryAmoRufData",
] as const;

const children = ["VitaleAmc", "VitaleAmoRights", "VitaleBeneficiaryRuf", "VitaleCoverages", "VitaleMutual"] as const;
