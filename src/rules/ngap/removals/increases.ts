import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { FixedIncreaseCode } from "../../../codes/acts/FixedIncreaseCode.js";
import { compareKeys } from "../../../foundation/lists/compareKeys.js";
import { orderByDescending, sum } from "../../../foundation/lists/ordering.js";
import { type Comparable, comparer } from "../../../foundation/objects/comparer.js";
import { getMainAct } from "../sessions/attachedActs.js";
import type { NgapCareSession } from "../sessions/NgapCareSession.js";
import type { NgapCareSessionItem } from "../sessions/NgapCareSessionItem.js";
import { isNeitherAmxNorFree, mayCarryFixedIncrease, removeAny } from "./choices.js";

// A passage earns each increase once. Of several, the first in descending order stays: on a full tie, the later act.

type Acts = readonly NgapCareSessionItem[];

const { HN, MAU, MCI, MIE, MIP, MM } = AllowanceCode;

const withCode = (acts: Acts, ...codes: string[]) => acts.filter(({ allowanceCode }) => codes.includes(allowanceCode));

export function removeDuplicateIncreases(this: NgapCareSession): void {
  const acts = this.careSessionItems;
  this.removeFixedIncrease(findUselessFixedIncreases(acts));
  this.removeFixedIncrease(findDuplicateFixedIncreases(acts));
  for (const code of [MM, MAU, MCI, MIE, MIP]) removeAny(this, findDuplicateIncreaseLines(acts, code));
}

/** The middle-of-night increase, invoiced or not, replaces those of the night and of holidays. */
const findUselessFixedIncreases = (acts: Acts): Acts =>
  withCode(acts, MM).length ? acts : acts.filter((act) => act.isFree() || !mayCarryFixedIncrease(act));

function findDuplicateFixedIncreases(acts: Acts): Acts {
  const isBesideBsx = acts.some(({ allowance }) => allowance.isBsx());
  const isTripInvoiced = acts.some((act) => act.allowance.isIfx() && act.isAlreadyInvoiced());
  const carriers = acts
    .filter(mayCarryFixedIncrease)
    .filter(({ invoiceItem }) => invoiceItem.IncreaseCode || invoiceItem.IncludedInAllowancePriceFixedIncreaseCode);
  const claim = (act: NgapCareSessionItem) => [
    // Another IFI for the trip will be removed, and would take the increase along.
    !(isTripInvoiced && act.isIfi() && !act.isAlreadyInvoiced()),
    ...claimToFixedIncrease(act, isBesideBsx),
  ];
  return orderByDescending(carriers, claim, compareKeys).slice(1);
}

function claimToFixedIncrease(act: NgapCareSessionItem, isBesideBsx: boolean): Comparable[] {
  const line = act.invoiceItem;
  return [
    // The fee of an act outside the nomenclature holds no increase.
    act.allowanceCode !== HN,
    line.IncreasePrice > 0 ? line.IncreasePrice : (line.IncludedInAllowancePriceFixedIncreasePrice ?? 0),
    act.isAlreadyInvoiced(),
    // A package is paid once a day, its IFI at every passage.
    isBesideBsx && act.isIfi() && !act.isFree(),
    isNeitherAmxNorFree(act),
    isCompatibleWithItsIncrease(act),
    line.InvoiceCoefficient,
    -act.groupOrder,
    -(act.rankInGroup ?? 0),
  ];
}

function isCompatibleWithItsIncrease({ invoiceItem, allowanceDiverse }: NgapCareSessionItem): boolean {
  const code = invoiceItem.IncreaseCode;
  if (code === FixedIncreaseCode.PublicHoliday) return allowanceDiverse.CompatibleWithPublicHoliday === true;
  return code === FixedIncreaseCode.Night && allowanceDiverse.CompatibleWithNight === true;
}

function findDuplicateIncreaseLines(acts: Acts, code: string): Acts {
  const increases = withCode(acts, code);
  if (increases.length < 2) return [];
  const withMain = (increase: NgapCareSessionItem) => ({ increase, main: getMainAct(increase, acts) });
  return orderByDescending(increases, withMain, compareIncreaseLines).slice(1);
}

interface IncreaseLine {
  increase: NgapCareSessionItem;
  main: NgapCareSessionItem | null;
}

/** A package may still be dropped as the second of its day, and would take its increase along. */
function compareIncreaseLines(a: IncreaseLine, b: IncreaseLine): number {
  const byMain = (criterion: (main: NgapCareSessionItem) => Comparable) =>
    a.main && b.main ? comparer(criterion(a.main), criterion(b.main)) : 0;
  return (
    comparer(a.increase.isAlreadyInvoiced(), b.increase.isAlreadyInvoiced()) ||
    byMain(({ allowance }) => !allowance.isBsx()) ||
    comparer(a.increase.invoiceItem.TotalAmo, b.increase.invoiceItem.TotalAmo) ||
    byMain(({ invoiceItem }) => invoiceItem.TotalAmo)
  );
}

export function removeDuplicateExtraCares(this: NgapCareSession): void {
  const ordered = orderByDescending(
    this.careSessionItems.filter((act) => act.isExtraCare()),
    (act) => [act.isAlreadyInvoiced(), act.invoiceItem.TotalAmount, act.invoiceItem.InvoiceCoefficient],
    compareKeys,
  );
  removeAny(this, ordered.slice(1));
}

/** The MAU is for a single act and never goes with an MCI. Of the increases for age, the dearest stays. */
export function removeIncompatibleIncreases(this: NgapCareSession): void {
  const acts = this.careSessionItems;
  const losesMau = countActsForMau(this) > 1 || withCode(acts, MCI).length > 0;
  const maus = losesMau ? withCode(acts, MAU).filter((act) => !act.isAlreadyInvoiced()) : [];
  const forAge = orderByDescending(withCode(acts, MIE, MIP), ({ invoiceItem }) => invoiceItem.AllowancePrice);
  removeAny(this, [...maus, ...forAge.slice(1)]);
}

function countActsForMau(session: NgapCareSession): number {
  const counted = [...session.getSupportActs(), ...session.omittedPackages].filter(
    ({ allowanceCode }) => !AllowanceCode.RemoveMauExcludedAllowanceCodeLogic.includes(allowanceCode),
  );
  return sum(counted, ({ invoiceItem }) => invoiceItem.OriginalQuantity);
}
