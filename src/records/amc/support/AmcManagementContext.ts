/*
 * Derives three linked results from one support: the data it holds, the management of its
 * complementary part and the kind of content. The constructor runs once through them in that
 * order, because each step needs the one before. The AMO service chooses the management only for a
 * support without own data, but any content it names comes before the one drawn from own data.
 * Scheme and mutual number refine the rest through their helpers.
 */
import { AmcDataType, AmcDataTypeHelper } from "../../../codes/amc/AmcDataType.js";
import { AmcManagementType } from "../../../codes/amc/AmcManagementType.js";
import { AmcSupportContentType } from "../../../codes/amc/AmcSupportContentType.js";
import { BeneficiaryAmoServiceCode } from "../../../codes/amc/BeneficiaryAmoServiceCode.js";
import { CmuOrAmeTypeHelper } from "../../../codes/amc/CmuOrAmeType.js";
import type { eAcsTpiFlowType } from "../../../codes/amc/eAcsTpiFlowType.js";
import { Mutnum } from "../../../codes/amc/Mutnum.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import type { AmcSupportBase } from "./AmcSupportBase.js";

type Flow = eAcsTpiFlowType | null | undefined;

const { None, Single, Separate, AttestationRequiredElseSingle, AttestationRequiredElseNoAmc } = AmcManagementType;
const Service = BeneficiaryAmoServiceCode;
const Content = AmcSupportContentType;
const serviceEnumName = "svEnums.BeneficiaryAmoServiceCode";

/**
 * What a support holds and how its part travels, from its own data and the beneficiary's AMO service. Own data decide
 * the management, the service decides the scheme. Computing again from the result changes nothing.
 */
export class AmcManagementContext {
  amcDataType = AmcDataType.None;
  amcSupportContentType = AmcSupportContentType.None;
  amcManagementType = AmcManagementType.None;

  constructor(support?: AmcSupportBase, desiredFlow?: Flow) {
    // Without a support the three fields keep their None values.
    if (!support) return;
    const ownData = ownDataOf(support);
    const service = support.getBeneficiaryAmoServiceInfos().serviceCode;
    const hasOwnData = ownData !== AmcDataType.None;
    // The data types combine as bit flags. hasOwnData was taken before the service's flag is
    // added, so a service alone never counts as own data.
    this.amcDataType = service === Service.None ? ownData : ownData | AmcDataType.BeneficiaryAmoService;
    this.amcManagementType = hasOwnData
      ? ownManagementOf(support, ownData, desiredFlow)
      : serviceManagementOf(service, desiredFlow);
    // The management must already be set here, since both functions take it. A null from the
    // service lets the support's own content through.
    this.amcSupportContentType =
      serviceContentOf(service, this.amcManagementType) ??
      ownContentOf(support, plainContentOf(hasOwnData, service), this.amcManagementType);
  }
}

function ownDataOf(support: AmcSupportBase): AmcDataType {
  // The mask drops any other flag stored in DataType, such as that of the AMO service, which would
  // otherwise pass for own data on a second computation.
  if (support.isVitaleSourceAmcSupport()) return support.DataType & (AmcDataType.Mutual | AmcDataType.Amc);
  // An entered insurer code counts as Amc only in separate management; under any other management
  // the last test makes it Mutual.
  if (support.ManagementType === Separate && support.AmcCode) return AmcDataType.Amc;
  const hasScheme = !CmuOrAmeTypeHelper.isNoneOrUnknown(support.CmuOrAmeType);
  return hasScheme || support.getOriginalMutnum() || support.AmcCode ? AmcDataType.Mutual : AmcDataType.None;
}

/** A scheme or a reserved number overrules the management that a mutual was read or entered with. */
function ownManagementOf(support: AmcSupportBase, ownData: AmcDataType, flow: Flow): AmcManagementType {
  if (AmcDataTypeHelper.isAmcAtLeast(ownData)) return Separate;
  const entered = support.isVitaleSourceAmcSupport() ? Single : support.ManagementType;
  // Only None and Separate pass unchanged. AttestationRequiredElseSingle, for instance, goes on as
  // Single, so an earlier undecided result isn't taken as the starting point.
  const stated = entered === None || entered === Separate ? entered : Single;
  const mutnum = support.getOriginalMutnum();
  // The stated management is the starting value for the scheme, whose result is in turn the
  // starting value for the mutual number, so the number has the last word.
  const byScheme = CmuOrAmeTypeHelper.toAmcManagementType(support.CmuOrAmeType, mutnum, support.AmcCode, flow, stated);
  return Mutnum.toAmcManagementType(mutnum, flow, byScheme);
}

/**
 * Gives an ACS TPi service the management of its reserved number, starting from None; the flow is
 * known only at the call, hence the inner function.
 */
const managedLike = (mutnum: Mutnum) => (flow: Flow) => Mutnum.toAmcManagementType(mutnum, flow, None);

const serviceManagementOf = chooseBy<BeneficiaryAmoServiceCode, AmcManagementType, [flow: Flow]>(
  serviceEnumName,
  {
    [Service.CmuOperatedByAmo]: Single,
    [Service.CmuDelegatedByAmoToAmc]: Single,
    [Service.CmuOperatedByAmc]: AttestationRequiredElseSingle,
    [Service.CmuOutgoing]: AttestationRequiredElseNoAmc,
    [Service.AcsSocialAmo]: AttestationRequiredElseNoAmc,
    [Service.AcsTpiA]: managedLike(Mutnum.AcsTpiA),
    [Service.AcsTpiB]: managedLike(Mutnum.AcsTpiB),
    [Service.AcsTpiC]: managedLike(Mutnum.AcsTpiC),
  },
  None,
);

/**
 * For CmuOperatedByAmc, own data in separate management give CmuOperatedByAmcInSeparateManagement;
 * without own data the management is AttestationRequiredElseSingle, and the content ending in
 * IfAttestation is used.
 */
const cmuOperatedByAmc = (otherwise: AmcSupportContentType) => (management: AmcManagementType) =>
  management === Separate ? Content.CmuOperatedByAmcInSeparateManagement : otherwise;

/** Leaving the CMU-C and the social ACS only concern the mandatory part: they name no complementary. */
const serviceContentOf = chooseBy<BeneficiaryAmoServiceCode, AmcSupportContentType | null, [AmcManagementType]>(
  serviceEnumName,
  {
    [Service.CmuOperatedByAmo]: Content.CmuOperatedByAmo,
    [Service.CmuDelegatedByAmoToAmc]: cmuOperatedByAmc(Content.CmuOperatedByAmcInSingleManagement),
    [Service.CmuOperatedByAmc]: cmuOperatedByAmc(Content.CmuOperatedByAmcInSeparateManagementIfAttestation),
    [Service.AcsTpiA]: Content.AcsTpiA,
    [Service.AcsTpiB]: Content.AcsTpiB,
    [Service.AcsTpiC]: Content.AcsTpiC,
  },
  null,
);

function plainContentOf(hasOwnData: boolean, service: BeneficiaryAmoServiceCode): AmcSupportContentType {
  if (hasOwnData) return Content.AmcPresent;
  // CmuOutgoing has no entry in the service's content table, so it is recognised here, and only
  // when the support has no own data.
  return service === Service.CmuOutgoing ? Content.CmuOutgoing : Content.NoAmc;
}

function ownContentOf(
  support: AmcSupportBase,
  plainContent: AmcSupportContentType,
  management: AmcManagementType,
): AmcSupportContentType {
  // Same order as for the management: the scheme refines the plain content, then the mutual number
  // refines that result.
  const byScheme = CmuOrAmeTypeHelper.toAmcSupportContentType(support.CmuOrAmeType, plainContent, management);
  return Mutnum.toAmcSupportContentType(support.getOriginalMutnum(), byScheme, support.isVitaleSourceAmcSupport());
}
