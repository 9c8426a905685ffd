import { AmcSupportBase } from "./AmcSupportBase.js";

/** A complementary that the user entered, as opposed to one read from Vitale data. */
export abstract class AmcSupport extends AmcSupportBase {
  override getVitaleDataSource(): null {
    return null;
  }

  override isBeneficiaryAmoServiceInVitale(): boolean {
    return false;
  }

  override getVitaleBeneficiaryAmoServiceInfos(): null {
    return null;
  }
}
