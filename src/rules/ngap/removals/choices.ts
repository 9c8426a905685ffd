import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { getMainAct } from "../sessions/attachedActs.js";
import type { NgapCareSession } from "../sessions/NgapCareSession.js";
import type { NgapCareSessionItem } from "../sessions/NgapCareSessionItem.js";

// What the removals of increases and of travel allowances share.

/** Even the removal of nothing takes out the lines that have no act, which only a real removal may do. */
export function removeAny(session: NgapCareSession, acts: readonly NgapCareSessionItem[]): void {
  if (acts.length) session.removeCareSessionItems(acts);
}

/** Only an act of care can carry a night or holiday increase. */
export const mayCarryFixedIncrease = ({ allowance }: NgapCareSessionItem): boolean =>
  !allowance.isSecondary() && !allowance.isTravelAllowance();

/** Such an act is the best one to hang on: an AMX only comes in addition to a package. */
export const isNeitherAmxNorFree = (act: NgapCareSessionItem): boolean =>
  act.allowanceCode !== AllowanceCode.AMX && !act.isFree();

export function removeForbiddenTravelAllowances(session: NgapCareSession): void {
  const acts = session.careSessionItems;
  const forbidden = acts
    .filter((act) => !act.isAlreadyInvoiced() && act.allowance.isTravelAllowance())
    .filter((travel) => getMainAct(travel, acts)?.isTravelAllowanceForbidden() ?? true);
  removeAny(session, forbidden);
}
