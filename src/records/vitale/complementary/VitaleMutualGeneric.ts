import { AmcDataType } from "../../../codes/amc/AmcDataType.js";
import { AmcManagementType } from "../../../codes/amc/AmcManagementType.js";
import { CmuOrAmeType } from "../../../codes/amc/CmuOrAmeType.js";
import { Mutnum } from "../../../codes/amc/Mutnum.js";
import { orderBy } from "../../../foundation/lists/ordering.js";
import type { Constructor, CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { dateNow } from "../../../foundation/objects/Values.js";
import * as Strings from "../../../foundation/texts/Strings.js";
import * as AmcHelper from "../../amc/normedFiles/AmcHelper.js";
import { RightsPeriod } from "../../amc/rights/RightsPeriod.js";
import type { AmcSupportBase } from "../../amc/support/AmcSupportBase.js";
import { AmcSupportFromVitaleADRi } from "../../amc/support/AmcSupportFromVitaleADRi.js";
import type { AmoSupport } from "../../amo/support/AmoSupport.js";
import { CtorMappingInfoArray } from "../../core/CtorMappingInfo.js";
import { hasSameFields } from "../frame/hasSameFields.js";
import { VitaleItemBase } from "../frame/VitaleItemBase.js";
import { MutnumClient } from "./MutnumClient.js";
import { copyRightsSupportCode, createSupport, holdsService } from "./supportFilling.js";
import type { VitaleMutualRight } from "./VitaleMutualRight.js";

const noGuaranties = "NNNNNNNN";
const allGuaranties = "OOOOOOOO";

/** A beneficiary's mutual: a complementary that is paid through the mandatory insurer (single management). */
export abstract class VitaleMutualGeneric extends MutnumClient(VitaleItemBase) {
  /** One "O" or "N" for each guaranty. */
  EffectiveGuaranties = "";
  ProcessingIndicator = "";
  AssociatedServicesType = "";
  /** With a type, it begins with the number of the complementary organisation. */
  AssociatedServicesContract = "";
  StsSwitchCode = "";
  VitaleMutualRights: VitaleMutualRight[] | null = null;
  /** Only the rights service gives it, and the server doesn't store it. */
  ADRiRightsSupportCode?: string | null;

  protected abstract _getVitaleMutualRightClass(): Constructor<VitaleMutualRight>;

  override ctorMappings(received: object): CtorMappings {
    return {
      ...super.ctorMappings(received),
      VitaleMutualRights: new CtorMappingInfoArray(this._getVitaleMutualRightClass()),
    };
  }

  isSameVitaleDatas(other: VitaleMutualGeneric): boolean {
    return (
      hasSameFields(this, other, [
        "Mutnum",
        "AssociatedServicesContract",
        "AssociatedServicesType",
        "EffectiveGuaranties",
        "ProcessingIndicator",
        "StsSwitchCode",
      ]) && this.areSameDatas(this.VitaleMutualRights, other.VitaleMutualRights)
    );
  }

  isMutualRightsOpened(refDate: Date): boolean {
    return RightsPeriod.isRightsPeriodOpened(rightsPeriodsOf(this), refDate);
  }

  getNearestRightsPeriod(refDate: Date): RightsPeriod | null {
    return RightsPeriod.getNearestRightsPeriod(rightsPeriodsOf(this), refDate);
  }

  uiIsEffectivesGuarantiesVisible(): boolean {
    if (Strings.isNullOrWhiteSpace(this.EffectiveGuaranties)) return false;
    return !(this.EffectiveGuaranties === noGuaranties && Mutnum.isAme(this.getDisplayableMutnum()));
  }

  /** Completes the support of the beneficiary's AMO service, or builds one. The attestation is that of the patient's file. */
  fillOrCreateAmcSupport<S extends AmcSupportBase>(
    isForAttestation: boolean,
    given: S | null,
    build: () => S,
    amoSupport: AmoSupport | null,
  ): S {
    const support = given ?? createMutualSupport(this, build, isForAttestation);
    support.DataType = holdsService(given) ? AmcDataType.BeneficiaryAmoServiceAndMutual : AmcDataType.Mutual;
    if (isForAttestation) support.ManagementType = AmcManagementType.Single;
    if (support instanceof AmcSupportFromVitaleADRi) {
      support.ADRiQueryDate = amoSupport?.ADRiQueryDate ?? null;
      support.ADRiQueryResponseDate = amoSupport?.ADRiQueryResponseDate ?? null;
    }
    copyRightsSupportCode(support, this.ADRiRightsSupportCode);
    showCurrentPeriod(this, support);
    support.vitaleAmcData = this;
    copyContract(this, support, isForAttestation);
    // Last, because the support then works out its types from all that it holds.
    support.setAmoSupport(amoSupport);
    return support;
  }
}

const rightsPeriodsOf = (mutual: VitaleMutualGeneric): RightsPeriod[] =>
  RightsPeriod.toRightsPeriods(mutual.VitaleMutualRights) ?? [];

function createMutualSupport<S extends AmcSupportBase>(
  mutual: VitaleMutualGeneric,
  build: () => S,
  isForAttestation: boolean,
): S {
  const type = isForAttestation ? Mutnum.toCmuOrAmeType(mutual.getOriginalMutnum(), true) : CmuOrAmeType.None;
  const support = createSupport(build, type);
  support.rightsPeriods = rightsPeriodsOf(mutual);
  return support;
}

/** Today's period, else one to come, else a past one; of two alike, the first. */
function showCurrentPeriod(mutual: VitaleMutualGeneric, support: AmcSupportBase): void {
  const [period] = orderBy(mutual.VitaleMutualRights ?? [], (right) => -right.getLevelForDate(dateNow()));
  if (!period) return;
  // This only says that there is a period: its dates decide whether the rights are open.
  support.RightsPeriodOpened = true;
  support.RightsPeriodBegin = period.RightsBegin;
  support.RightsPeriodEnd = period.RightsEnd;
}

function copyContract(mutual: VitaleMutualGeneric, support: AmcSupportBase, isForAttestation: boolean): void {
  const number = mutual.getOriginalMutnum();
  support.setOriginalMutnum(AmcHelper.formatMutnum(isForAttestation ? mutual.getDisplayableMutnum() : number));
  // Basic AME covers everything, although the rights service ticks no guaranty for it.
  const coversAll = Mutnum.isAmeFromADRi(number) && mutual.EffectiveGuaranties === noGuaranties;
  support.EffectiveGuaranties = coversAll ? allGuaranties : mutual.EffectiveGuaranties;
  support.ProcessingIndicator = mutual.ProcessingIndicator;
  support.StsSwitchCode = mutual.StsSwitchCode;

  const contract = (mutual.AssociatedServicesType && mutual.AssociatedServicesContract) || "";
  support.AssociatedServicesType = mutual.AssociatedServicesType || "";
  support.AssociatedServicesContract = contract;
  support.AmcCode = AmcHelper.formatAmcCode(contract.slice(0, AmcHelper.amcCodeLength));
}
