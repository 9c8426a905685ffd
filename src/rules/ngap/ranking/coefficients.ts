import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { Ratio } from "../../../codes/acts/Ratio.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { NgapEngine } from "../NgapEngine.js";
import { removeAny } from "../removals/choices.js";
import type { NgapCareSession } from "../sessions/NgapCareSession.js";
import type { NgapCareSessionItem } from "../sessions/NgapCareSessionItem.js";
import { defineRanks } from "./defineRanks.js";
import { getRatioRule } from "./getRatioRule.js";

/** Ranks the acts, and gives each new line its coefficient, ratio, qualifier and excess. */
export function calculateInvoiceCoefficients(this: NgapCareSession): void {
  const acts = this.careSessionItems;
  let rankedCount: number;
  // A free act loses its travel allowances, and any removal may change the ranks.
  do {
    defineRanks(this);
    rankedCount = acts.length;
    const unearned = acts.flatMap((act) => setProvisionalValues(this, act));
    removeAny(this, unearned);
  } while (acts.length < rankedCount);
  for (const act of acts) act.applyProvisionalValues();
}

/** Provisional for an even quantity, of which the pricing later halves the quantity instead. */
const divisorOf = chooseBy<NonNullable<Ratio>, number>("NgapEnums.Ratio", { [Ratio.Full]: 1, [Ratio.Half]: 2 });

/** Returns the travel allowances that the act loses. */
function setProvisionalValues(session: NgapCareSession, act: NgapCareSessionItem): NgapCareSessionItem[] {
  const line = act.invoiceItem;
  act.tmpExceedingAmount = line.ExceedingAmount;
  if (line.Ratio == null || line.AllowanceCode === AllowanceCode.HN) {
    setRatioFromRankAndNomemclature(act, line.QualifierCode);
  } else {
    act.tmpRatio = line.Ratio;
    act.tmpQualifierCode = line.QualifierCode;
  }
  if (act.getOrderableTmpRatio() === Ratio.Free) return session.makeCareSessionItemFree(act, false, false);
  act.tmpInvoiceCoefficient = line.OriginalCoefficient / divisorOf(act.tmpRatio);
  return [];
}

export function setRatioFromRankAndNomemclature(act: NgapCareSessionItem, qualifierCode: string): void {
  const rule = getRatioRule(act);
  act.tmpRatio = rule.getRatioFromRank(act.groupRank);
  act.tmpQualifierCode = rule.getControledQualifierCodeFromQualifierCode(qualifierCode);
}

/** Whether the act competes for a rank. One that doesn't is paid in full. */
export function isArticle11bApplicable(this: NgapCareSession, act: NgapCareSessionItem): boolean {
  if (act.invoiceItem.AllowanceCode === AllowanceCode.HN || act.isIfi()) return false;
  return act.ngap ? NgapEngine.SpecificRules.isArticle11bApplicable(act.ngap, this) : act.allowance.isSupport();
}
