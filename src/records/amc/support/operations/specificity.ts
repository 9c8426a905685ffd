import { AmcProcessingIndicator } from "../../../../codes/amc/AmcProcessingIndicator.js";
import { AmcSpecificityOrigin } from "../../../../codes/amc/AmcSpecificityOrigin.js";
import { AmcSupportContentTypeHelper } from "../../../../codes/amc/AmcSupportContentType.js";
import { BeneficiaryAmoServiceCodeHelper } from "../../../../codes/amc/BeneficiaryAmoServiceCode.js";
import { CmuOrAmeType, CmuOrAmeTypeHelper } from "../../../../codes/amc/CmuOrAmeType.js";
import { Mutnum } from "../../../../codes/amc/Mutnum.js";
import { dateNow } from "../../../../foundation/objects/Values.js";
import { AmcSpecificityInfos } from "../../rights/AmcSpecificityInfos.js";
import type { RightsPeriod } from "../../rights/RightsPeriod.js";
import type { AmcSupportBase } from "../AmcSupportBase.js";

const { isNoneOrUnknown } = CmuOrAmeTypeHelper;

/** The scheme of the beneficiary's AMO service while its rights are open, else the one in the support's own data. */
export function getAmcSpecificityInfos(this: AmcSupportBase, refDate: Date): AmcSpecificityInfos {
  const infos = specificityOfService(this);
  const isSettled = infos.isAnySpecificity() && infos.isRightsOpened(refDate, false);
  if (isSettled || !holdsComplementaryData(this)) return infos;
  const type = ownSchemeOf(this, infos.cmuOrAmeType);
  if (isNoneOrUnknown(type) && !isPotentiallyCmuC(this)) {
    return infos.isAnySpecificity() && isOpenMutual(this, refDate) ? new AmcSpecificityInfos() : infos;
  }

  infos.origin = AmcSpecificityOrigin.AmcSupport;
  infos.cmuOrAmeType = type;
  infos.mutnum = this.getDisplayableMutnum();
  // Even a closed period: it must not hide the scheme.
  infos.rightsPeriod = this.getNearestComplementaryRightsPeriod(refDate);
  infos.rightsSupportType = this.RightsSupportType;
  infos.computedManagementType = this.getComputedManagementType();
  infos.amoCmuAttestation = this.AmoCmuAttestation ?? false;
  infos.processingIndicator = this.ProcessingIndicator;
  return infos;
}

export function isADRiAmeB(this: AmcSupportBase): boolean {
  return this.isVitaleADRiAmcSupport() && this.getAmcSpecificityInfos(dateNow()).isAmeB();
}

/** The basic AME also covers the mandatory part, for which ADRi then gives no period of its own. */
export function getADRiAmeBRightsPeriod(this: AmcSupportBase): RightsPeriod | null {
  return this.isADRiAmeB() ? (this.getAmcSpecificityInfos(dateNow()).rightsPeriod ?? null) : null;
}

/** A service entered on the AMO support counts even before the support's `DataType` shows it. */
function specificityOfService(support: AmcSupportBase): AmcSpecificityInfos {
  const infos = new AmcSpecificityInfos();
  const service = support.getBeneficiaryAmoServiceInfos();
  if (!support.isBeneficiaryAmoService() && !support.getAmoSupport()?.isBeneficiaryAmoService()) return infos;
  infos.origin = AmcSpecificityOrigin.BeneficiaryAmoService;
  infos.beneficiaryAmoServiceCode = service.serviceCode;
  infos.cmuOrAmeType = BeneficiaryAmoServiceCodeHelper.toCmuOrAmeType(service.serviceCode);
  infos.rightsPeriod = service.getRightsPeriod();
  infos.rightsSupportType = service.rightsSupportType;
  infos.computedManagementType = support.getComputedManagementType();
  return infos;
}

const holdsComplementaryData = (support: AmcSupportBase): boolean =>
  support.isMutualOrAmc() ||
  !isNoneOrUnknown(support.CmuOrAmeType) ||
  AmcSupportContentTypeHelper.isComplementary(support.ContentType, support.getDisplayableMutnum(), support.AmcCode);

/** Outside the dates of a service, such a mutual is an ordinary one. */
const isOpenMutual = (support: AmcSupportBase, refDate: Date): boolean =>
  support.isMutualOrAmc() && support.isSingleManagement() && support.isComplementaryRightsPeriodOpened(refDate);

/** It becomes a CMU-C once the patient shows the mandatory insurer's attestation. */
const isPotentiallyCmuC = (support: AmcSupportBase): boolean =>
  AmcProcessingIndicator.isPotentiallyCmuC(support.ProcessingIndicator) && support.isSeparateManagement();

function ownSchemeOf(support: AmcSupportBase, serviceScheme: CmuOrAmeType): CmuOrAmeType {
  if (!isNoneOrUnknown(support.CmuOrAmeType)) return support.CmuOrAmeType;
  const isFromVitale = support.isVitaleSourceAmcSupport();
  const byNumber = Mutnum.toCmuOrAmeType(support.getOriginalMutnum(), isFromVitale);
  if (!isNoneOrUnknown(byNumber)) return byNumber;
  if (support.AmoCmuAttestation && isPotentiallyCmuC(support)) return CmuOrAmeType.CmuC;
  if (!isFromVitale) return support.CmuOrAmeType;
  return support.isOnlyBeneficiaryAmoServiceInVitale() ? serviceScheme : CmuOrAmeType.None;
}
