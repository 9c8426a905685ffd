import { isAmoRateAtCareDateAllowed } from "../../../codes/amo/isAmoRateAtCareDateAllowed.js";
import { RiskType } from "../../../codes/amo/RiskType.js";

export interface PrescribedCare {
  amoRefDate: Date;
  riskType: RiskType | null | undefined;
  isLinkedToAld: boolean | null | undefined;
  isAldForced: boolean | null | undefined;
  regimeCode: string | null | undefined;
  careDate: Date;
}

/** An answer of the rights service suits any care, except care under an ALD that it doesn't show and the user forces. */
export function suitsADRiDatas(isAldAt: (date: Date) => boolean, care: PrescribedCare): boolean {
  const { amoRefDate, riskType, isLinkedToAld, isAldForced, regimeCode, careDate } = care;
  if (riskType !== RiskType.Disease || !isLinkedToAld || !isAldForced) return true;
  return isAldAt(amoRefDate) || (isAmoRateAtCareDateAllowed(regimeCode) && isAldAt(careDate));
}
