import { BeneficiaryAmoServiceCode } from "../../../codes/amc/BeneficiaryAmoServiceCode.js";
import { BeneficiaryAmoServiceInfos } from "../../amo/BeneficiaryAmoServiceInfos.js";
import { AmcSupportBase } from "./AmcSupportBase.js";

/** A Vitale beneficiary, or another support built from one. */
interface ServiceHolder {
  readonly BeneficiaryAmoServiceCode?: BeneficiaryAmoServiceCode | null;
  readonly BeneficiaryAmoServiceBegin?: Date | null;
  readonly BeneficiaryAmoServiceEnd?: Date | null;
}

/** A complementary read from a card or from an ADRi answer, with the beneficiary's AMO service. */
export abstract class VitaleAmcSupportBase extends AmcSupportBase {
  BeneficiaryAmoServiceCode: BeneficiaryAmoServiceCode | null = BeneficiaryAmoServiceCode.None;
  BeneficiaryAmoServiceBegin?: Date | null;
  BeneficiaryAmoServiceEnd?: Date | null;
  /** The kind of document that ADRi has the rights from. A support of the server may hold it before its class is known. */
  ADRiRightsSupportCode?: string | null;

  override isBeneficiaryAmoServiceInVitale(): boolean {
    return this.BeneficiaryAmoServiceCode != null && this.BeneficiaryAmoServiceCode !== BeneficiaryAmoServiceCode.None;
  }

  override getVitaleBeneficiaryAmoServiceInfos(): BeneficiaryAmoServiceInfos | null {
    return this.isBeneficiaryAmoServiceInVitale() ? new BeneficiaryAmoServiceInfos(this) : null;
  }

  setVitaleBeneficiaryAmoService(beneficiary: ServiceHolder | null | undefined): void {
    if (!beneficiary) return;
    this.BeneficiaryAmoServiceCode = beneficiary.BeneficiaryAmoServiceCode ?? null;
    this.BeneficiaryAmoServiceBegin = beneficiary.BeneficiaryAmoServiceBegin;
    this.BeneficiaryAmoServiceEnd = beneficiary.BeneficiaryAmoServiceEnd;
  }
}
