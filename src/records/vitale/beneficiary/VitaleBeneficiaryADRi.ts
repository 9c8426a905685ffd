/*
 * Represents a beneficiary as the rights service describes it. It names that source and gives the
 * classes of the child records, from which the inherited ctorMappings builds rights, coverages and
 * complementary data of the same source. For a complementary support it supplies only the way to
 * create one, while buildAmcSupport decides whether one is due.
 */
import { eVitaleDataSource } from "../../../codes/cards/eVitaleDataSource.js";
import { AmcSupportFromVitaleADRi } from "../../amc/support/AmcSupportFromVitaleADRi.js";
import type { AmoSupport } from "../../amo/support/AmoSupport.js";
import { VitaleAmcADRi } from "../complementary/VitaleAmcADRi.js";
import { VitaleMutualADRi } from "../complementary/VitaleMutualADRi.js";
import { VitaleAmoRightADRi } from "../rights/VitaleAmoRightADRi.js";
import { VitaleCoverageADRi } from "../rights/VitaleCoverageADRi.js";
import { buildAmcSupport } from "./buildAmcSupport.js";
import type { BeneficiaryChildClasses } from "./VitaleBeneficiaryGeneric.js";
import { VitaleBeneficiaryGeneric } from "./VitaleBeneficiaryGeneric.js";
import { VitaleBeneficiaryRufADRi } from "./VitaleBeneficiaryRufADRi.js";

export class VitaleBeneficiaryADRi extends VitaleBeneficiaryGeneric {
  getVitaleDataSource(): eVitaleDataSource {
    return eVitaleDataSource.ADRiQuery;
  }

  toAmcSupportFromVitaleDatas(amoSupport: AmoSupport | null): AmcSupportFromVitaleADRi | null {
    // A function, because buildAmcSupport may create a support for the AMO service or for the
    // complementary, or none. Without an AMO support both dates are undefined.
    const build = () => new AmcSupportFromVitaleADRi(amoSupport?.ADRiQueryDate, amoSupport?.ADRiQueryResponseDate);
    return buildAmcSupport(this, amoSupport, build);
  }

  protected _getChildClasses(): BeneficiaryChildClasses {
    return {
      ruf: VitaleBeneficiaryRufADRi,
      amoRight: VitaleAmoRightADRi,
      coverage: VitaleCoverageADRi,
      amc: VitaleAmcADRi,
      mutual: VitaleMutualADRi,
    };
  }
}
