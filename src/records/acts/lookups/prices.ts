/*
 * Finds the price of a code for a speciality on a given day, and builds the exception for a code
 * that has none. The search itself returns null when no price fits, which leaves it to the caller
 * to raise that exception.
 */
import type { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { datePart } from "../../../foundation/dates/arithmetic.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { ArgumentNullException } from "../../../foundation/exceptions/ArgumentNullException.js";
import { orderBy } from "../../../foundation/lists/ordering.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import type { Invoice } from "../../invoices/invoice/Invoice.js";
import { CdcSvRuleException } from "../../ruleFailures/CdcSvRuleException.js";
import * as CdcSvRuleExceptionBuilder from "../../ruleFailures/CdcSvRuleExceptionBuilder.js";
import type { AllowancePrice } from "../prices/AllowancePrice.js";

/** The latest price that has begun on that day; of two from one date, the later in the table. */
export function getAllowancePrice(
  prices: readonly AllowancePrice[],
  code: string | null | undefined,
  executingDate: Date | null | undefined,
  specialityCode: SpecialityCode | null | undefined,
): AllowancePrice | null {
  // A missing date is an error of the caller and throws, unlike a missing price.
  if (!executingDate) throw new ArgumentNullException("_allowanceExecutingDate");
  // The hour plays no part: acts at 8:00 and at 23:00 of one day get the same price.
  const day = datePart(executingDate);
  const begun = prices.filter(
    ({ AllowanceCode, SpecialityCode, ApplicationDate }) =>
      AllowanceCode === code && SpecialityCode === specialityCode && Dates.compare(ApplicationDate, day) <= 0,
  );
  // With prices from 1 January 2023 and 1 January 2024, an act of March 2023 leaves only the first
  // in the list, and one of March 2024 takes the second. The rule for equal dates holds only while
  // the sort is stable.
  return orderBy(begun, (price) => price.ApplicationDate).at(-1) ?? null;
}

/** For the pricing to throw. */
export function getNoAllowancePriceCdcSvRuleException(
  invoice: Invoice | null,
  code: string,
  referenceDate: Date,
): CdcSvRuleException {
  const day = Dates.getDefaultShortDateText(referenceDate);
  // The message is markup, hence the escaped code.
  const message =
    `Il n'existe pas de tarif applicable à la date du ${day} pour la prestation <strong>${escapeText(code)}</strong>.` +
    "<br/><br/>Veuillez le saisir dans les réglages.";
  return CdcSvRuleExceptionBuilder.build(CdcSvRuleException, invoice, null, message);
}
