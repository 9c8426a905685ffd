import { AmcDataType } from "../../../codes/amc/AmcDataType.js";
import { BeneficiaryAmoServiceCodeHelper } from "../../../codes/amc/BeneficiaryAmoServiceCode.js";
import { CmuOrAmeType } from "../../../codes/amc/CmuOrAmeType.js";
import type { VitaleAmcSupportBase } from "../../amc/support/VitaleAmcSupportBase.js";
import type { AmoSupport } from "../../amo/support/AmoSupport.js";
import { copyRightsSupportCode } from "../complementary/supportFilling.js";
import type { VitaleBeneficiaryGeneric } from "./VitaleBeneficiaryGeneric.js";

/** What the rights service means when it names no proof for an ACS contract. */
const acsTpiRightsSupportCode = "5";

/** A support of the builder's class for the AMO service, the complementary or both; null without either. */
export function buildAmcSupport<S extends VitaleAmcSupportBase>(
  beneficiary: VitaleBeneficiaryGeneric,
  amoSupport: AmoSupport | null,
  build: () => S,
): S | null {
  const ofService = beneficiary.isBeneficiaryAmoServiceInVitale()
    ? fillWithService(beneficiary, build(), amoSupport)
    : null;
  const support = beneficiary.getVitaleAmcBase()?.fillOrCreateAmcSupport(false, ofService, build, amoSupport);
  // A mutual that completes the service's support only gives it one period.
  ofService?.takeCardPeriods(beneficiary);
  return support ?? ofService;
}

function fillWithService<S extends VitaleAmcSupportBase>(
  beneficiary: VitaleBeneficiaryGeneric,
  support: S,
  amoSupport: AmoSupport | null,
): S {
  support.DataType = AmcDataType.BeneficiaryAmoService;
  support.CmuOrAmeType = CmuOrAmeType.None;
  const isAcsTpi = BeneficiaryAmoServiceCodeHelper.isAcsTpi(beneficiary.BeneficiaryAmoServiceCode);
  copyRightsSupportCode(
    support,
    beneficiary.ADRiBeneficiaryAmoRightsSupportCode || (isAcsTpi ? acsTpiRightsSupportCode : null),
  );
  support.setVitaleBeneficiaryAmoService(beneficiary);
  support.setAmoSupport(amoSupport);
  return support;
}
