import { compareKeys } from "../../../foundation/lists/compareKeys.js";
import { replace } from "../../../foundation/lists/editing.js";
import { groupBy } from "../../../foundation/lists/groupBy.js";
import { orderByDescending, sum } from "../../../foundation/lists/ordering.js";
import type { Comparable } from "../../../foundation/objects/comparer.js";
import { round } from "../../../foundation/texts/amounts.js";
import { getMainAct, getSecondaryActs } from "../sessions/attachedActs.js";
import type { NgapCareSession } from "../sessions/NgapCareSession.js";
import type { NgapCareSessionItem } from "../sessions/NgapCareSessionItem.js";
import { isNeitherAmxNorFree, removeAny, removeForbiddenTravelAllowances } from "./choices.js";

type Acts = readonly NgapCareSessionItem[];

/** A flat travel allowance (IFx), with the act that it was claimed for and the kilometres (IKx) of that act. */
interface Trip {
  ifx: NgapCareSessionItem;
  support: NgapCareSessionItem | null;
  kilometres: Acts;
}

/** Each act comes with its own travel lines, but a passage is one trip. */
export function removeDuplicateTravelAllowances(this: NgapCareSession): void {
  removeForbiddenTravelAllowances(this);
  const acts = this.careSessionItems;
  replace(acts, this.removeIncompatibleIfx(acts));
  const trips = acts.filter(({ allowance }) => allowance.isIfx()).map((ifx) => toTrip(ifx, acts));
  const [kept, ...others] = orderByDescending(trips, weighTrip, compareKeys);
  const kilometres = acts.filter(({ allowance }) => allowance.isIkx());
  const byRoad = groupBy(kilometres, ({ allowanceCode }) => allowanceCode);
  const removed = others.map(({ ifx }) => ifx);
  const surplus = byRoad.flatMap(({ items }) => findSurplusKilometres(items, kept, removed, acts));
  removeAny(this, [...surplus, ...removed]);
}

/** The most favoured first. */
const ifxKinds: readonly ((act: NgapCareSessionItem) => boolean)[] = [
  (act) => act.isIfiNotFromIpaPrescription(),
  (act) => act.isIfa(),
  (act) => act.isIfiFromIpaPrescription(),
];

/** Leaves the acts one kind of flat allowance: the invoiced kind where there is one. Returns the remaining acts. */
export function removeIncompatibleIfx(this: NgapCareSession, acts: NgapCareSessionItem[]): NgapCareSessionItem[] {
  const allowances = acts.filter(({ allowance }) => allowance.isIfx());
  const invoiced = allowances.filter((ifx) => ifx.isAlreadyInvoiced());
  const isOfKeptKind = ifxKinds.find((isOfKind) => (invoiced.length ? invoiced : allowances).some(isOfKind));
  const others = isOfKeptKind ? allowances.filter((ifx) => !ifx.isAlreadyInvoiced() && !isOfKeptKind(ifx)) : [];
  return others.length ? this.removeCareSessionItemsAmong(acts, others) : acts;
}

/** An IFI is an act of its own. An IFA that was entered by hand goes with none, and counts for the first. */
function toTrip(ifx: NgapCareSessionItem, acts: Acts): Trip {
  const support = getMainAct(ifx, acts) ?? (ifx.isIfi() ? ifx : acts.find(({ allowance }) => allowance.isSupport()));
  const kilometres = support ? getSecondaryActs(support, acts).filter(({ allowance }) => allowance.isIkx()) : [];
  return { ifx, support: support ?? null, kilometres };
}

function weighTrip({ ifx, support, kilometres }: Trip): Comparable[] {
  const lines = [ifx, ...kilometres].map(({ invoiceItem }) => invoiceItem);
  const total = (amount: "TotalAmount" | "TotalAmo") => round(sum(lines.map((line) => line[amount])), 2);
  const act = support?.invoiceItem;
  return [
    ifx.isAlreadyInvoiced(),
    ifx.isHad(),
    ifx.isIfiNotFromIpaPrescription(),
    ifx.isIfa(),
    // The reduced IFI tells that the trip served several patients, and then it did so for every act.
    ifx.isIfi() ? -(ifx.tmpInvoiceCoefficient ?? 0) : 0,
    support !== null && isNeitherAmxNorFree(support),
    total("TotalAmount"),
    total("TotalAmo"),
    act ? round(act.Counting * act.InvoiceQuantity * act.InvoiceCoefficient, 4) : 0,
  ];
}

/** Of the lines for one kind of road, one stays for each trip that the session counts. */
function findSurplusKilometres(lines: Acts, kept: Trip | undefined, removed: Acts, acts: Acts): Acts {
  const countings = lines.map((ikx) => getMainAct(ikx, acts)?.invoiceItem.Counting ?? 1);
  const tripCount = Math.max(...countings, kept?.ifx.invoiceItem.OriginalQuantity ?? 0);
  const claim = (ikx: NgapCareSessionItem) => [
    ikx.isAlreadyInvoiced(),
    // An IFI takes its own kilometres along.
    !removed.some((ifx) => ifx === getMainAct(ikx, acts)),
    ikx.isHad(),
    ikx.invoiceItem.TotalAmount,
    ikx.invoiceItem.TotalAmo,
    kept?.kilometres.includes(ikx),
  ];
  return orderByDescending(lines, claim, compareKeys).slice(tripCount);
}
