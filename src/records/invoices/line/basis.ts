/*
 * Computes the basis on which a line is reimbursed, together with its invoiced quantity and
 * coefficient. updateReimbursableBasis stores what calculateReimbursableBasis returns, and the
 * latter already writes to the line on its way: it checks the ratio, sets the quantity, then
 * prices the line either as travel or as an act. The functions reach one another through the line.
 * The days of the tariffs that were applied are noted on it separately.
 */
import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { FixedIncreaseCode } from "../../../codes/acts/FixedIncreaseCode.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { isOneOf } from "../../../foundation/enums/isOneOf.js";
import { ArgumentNullException } from "../../../foundation/exceptions/ArgumentNullException.js";
import { contains } from "../../../foundation/lists/querying.js";
import { round } from "../../../foundation/texts/amounts.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import { getCotationPrice } from "../../acts/CotationHelper.js";
import { CdcSvRuleException } from "../../ruleFailures/CdcSvRuleException.js";
import * as CdcSvRuleExceptionBuilder from "../../ruleFailures/CdcSvRuleExceptionBuilder.js";
import type { Invoice } from "../invoice/Invoice.js";
import type { InvoiceItem } from "./InvoiceItem.js";
import { InvoiceItemRatioInfo } from "./InvoiceItemRatioInfo.js";

/**
 * Built anew at each call, so it follows the line's current ratio, quantity and number of
 * passages.
 */
export function getInvoiceRatioInfo(this: InvoiceItem): InvoiceItemRatioInfo {
  return new InvoiceItemRatioInfo(this);
}

export function calculateInvoicedQuantity(this: InvoiceItem): number {
  return this.OriginalQuantity * this.getInvoiceRatioInfo().quantityRatio;
}

/** The supplements are due in full, whatever the ratio. */
export function calculateInvoicedCoefficient(this: InvoiceItem): number {
  // A coefficient of 0 counts as 1, which leaves the unit price as it is. The ratio applies before
  // the supplements are added: 4 at half with a supplement of 1 gives 3, not 2.5.
  const coefficient = (this.OriginalCoefficient || 1) * this.getInvoiceRatioInfo().coefficientRatio;
  return round(coefficient + this.EhpadSupplementCoefficient + this.CovidPositiveTestSupplementCoefficient, 2);
}

/** Schema SB of the CDC SV. It also sets the invoiced quantity and coefficient. */
export function calculateReimbursableBasis(
  this: InvoiceItem,
  invoice: Invoice | null,
  nullRatioAllowed: boolean,
): number {
  this.assertInvoiceRatio(invoice, nullRatioAllowed);
  // Both branches below read the invoiced quantity from the line, so it has to be set before
  // either of them.
  this.InvoiceQuantity = this.calculateInvoicedQuantity();
  // The code alone isn't enough: an IFx line that isn't secondary is priced as an act, with its
  // coefficient and increase.
  const isFlatTravel = AllowanceCode.isIfx(this.AllowanceCode) && this.isSecondaryAllowance();
  if (isFlatTravel || this.isKilometerAllowance()) {
    // The price comes first, so a refused quantity, price or abatement throws before the
    // coefficient and the increase are cleared.
    const basis = isFlatTravel ? travelPrice(this) : abated(this, travelPrice(this));
    this.OriginalCoefficient = 0;
    this.InvoiceCoefficient = 0;
    this.IncreasePrice = 0;
    this.IncreaseCode = FixedIncreaseCode.None;
    return basis;
  }
  this.InvoiceCoefficient = this.calculateInvoicedCoefficient();
  // An HN act skips the checks of actPrice, but its quantity and coefficient have been set all the
  // same.
  return this.AllowanceCode === AllowanceCode.HN ? 0 : actPrice(this);
}

export function updateReimbursableBasis(this: InvoiceItem, invoice: Invoice | null, nullRatioAllowed: boolean): void {
  this.ReimbursableBasis = this.calculateReimbursableBasis(invoice, nullRatioAllowed);
  // Kept apart from the basis, whose setter doesn't touch it: a later change to the basis alone
  // leaves this amount as it was.
  this.conventionalPrice = this.ReimbursableBasis;
}

/** Notes the first day of a tariff or a rule that priced the line: an invoice may not span such a day. */
export function addApplicationRulesDate(this: InvoiceItem, date: Date | null | undefined): void {
  if (date == null) throw new ArgumentNullException("_applicationDate");
  this.applicationRulesDates ??= [];
  if (!contains(this.applicationRulesDates, date)) this.applicationRulesDates.push(date);
}

/**
 * Gives the line's own list, not a copy. When no day was noted, the empty array isn't attached to
 * the line, so adding to it has no effect there.
 */
export function getApplicationRulesDates(this: InvoiceItem): Date[] {
  return this.applicationRulesDates ?? [];
}

/** These supplements of free medical care have no tariff. */
const mayHaveNoPrice = isOneOf<string>(AllowanceCode.SGA, AllowanceCode.DAP);

/** Rule B13. */
function actPrice(line: InvoiceItem): number {
  // The checks run before the multiplication, so a zero or NaN is reported under the name of its
  // field instead of ending up in an amount.
  line.assertCountingValue();
  line.assertQuantityValue();
  line.assertCoefficientValue();
  if (!mayHaveNoPrice(line.AllowanceCode)) line.assertAllowancePrice();
  const { InvoiceQuantity, AllowancePrice, InvoiceCoefficient, IncreasePrice, Counting } = line;
  return getCotationPrice(InvoiceQuantity, AllowancePrice, InvoiceCoefficient, IncreasePrice, Counting);
}

/** Rule F03, and the start of rule F04. */
function travelPrice(line: InvoiceItem): number {
  line.assertQuantityValue();
  line.assertAllowancePrice();
  // 12 kilometres at 0.35 give 4.2.
  return round(line.InvoiceQuantity * line.AllowancePrice, 2);
}

/** Rule F04. A full abatement keeps the basis: the qualifier makes those kilometres free. */
function abated(line: InvoiceItem, price: number): number {
  const rate = line.IkAbatementRate ?? 0;
  // Without a rate the allowed ones aren't consulted, so a line that has no list is still priced.
  if (rate <= 0) return price;
  const rates = (line.AutorizedAllowanceIkAbatements ?? []).map(({ AbatementRate }) => AbatementRate);
  // A full abatement must be in the list too, even though it doesn't change the price.
  if (!rates.includes(rate)) {
    throw CdcSvRuleExceptionBuilder.build(CdcSvRuleException, null, line, refusedAbatementMessage(line, rates));
  }
  // At 50 % a price of 4.2 becomes 2.1, while at 100 % it stays 4.2.
  return rate === 100 ? price : round(price * ((100 - rate) / 100), 2);
}

function refusedAbatementMessage(line: InvoiceItem, rates: readonly number[]): string {
  if (!rates.length) return "Les valeurs d'<b>abattement</b> ne sont pas configurées. Contactez l'assistance.";
  const session = Dates.getFullLittleDateTimeText(line.careSessionRdvDateTime);
  // The name goes into a message with bold tags, so its special characters must be escaped to show
  // as text.
  const professional = escapeText(line.HpExecute?.PhysicalHpFullName);
  return `L'<b>abattement</b> saisi pour l'acte <b>${line.AllowanceCode}</b> (du <b>${session}</b> réalisé par <b>${professional}</b>) n'est <b>pas valide</b>. Indiquez un taux d'abattement parmi les valeurs valides (${rates.join(", ")}).`;
}
