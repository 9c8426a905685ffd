import { AmcSupportBase } from "../../records/amc/support/AmcSupportBase.js";
import type { AmoSupport } from "../../records/amo/support/AmoSupport.js";

type Support = AmoSupport | AmcSupportBase;

/** After a save, which renews the support and its formula: the next one is refused with the version of either before. */
export function takeVersion(support: Support, stored: Support): void {
  support.TimeStampDatas = stored.TimeStampDatas;
  if (!(support instanceof AmcSupportBase && stored instanceof AmcSupportBase)) return;
  const [formula, storedFormula] = [support.AmcSupportFormula, stored.AmcSupportFormula];
  if (!formula || formula.Id !== storedFormula?.Id) return;
  formula.TimeStampDatas = storedFormula.TimeStampDatas;
  // A formula that is chosen anew takes this one.
  if (support.amcSupportFormulaTimeStampDatas != null) support.amcSupportFormulaTimeStampDatas = formula.TimeStampDatas;
}

/** An attestation that was typed over the file's record has another content. */
export const isSameVersion = (support: Support, other: Support): boolean =>
  !support.isNew() &&
  support.Id === other.Id &&
  support.TimeStampDatas === other.TimeStampDatas &&
  support.constructor === other.constructor;
