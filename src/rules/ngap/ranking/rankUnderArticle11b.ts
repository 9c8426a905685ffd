import { Rank } from "../../../codes/acts/Rank.js";
import { Ratio } from "../../../codes/acts/Ratio.js";
import { RatioHelper } from "../../../codes/acts/RatioHelper.js";
import { compareKeys } from "../../../foundation/lists/compareKeys.js";
import { groupBy } from "../../../foundation/lists/groupBy.js";
import { orderByDescending } from "../../../foundation/lists/ordering.js";
import { comparer } from "../../../foundation/objects/comparer.js";
import type { NgapCareSession } from "../sessions/NgapCareSession.js";
import type { NgapCareSessionItem } from "../sessions/NgapCareSessionItem.js";
import { applySpecificRules } from "./applySpecificRules.js";
import { getCoefficientOrderKey, orderByCoefficient } from "./coefficientOrder.js";
import { NgapCareSessionItemsGroup } from "./NgapCareSessionItemsGroup.js";

type Acts = readonly NgapCareSessionItem[];
type Group = NgapCareSessionItemsGroup;

/** The greatest group is paid in full, the next by half, the others not at all. Returns the acts that remain. */
export function rankUnderArticle11b(session: NgapCareSession, acts: Acts): NgapCareSessionItem[] {
  // Ordered again, because the specific rules have made acts free.
  const ordered = orderByCoefficient(session, applySpecificRules(session, acts));
  for (const act of ordered) resetRank(act);
  const groups = orderByDescending(buildGroups(session, ordered), (group) => group, byWeight);
  rankAutomaticGroups(session, groups);
  const byResult = orderByDescending(groups, (group) => group, byRatioThenWeight);
  for (const [i, group] of byResult.entries()) numberGroup(session, group, i + 1);
  numberOtherLines(session, ordered, groups.length);
  return ordered;
}

const byWeight = (a: Group, b: Group) => a.compareTotalCoefficient(b);
const byRatioThenWeight = (a: Group, b: Group) => comparer(a.resultRatio, b.resultRatio) || byWeight(a, b);

function resetRank(act: NgapCareSessionItem): void {
  const line = act.invoiceItem;
  const isAutomatic = !act.isAlreadyInvoiced() && line.isTreatmentCareAutomaticRatio();
  act.groupRank = null;
  act.rankInGroup = null;
  act.tmpRatio = RatioHelper.toEditableRatio(line.Ratio, isAutomatic);
  act.tmpQualifierCode = line.QualifierCode;
}

/** Supplements of any kind come on top, and compete for no rank. */
function buildGroups(session: NgapCareSession, acts: Acts): Group[] {
  const competing = acts.filter(
    (act) => act.allowance.isSupport() && !act.isExtraCare() && !act.invoiceItem.isBsxIfiCovidSupplement(),
  );
  return groupBy(competing, (act) => act.invoicingGroup || act.id).map(
    ({ items }) => new NgapCareSessionItemsGroup(session.ngapEngineMode, items),
  );
}

/** A group outside article 11B is paid in full, and leaves its rank to the next. */
function rankAutomaticGroups(session: NgapCareSession, groups: readonly Group[]): void {
  const isSubject = (act: NgapCareSessionItem) => session.isArticle11bApplicable(act);
  const heldRatios = groups.filter(({ items }) => items.some(isSubject)).map(({ groupRatio }) => groupRatio);
  let rank: Rank = Rank.UndefinedRatioRank;
  for (const group of groups.filter(({ groupRatio }) => groupRatio === Ratio.Automatic)) {
    rank = skipHeldRanks(rank + 1, heldRatios);
    for (const act of group.items) {
      // The rank to which a package lowers an act may be held too.
      const lowered = skipHeldRanks(rank + act.startingRankInGroup - 1, heldRatios);
      act.groupRank = isSubject(act) ? lowered : Rank.FullRatioRank;
    }
    const takesRank = group.items.some(isSubject);
    group.resultRatio = takesRank ? RatioHelper.toNgapRatio(rank) : Ratio.Full;
    if (!takesRank) rank--;
  }
}

/** What is invoiced or forced holds its rank: after two groups in full, the next one is free. */
function skipHeldRanks(rank: Rank, heldRatios: readonly Ratio[]): Rank {
  if (rank >= Rank.FreeRatioStartRank) return rank;
  const holders = heldRatios.filter((ratio) => ratio === RatioHelper.toNgapRatio(rank)).length;
  return holders ? skipHeldRanks(rank + holders, heldRatios) : rank;
}

function numberGroup(session: NgapCareSession, group: Group, groupOrder: number): void {
  const place = (act: NgapCareSessionItem) => [group.getItemRatio(act), getCoefficientOrderKey(session, act)];
  for (const [i, act] of orderByDescending(group.items, place, compareKeys).entries()) {
    act.groupOrder = groupOrder;
    act.groupRank ??= RatioHelper.toNgapRank(group.resultRatio);
    act.rankInGroup = i + 1;
  }
}

/** Increases, travel and supplements follow the groups. They are paid in full unless a ratio was entered. */
function numberOtherLines(session: NgapCareSession, acts: Acts, groupCount: number): void {
  const ranked = acts.filter((act) => act.groupRank !== null && session.isArticle11bApplicable(act));
  let rank = Math.max(Rank.UndefinedRatioRank, ...ranked.map(({ groupRank }) => groupRank ?? 0));
  for (const [i, act] of acts.filter(({ groupRank }) => groupRank === null).entries()) {
    act.groupOrder = groupCount + i + 1;
    act.groupRank = session.isArticle11bApplicable(act) ? ++rank : Rank.FullRatioRank;
    act.rankInGroup = 1;
    if (act.getNcsiRatio() === Ratio.Automatic) act.setNcsiRatio(Ratio.Full);
  }
}
