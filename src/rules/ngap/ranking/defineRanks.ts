import { Rank } from "../../../codes/acts/Rank.js";
import { Ratio } from "../../../codes/acts/Ratio.js";
import { eHadPsiadInvoicingMode } from "../../../codes/invoices/eHadPsiadInvoicingMode.js";
import { replace } from "../../../foundation/lists/editing.js";
import { first } from "../../../foundation/lists/elements.js";
import { groupBy } from "../../../foundation/lists/groupBy.js";
import type { NgapCareSession } from "../sessions/NgapCareSession.js";
import type { NgapCareSessionItem } from "../sessions/NgapCareSessionItem.js";
import { orderByCoefficient } from "./coefficientOrder.js";
import { rankUnderArticle11b } from "./rankUnderArticle11b.js";

/** What an HAD or SSIAD organisation pays is ranked apart from what the insurance pays. */
export function defineRanks(session: NgapCareSession): void {
  const acts = session.careSessionItems;
  const ranked = groupBy(acts, (act) => act.isHad()).flatMap(({ items }) =>
    hasOwnAgreement(first(items)) ? rankByAgreement(session, items) : rankUnderArticle11b(session, items),
  );
  // A removal for one payer also takes out the other's lines that have no act.
  const remaining = ranked.filter((act) => acts.includes(act));
  replace(acts, remaining);
  session.isRankDefined = true;
}

function hasOwnAgreement(act: NgapCareSessionItem): boolean {
  const organisation = act.isHad() ? act.invoice.Prescriber : null;
  return organisation != null && organisation.HadInvoicingMode !== eHadPsiadInvoicingMode.LikeCDC;
}

/** The agreement knows no groups and no packages, and overrides a ratio that the user forced. An IFI is due in full. */
function rankByAgreement(session: NgapCareSession, acts: readonly NgapCareSessionItem[]): NgapCareSessionItem[] {
  const ordered = orderByCoefficient(session, acts);
  for (const [i, act] of ordered.entries()) {
    act.groupOrder = i + 1;
    act.groupRank = act.isIfi() ? Rank.FullRatioRank : i + 1;
    act.rankInGroup = 1;
    act.setNcsiRatio(act.allowance.isSecondary() ? Ratio.Full : Ratio.Automatic);
  }
  return ordered;
}
