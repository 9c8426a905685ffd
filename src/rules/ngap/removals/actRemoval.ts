import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { FixedIncreaseCode } from "../../../codes/acts/FixedIncreaseCode.js";
import { QualifierCode } from "../../../codes/acts/QualifierCode.js";
import { Ratio } from "../../../codes/acts/Ratio.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { compareKeys } from "../../../foundation/lists/compareKeys.js";
import { replace } from "../../../foundation/lists/editing.js";
import { orderByDescending } from "../../../foundation/lists/ordering.js";
import { isSameValue } from "../../../foundation/objects/comparer.js";
import { getSecondaryActs } from "../sessions/attachedActs.js";
import type { NgapCareSession } from "../sessions/NgapCareSession.js";
import type { NgapCareSessionItem } from "../sessions/NgapCareSessionItem.js";

type Acts = readonly NgapCareSessionItem[];

/** Takes new acts out of the session and of their invoices, with all that goes with them. The caller renumbers. */
export function removeCareSessionItems(this: NgapCareSession, toRemove: Acts): void {
  replace(this.careSessionItems, this.removeCareSessionItemsAmong(this.careSessionItems, toRemove));
}

/** The same among the given acts. It changes the invoices, but no list of acts: the remaining ones are returned. */
export function removeCareSessionItemsAmong(this: NgapCareSession, acts: Acts, toRemove: Acts): NgapCareSessionItem[] {
  for (const act of acts) {
    for (const gone of toRemove) {
      act.removeIncompatibleCareFreeMakerCareSessionItem(gone);
      act.removePackageIncludedFreeMakerCareSessionItem(gone);
    }
  }
  const secondaries = toRemove.flatMap((act) => getSecondaryActs(act, this.careSessionItems));
  const remaining = takeOut(acts, [...toRemove, ...secondaries]);
  // An invoice can't hold an increase or a travel allowance at a time when it holds no act.
  const orphans = remaining.filter((act) => !remaining.some((other) => isSupportBeside(other, act)));
  return takeOut(remaining, orphans);
}

const isSupportBeside = (other: NgapCareSessionItem, act: NgapCareSessionItem): boolean =>
  other.allowance.isSupport() &&
  other.invoice === act.invoice &&
  isSameValue(other.invoiceItem.RdvDate, act.invoiceItem.RdvDate);

/** Secondary lines leave before their act. The session has found them, which spares a search of the whole invoice. */
function takeOut(acts: Acts, unwanted: Acts): NgapCareSessionItem[] {
  const leaving = unwanted.filter((act) => !act.isAlreadyInvoiced());
  const place = ({ invoiceItem }: NgapCareSessionItem) => [invoiceItem.MainLineNumber, invoiceItem.LineNumber];
  for (const { invoice, invoiceItem } of orderByDescending(leaving, place, compareKeys)) {
    // A line may be reached twice.
    if (invoice.InvoiceItems.includes(invoiceItem)) invoice.excludeInvoiceItem(invoiceItem);
  }
  return acts.filter((act) => !leaving.includes(act));
}

/** Takes the night or holiday increase off new acts. One that is part of the unit price stays. */
export function removeFixedIncrease(this: NgapCareSession, acts: Acts): void {
  for (const act of acts) {
    const line = act.invoiceItem;
    if (act.isAlreadyInvoiced() || !line.IncreaseCode) continue;
    line.IncreaseCode = FixedIncreaseCode.None;
    line.IncreasePrice = 0;
    // The pricing works the fees out again only where there are none.
    line.TotalAmount = 0;
    if (!this.isRankDefined) continue;
    line.updateReimbursableBasis(act.invoice, false);
    line.updateAmoAmount();
  }
}

/**
 * A free act keeps its coefficient and its increases, but earns no travel allowance: those are returned, whether or
 * not they are removed here.
 */
export function makeCareSessionItemFree(
  this: NgapCareSession,
  act: NgapCareSessionItem,
  applyAlsoOnInvoiceItem: boolean,
  allowRemoveSecondaryCareSessionItems: boolean,
): NgapCareSessionItem[] {
  if (act.allowanceCode === AllowanceCode.HN) throw new InvalidOperationException(describeFreeHn(act));
  act.tmpInvoiceCoefficient = act.invoiceItem.OriginalCoefficient;
  act.tmpRatio = Ratio.Full;
  act.tmpQualifierCode = QualifierCode.ActeGratuit;
  act.tmpExceedingAmount = 0;
  if (applyAlsoOnInvoiceItem) act.applyProvisionalValues();
  const travel = getSecondaryActs(act, this.careSessionItems).filter(({ allowance }) => allowance.isTravelAllowance());
  if (allowRemoveSecondaryCareSessionItems) this.removeCareSessionItems(travel);
  return travel;
}

const describeFreeHn = ({ invoice, invoiceItem }: NgapCareSessionItem): string =>
  "Il n'est pas possible de rendre Gratuit un acte HN." +
  `\n\nVérifiez le rendez-vous du ${Dates.getFullLittleDateTimeText(invoiceItem.RdvDate)} du patient ${invoice.Patient?.getFriendlyFullName() ?? ""}.`;
