import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { compareKeys } from "../../../foundation/lists/compareKeys.js";
import { single } from "../../../foundation/lists/elements.js";
import { orderBy } from "../../../foundation/lists/ordering.js";
import type { Comparable } from "../../../foundation/objects/comparer.js";
import { NgapEngine } from "../NgapEngine.js";
import type { NgapCareSession } from "./NgapCareSession.js";
import type { NgapCareSessionItem } from "./NgapCareSessionItem.js";

/** The order of an invoice's lines. Each act must belong to exactly one of the sessions. */
export function orderCareSessionItems(
  acts: readonly NgapCareSessionItem[],
  sessions: readonly NgapCareSession[],
): NgapCareSessionItem[] {
  const holders = new Map(acts.map((act): [NgapCareSessionItem, NgapCareSession[]] => [act, []]));
  for (const session of sessions) for (const act of session.careSessionItems) holders.get(act)?.push(session);
  return orderBy(
    acts,
    (act) => [...placeOf(act, single(holders.get(act) ?? [])), act.groupOrder, act.rankInGroup],
    compareKeys,
  );
}

/** The acts under article 11B all stand where AMI does, so that the full one comes before the half one. */
function placeOf(act: NgapCareSessionItem, session: NgapCareSession): Comparable[] {
  const isRanked = act.allowance.isSupport() && session.isArticle11bApplicable(act);
  return [
    act.invoiceItem.RdvDate,
    act.allowance.getFseLevel(),
    NgapEngine.getAllowanceCodeFavoriteOrder(isRanked ? AllowanceCode.AMI : act.allowanceCode),
  ];
}
