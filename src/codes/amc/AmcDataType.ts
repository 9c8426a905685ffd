import { hasSomeOf } from "../../foundation/enums/isOneOf.js";

/** What a complementary support holds, as flags. */
export enum AmcDataType {
  None = 0,
  Mutual = 1,
  Amc = 2,
  /** A service of the mandatory insurer that stands for a complementary. */
  BeneficiaryAmoService = 4,
  BeneficiaryAmoServiceAndMutual = BeneficiaryAmoService | Mutual,
  BeneficiaryAmoServiceAndAmc = BeneficiaryAmoService | Amc,
}

export const AmcDataTypeHelper = {
  isMutualAtLeast: hasSomeOf(AmcDataType.Mutual),
  isAmcAtLeast: hasSomeOf(AmcDataType.Amc),
  isBeneficiaryAmoServiceAtLeast: hasSomeOf(AmcDataType.BeneficiaryAmoService),
  isComplementaryAtLeast: hasSomeOf(AmcDataType.Mutual | AmcDataType.Amc),
};
