import { AmcDataType } from "../../../codes/amc/AmcDataType.js";
import { AmcManagementType } from "../../../codes/amc/AmcManagementType.js";
import { CmuOrAmeType } from "../../../codes/amc/CmuOrAmeType.js";
import { emptyDate } from "../../../foundation/dates/arithmetic.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import * as AmcHelper from "../../amc/normedFiles/AmcHelper.js";
import { RightsPeriod } from "../../amc/rights/RightsPeriod.js";
import type { AmcSupportBase } from "../../amc/support/AmcSupportBase.js";
import type { AmoSupport } from "../../amo/support/AmoSupport.js";
import { hasSameFields } from "../frame/hasSameFields.js";
import { VitaleItemBase } from "../frame/VitaleItemBase.js";
import { copyRightsSupportCode, createSupport, holdsService } from "./supportFilling.js";

/** A beneficiary's complementary organisation that takes its own claims (separate management). */
export abstract class VitaleAmc extends VitaleItemBase {
  AmcCode = "";
  VitaleEdi = "";
  MembershipNumber = "";
  ProcessingIndicator = "";
  ValidityBegin: Date | null = emptyDate();
  ValidityEnd: Date | null = emptyDate();
  // These three are the address of its claims (DRE).
  RoutingCode = "";
  HostIdentifier = "";
  DomainName = "";
  StsSwitchCode = "";
  AssociatedServicesType = "";
  AssociatedServicesContract = "";
  /** Only the rights service gives it. */
  ADRiRightsSupportCode?: string | null;

  isSameVitaleDatas(other: VitaleAmc): boolean {
    return hasSameFields(this, other, [...contractFields, ...addressFields, "AmcCode", "ValidityBegin", "ValidityEnd"]);
  }

  isAmcRightsOpened(refDate: Date): boolean {
    return validityOf(this).isInPeriod(refDate);
  }

  uiGetValidityBeginDate(): string {
    return Dates.getDefaultDateText(this.ValidityBegin);
  }

  uiGetValidityEndDate(): string {
    return Dates.getDefaultDateText(this.ValidityEnd);
  }

  /** Completes the support of the beneficiary's AMO service, or builds one. The attestation is that of the patient's file. */
  fillOrCreateAmcSupport<S extends AmcSupportBase>(
    isForAttestation: boolean,
    given: S | null,
    build: () => S,
    amoSupport: AmoSupport | null,
  ): S {
    const support = given ?? createSupport(build, CmuOrAmeType.None);
    support.DataType = holdsService(given) ? AmcDataType.BeneficiaryAmoServiceAndAmc : AmcDataType.Amc;
    if (isForAttestation) support.ManagementType = AmcManagementType.Separate;
    copyRightsSupportCode(support, this.ADRiRightsSupportCode);
    support.vitaleAmcData = this;
    copyContract(this, support);
    support.rightsPeriods = [validityOf(this)];
    support.RightsPeriodBegin = this.ValidityBegin;
    support.RightsPeriodEnd = this.ValidityEnd;
    support.RightsPeriodOpened = true;
    // Last, because the support then works out its types from all that it holds.
    support.setAmoSupport(amoSupport);
    return support;
  }
}

const addressFields = ["RoutingCode", "HostIdentifier", "DomainName"] as const;
const contractFields = [
  "VitaleEdi",
  "MembershipNumber",
  "ProcessingIndicator",
  "StsSwitchCode",
  "AssociatedServicesType",
  "AssociatedServicesContract",
] as const;

const validityOf = (amc: VitaleAmc) => new RightsPeriod(amc.ValidityBegin, amc.ValidityEnd);

function copyContract(amc: VitaleAmc, support: AmcSupportBase): void {
  support.AmcCode = AmcHelper.formatAmcCode(amc.AmcCode);
  for (const name of contractFields) support[name] = amc[name];
  // No claim could reach half an address.
  const isAddressFull = addressFields.every((name) => amc[name]);
  for (const name of addressFields) support[name] = isAddressFull ? amc[name] : "";
}
