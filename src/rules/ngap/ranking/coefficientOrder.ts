/*
 * Puts the acts of a care session in order, the greatest first, by comparing one text per line.
 * The text begins with the class of the line, so a kind of line outranks any coefficient of a
 * lesser kind. Its numbers have a fixed width, which makes the order of the texts agree with that
 * of the amounts. The key reflects the act at the time of the call: acts made free afterwards
 * don't move in a list already sorted.
 */
import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { FixedIncreaseCode } from "../../../codes/acts/FixedIncreaseCode.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { orderByDescending } from "../../../foundation/lists/ordering.js";
import { round } from "../../../foundation/texts/amounts.js";
import { twoDigits } from "../../../foundation/texts/padding.js";
import { getAllowancePrice } from "../../../records/acts/lookups/prices.js";
import { NgapEngine } from "../NgapEngine.js";
import type { NgapCareSession } from "../sessions/NgapCareSession.js";
import type { NgapCareSessionItem } from "../sessions/NgapCareSessionItem.js";

/** From the least to the greatest. Acts go on upwards by the favour of their code. */
enum LineClass {
  Increase = 1,
  Kilometres = 2,
  FlatTravel = 3,
  ExtraCare = 4,
  /**
   * The favour of the code is added to this 5, so a key that starts with 16 stands for a favour of
   * 11.
   */
  Act = 5,
}

export const orderByCoefficient = (
  session: NgapCareSession,
  acts: readonly NgapCareSessionItem[],
): NgapCareSessionItem[] => orderByDescending(acts, (act) => getCoefficientOrderKey(session, act));

/** A text that orders the lines by kind, then by what is paid for them, what was entered, name and increase. */
export function getCoefficientOrderKey(session: NgapCareSession, act: NgapCareSessionItem): string {
  const lineClass = classOf(act, session.careSessionDateTime);
  const isTravel = lineClass === LineClass.Kilometres || lineClass === LineClass.FlatTravel;
  const { Counting, OriginalQuantity } = act.invoiceItem;
  const coefficient = isTravel ? Counting * OriginalQuantity : act.getEnteredCoefficient();
  // A free act has 0 as its paid part but keeps its entered coefficient in the next, so free acts
  // still have an order among themselves.
  return [
    twoDigits(lineClass),
    hundredths(act.isFree() ? 0 : coefficient),
    hundredths(coefficient),
    act.ngap?.NgapName ?? " ",
    hundredths(lineClass < LineClass.ExtraCare || act.isFree() ? 0 : increasePriceOf(act, session)),
  ].join("");
}

/**
 * Without the padding "1000" would sort before "400". Six places hold values up to 9999.99.
 */
const hundredths = (value: number) => String(round(value * 100)).padStart(6);

/**
 * The order of the tests matters: a travel allowance may count as secondary too, and must get past
 * the first test to reach its own class.
 */
function classOf(act: NgapCareSessionItem, date: Date): number {
  const { allowance } = act;
  if (allowance.isSecondary() && !allowance.isTravelAllowance()) return LineClass.Increase;
  if (allowance.isIkx()) return LineClass.Kilometres;
  if (allowance.isIfx()) return LineClass.FlatTravel;
  if (act.isExtraCare()) return LineClass.ExtraCare;
  // An unknown code has no favour, rather than an infinite disfavour.
  return LineClass.Act + Math.max(NgapEngine.getAllowanceCodeFavoriteOrder(unconvertedCodeOf(act, date), true), 0);
}

/** An act that became AMX keeps its place among the AMI acts. */
function unconvertedCodeOf({ ngap, allowanceCode }: NgapCareSessionItem, date: Date): string {
  // The code is replaced for the ordering alone, and only where the act's rule doesn't list it;
  // the act itself isn't changed.
  const rule = ngap?.getProperRule(date);
  return !rule || rule.isAllowanceCodeInList(allowanceCode) ? allowanceCode : rule.defaultAllowanceCode;
}

const increaseAllowanceOf = chooseBy<string, string>("svEnums.FixedIncreaseCode", {
  [FixedIncreaseCode.Night]: AllowanceCode.MFN,
  [FixedIncreaseCode.PublicHoliday]: AllowanceCode.MFD,
});

function increasePriceOf({ invoice, invoiceItem }: NgapCareSessionItem, session: NgapCareSession): number {
  const { IncreaseCode, RdvDate } = invoiceItem;
  if (!IncreaseCode) return 0;
  const code = increaseAllowanceOf(IncreaseCode);
  const price = getAllowancePrice(session.allowancePrices, code, RdvDate, invoice.Hp?.SpecialityCode);
  return price?.getNgapLocationAllowancePriceAmount() ?? 0;
}
