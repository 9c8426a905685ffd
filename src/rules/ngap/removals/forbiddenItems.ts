/*
 * Strips new lines of what their act doesn't allow, in three steps: middle-of-night lines, then
 * the increase held on an act's own line, then travel allowances. Each step works on the session's
 * list as the previous one left it, and invoiced lines are filtered out of all three.
 */
import { FixedIncreaseCode } from "../../../codes/acts/FixedIncreaseCode.js";
import { getMainAct } from "../sessions/attachedActs.js";
import type { NgapCareSession } from "../sessions/NgapCareSession.js";
import type { NgapCareSessionItem } from "../sessions/NgapCareSessionItem.js";
import { mayCarryFixedIncrease, removeAny, removeForbiddenTravelAllowances } from "./choices.js";

/** Removes the increases and travel allowances that the code or the rule of their act doesn't allow. */
export function removeForbiddenSecondaryItems(this: NgapCareSession): void {
  removeForbiddenMiddleNightIncreases(this);
  this.removeFixedIncrease(this.careSessionItems.filter((act) => !act.isAlreadyInvoiced() && forbidsItsIncrease(act)));
  removeForbiddenTravelAllowances(this);
}

function removeForbiddenMiddleNightIncreases(session: NgapCareSession): void {
  const acts = session.careSessionItems;
  // An increase without a main act is kept here, since undefined doesn't pass the filter. A travel
  // allowance in the same position is removed.
  const forbidden = acts
    .filter((act) => !act.isAlreadyInvoiced() && act.allowance.isMiddleNightIncrease())
    .filter((increase) => getMainAct(increase, acts)?.isNightIncreaseForbidden());
  removeAny(session, forbidden);
}

function forbidsItsIncrease(act: NgapCareSessionItem): boolean {
  // This also selects lines that have no increase at all; `removeFixedIncrease` skips those.
  if (!mayCarryFixedIncrease(act)) return true;
  const code = act.invoiceItem.IncreaseCode;
  if (code === FixedIncreaseCode.PublicHoliday) return act.isPublicHolidayIncreaseForbidden();
  // With any code other than these two, or none, nothing is forbidden.
  return code === FixedIncreaseCode.Night && act.isNightIncreaseForbidden();
}
