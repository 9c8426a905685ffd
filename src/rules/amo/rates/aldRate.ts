import { AmoRate } from "../../../codes/amo/AmoRate.js";
import { ExemptionCode } from "../../../codes/amo/ExemptionCode.js";
import { AmoRateInfos } from "./AmoRateInfos.js";
import { buildAldQuestion } from "./buildAldQuestion.js";
import type { InvoiceItemInfos } from "./InvoiceItemInfos.js";

/**
 * The full rate of an act related to the ALD, or null for any other. An ALD that the coverage shows by itself comes
 * before a forced one, and the reference date before the day of the act. Where neither is there, the user is asked.
 */
export function findAldRate(infos: InvoiceItemInfos): AmoRateInfos | null {
  if (!infos.aldRelated) return null;
  const atRefDate = shownAldRate(infos);
  if (atRefDate && !atRefDate.coverageAldForcing) return atRefDate;

  const atItemDate = infos.mayLookAtItemDate() ? shownAldRate(infos.cloneAtItemDate()) : null;
  if (atItemDate && (!atItemDate.coverageAldForcing || !atRefDate)) return atItemDate;

  // ADRi tells the fund's present view: it must be set aside before an ALD is forced.
  if ((atRefDate || infos.isAldForcingAlreadyAccepted) && !infos.isAmoSupportFromADRi()) return aldRate(infos);
  if (!infos.isAldForcingAlreadyRefused) throw buildAldQuestion(infos);
  infos.aldRelated = false;
  return null;
}

const shownAldRate = (infos: InvoiceItemInfos) => (infos.currentCoverageInfos?.showsAld() ? aldRate(infos) : null);

const aldRate = (infos: InvoiceItemInfos) => new AmoRateInfos(infos, AmoRate.Full, ExemptionCode.Ald);
