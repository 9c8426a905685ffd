import { AmcManagementType, AmcManagementTypeHelper } from "../../../codes/amc/AmcManagementType.js";
import { AmcProcessingIndicator } from "../../../codes/amc/AmcProcessingIndicator.js";
import { AmcSpecificityOrigin } from "../../../codes/amc/AmcSpecificityOrigin.js";
import {
  BeneficiaryAmoServiceCode,
  BeneficiaryAmoServiceCodeHelper,
} from "../../../codes/amc/BeneficiaryAmoServiceCode.js";
import { CmuOrAmeType, CmuOrAmeTypeHelper } from "../../../codes/amc/CmuOrAmeType.js";
import { Mutnum } from "../../../codes/amc/Mutnum.js";
import type { RightsSupportType } from "../../../codes/amc/RightsSupportType.js";
import { RightsPeriod } from "./RightsPeriod.js";

/** The public scheme (CMU-C, AME, ACS TPi) that a complementary stands for at a date, and where it was found. */
export class AmcSpecificityInfos {
  origin = AmcSpecificityOrigin.None;
  cmuOrAmeType = CmuOrAmeType.None;
  /** In its standard form. */
  mutnum = "";
  computedManagementType = AmcManagementType.None;
  processingIndicator: string | null = AmcProcessingIndicator.None;
  /** The patient showed the mandatory insurer's attestation of CMU-C. */
  amoCmuAttestation = false;
  beneficiaryAmoServiceCode = BeneficiaryAmoServiceCode.None;
  rightsPeriod?: RightsPeriod | null;
  rightsSupportType?: RightsSupportType | null;

  isAnySpecificity(): boolean {
    return !CmuOrAmeTypeHelper.isNoneOrUnknown(this.cmuOrAmeType);
  }

  /** In separate management the service names a CMU-C too, and so does the indicator with the AMO's attestation. */
  isCmuC(): boolean {
    if (CmuOrAmeTypeHelper.isCmuC(this.cmuOrAmeType)) return true;
    if (!this.isSeparateManagement()) return false;
    return (
      BeneficiaryAmoServiceCodeHelper.isCmuC(this.beneficiaryAmoServiceCode) ||
      (this.amoCmuAttestation && AmcProcessingIndicator.isPotentiallyCmuC(this.processingIndicator))
    );
  }

  isCmuOutgoing(): boolean {
    return CmuOrAmeTypeHelper.isCmuOutgoing(this.cmuOrAmeType);
  }

  isAmeB(): boolean {
    return CmuOrAmeTypeHelper.isAmeB(this.cmuOrAmeType);
  }

  isAmeC(): boolean {
    return CmuOrAmeTypeHelper.isAmeC(this.cmuOrAmeType);
  }

  isAme(): boolean {
    return CmuOrAmeTypeHelper.isAme(this.cmuOrAmeType);
  }

  isAcsTpiA(): boolean {
    return CmuOrAmeTypeHelper.isAcsTpiA(this.cmuOrAmeType);
  }

  isAcsTpiB(): boolean {
    return CmuOrAmeTypeHelper.isAcsTpiB(this.cmuOrAmeType);
  }

  isAcsTpiC(): boolean {
    return CmuOrAmeTypeHelper.isAcsTpiC(this.cmuOrAmeType);
  }

  isAcsTpi(): boolean {
    return CmuOrAmeTypeHelper.isAcsTpi(this.cmuOrAmeType);
  }

  isSeparateManagement(): boolean {
    return AmcManagementTypeHelper.isSeparateManagement(this.computedManagementType);
  }

  isSingleManagement(): boolean {
    return AmcManagementTypeHelper.isSingleManagement(this.computedManagementType);
  }

  isAmoCmuAttestationRequired(): boolean {
    return (
      this.isSeparateManagement() &&
      !this.isCmuC() &&
      AmcProcessingIndicator.isPotentiallyCmuC(this.processingIndicator)
    );
  }

  isCoordinatedManagementAllowed(): boolean {
    return this.isSeparateManagement() && this.isCmuC();
  }

  isAcsTpiByCoordinatedPaymentAllowed(): boolean {
    const isUndecided = this.computedManagementType === AmcManagementType.AttestationRequired;
    return this.isAcsTpi() && (this.isSeparateManagement() || isUndecided);
  }

  /** The standard procedure always remains open to an ACS beneficiary. */
  isOnlyAcsTpiByCoordinatedPaymentPossible(): boolean {
    return false;
  }

  /** A CMU-C in separate management never loses third-paying: the mandatory insurer then pays for both. */
  isRightsOpened(refDate: Date, amcRightsForcing: boolean | null | undefined): boolean {
    if (amcRightsForcing || this.isCoordinatedManagementAllowed()) return true;
    return this.rightsPeriod?.isInPeriod(refDate) ?? false;
  }

  /** The scheme and its rights, as a sentence or as short lines of rich text. */
  getMessageInfos(refDate: Date, areGuarantiesCompatible: boolean, isShort = false): string {
    const period = this.rightsPeriod;
    let text = Mutnum.toBeneficiaryMessageInfos(this.mutnum, this.rightsSupportType, this.cmuOrAmeType, isShort);
    if (period) {
      if (!isShort) text += " dont ";
      text += RightsPeriod.toTextCompared(
        period.isInPeriod(refDate),
        refDate,
        period,
        areGuarantiesCompatible,
        isShort,
      );
    }
    text = text.trim();
    return isShort || !text || text.endsWith(".") ? text : `${text}.`;
  }

  getDescription(): string | null {
    if (this.cmuOrAmeType !== CmuOrAmeType.None) return CmuOrAmeTypeHelper.toLabel(this.cmuOrAmeType);
    return this.mutnum ? Mutnum.toName(this.mutnum, true) : null;
  }

  /** Two ordinary complementaries have no specificity in common. */
  isSameSpecificity(other: AmcSpecificityInfos): boolean {
    return this.isAnySpecificity() && this.cmuOrAmeType === other.cmuOrAmeType;
  }
}
