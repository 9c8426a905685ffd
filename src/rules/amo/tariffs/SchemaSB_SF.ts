/*
 * Prices the lines of an invoice that isn't invoiced yet, and notes on each line the dates of the
 * tariffs used. The steps build on one another: an increase merged by an earlier run is restored,
 * the act is priced, then its increase, and the reimbursable basis comes last because it rests on
 * both. The convention and the speciality of the invoice's Hp steer the lookups, and outside the
 * convention a tariff counts as 0. The line itself carries a merged increase to the next run, in
 * its two IncludedInAllowancePrice fields.
 */
import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { eNgapEngineMode } from "../../../codes/acts/eNgapEngineMode.js";
import { FixedIncreaseCode } from "../../../codes/acts/FixedIncreaseCode.js";
import { ConventionalCode } from "../../../codes/people/professionals/ConventionalCode.js";
import { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { SpecialityCodeHelper } from "../../../codes/people/professionals/SpecialityCodeHelper.js";
import { emptyDate } from "../../../foundation/dates/arithmetic.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { isOneOf } from "../../../foundation/enums/isOneOf.js";
import { single } from "../../../foundation/lists/elements.js";
import { required } from "../../../foundation/objects/required.js";
import type { BillingContext } from "../../../invoicing/contexts/BillingContext.js";
import type { AllowanceDiverse } from "../../../records/acts/allowances/AllowanceDiverse.js";
import { getNoAllowancePriceCdcSvRuleException } from "../../../records/acts/lookups/prices.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";
import { CdcSvRuleException } from "../../../records/ruleFailures/CdcSvRuleException.js";
import * as CdcSvRuleExceptionBuilder from "../../../records/ruleFailures/CdcSvRuleExceptionBuilder.js";
import type { NgapRulesContext } from "../../ngap/NgapRulesContext.js";
import { SchemaCdcSvDefaultInvoiceItemsGroupKeyAbs } from "../loop/SchemaCdcSvDefaultInvoiceItemsGroupKeyAbs.js";
import { zeroFeeError } from "./zeroFeeError.js";

/**
 * Ties an increase code on a line to its price and to the test that decides whether the unit price
 * absorbs it.
 */
interface FixedIncrease {
  /** Its code in the price list. */
  readonly allowanceCode: string;
  /**
   * The night increase depends on the row alone. That of a public holiday also depends on what was
   * entered: a vaccination with coefficient 1 includes it, one with coefficient 2 doesn't.
   */
  isIncluded(row: AllowanceDiverse, quantity: number, coefficient: number): boolean;
}

/** Rules B08 and B11. */
const fixedIncreaseOf = chooseBy<string, FixedIncrease | null>("svEnums.FixedIncreaseCode", {
  [FixedIncreaseCode.None]: null,
  [FixedIncreaseCode.Night]: {
    allowanceCode: AllowanceCode.MFN,
    isIncluded: (row) => row.isNightIncreaseIncludedInAllowancePrice(),
  },
  [FixedIncreaseCode.PublicHoliday]: {
    allowanceCode: AllowanceCode.MFD,
    isIncluded: (row, ...entered) => row.isPublicHolidayIncreaseIncludedInAllowancePrice(...entered),
  },
});

/**
 * With a code other than these three, tariffs come out as 0 and no increase is merged into a
 * price.
 */
const isUnderConvention = isOneOf(
  ConventionalCode.Contracted,
  ConventionalCode.ContractedWithExceed,
  ConventionalCode.ContractedWithFreeFies,
);

/** Schemas SB and SF: the unit price, the fixed increase and the basis of each line, by the tariffs of its day. */
export class SchemaSB_SF extends SchemaCdcSvDefaultInvoiceItemsGroupKeyAbs {
  constructor(
    private readonly ngapRulesContext: NgapRulesContext,
    billingContext: BillingContext,
    private readonly includingFixedIncreasePriceInAllowancePriceDisabled: boolean,
  ) {
    super(billingContext);
  }

  _applyRulesOnInvoice(): void {}

  _applyRulesOnInvoiceItem(): void {
    const [invoice, line] = [this._currentInvoice, this._currentInvoiceItem];
    // An issued invoice keeps its amounts, whatever the tables say now.
    if (invoice.isAlreadyInvoiced()) return;
    // Has to precede the pricing of the increase, which starts from IncreaseCode: a merged
    // increase has left that code empty, and would be priced at 0.
    takeBackIncludedIncrease(line);
    this.priceAllowance(line);
    // A travel allowance takes no increase, so its code isn't even looked up: 12 kilometres at
    // 0.35 give 4.2 although the code is "?", which fails on another act.
    if (!required(line, "allowance").isTravelAllowance()) this.priceIncrease(line);
    // The first pass comes before the ranking, which sets the automatic ratios.
    line.updateReimbursableBasis(invoice, true);
  }

  /** The holder's convention and speciality decide, whoever gave the care. */
  private get isConventional(): boolean {
    return isUnderConvention(required(this._currentInvoice, "Hp").ConventionalCode);
  }

  private get specialityCode(): SpecialityCode {
    return required(this._currentInvoice, "Hp").SpecialityCode ?? SpecialityCode.None;
  }

  /** Rule B02. An act outside the nomenclature keeps the fee that was entered. */
  private priceAllowance(line: InvoiceItem): void {
    if (line.AllowanceCode !== AllowanceCode.HN) {
      line.AllowancePrice = this.applyTariff(line, line.AllowanceCode, line.ngapName);
    } else if (!this.isConventional) {
      // No tariff applies outside the convention, so the empty date is noted and a fee of 0 is
      // accepted.
      line.addApplicationRulesDate(emptyDate());
    } else {
      // The price list serves only for its date here, but a day without one ends the run before
      // the fee is looked at.
      line.addApplicationRulesDate(this.getPriceListDate(line));
      // Statistics go on with a fee of 0, which an invoice can't be issued with.
      const isInvoicing = this.ngapRulesContext.ngapEngineMode === eNgapEngineMode.InvoiceCalculation;
      if (isInvoicing && line.AllowancePrice === 0) throw zeroFeeError("SchemaSB_SF", line);
    }
  }

  private priceIncrease(line: InvoiceItem): void {
    // Clears the code on the line itself, so that neither a code nor a price is left.
    if (this.specialityCode === SpecialityCode.Orthophoniste) line.IncreaseCode = FixedIncreaseCode.None;
    const increase = fixedIncreaseOf(line.IncreaseCode);
    if (!increase) {
      // Removes the amount of an increase whose code has gone since: a leftover 9 becomes 0.
      line.IncreasePrice = 0;
      return;
    }
    const row = single(this.ngapRulesContext.allowanceDiverses, (other) => other.AllowanceCode === line.AllowanceCode);
    // Set before the test below, since includeIncrease moves this very amount into the unit price.
    line.IncreasePrice = this.applyTariff(line, increase.allowanceCode);
    const mayInclude = this.isConventional && !this.includingFixedIncreasePriceInAllowancePriceDisabled;
    if (mayInclude && increase.isIncluded(row, line.OriginalQuantity, line.OriginalCoefficient)) includeIncrease(line);
  }

  /** The price of a code on the line's day. The line notes since when it holds: no invoice may span two tariffs. */
  private applyTariff(line: InvoiceItem, allowanceCode: string, ngapName?: string | null): number {
    // Returns 0 instead of failing, and the empty date stands for the tariff that wasn't used.
    if (!this.isConventional) {
      line.addApplicationRulesDate(emptyDate());
      return 0;
    }
    const price = this._billingContext.getAllowancePrice(allowanceCode, line.RdvDate, this.specialityCode);
    // A missing price ends the run; it must not pass for a price of 0.
    if (!price) throw getNoAllowancePriceCdcSvRuleException(this._currentInvoice, allowanceCode, line.RdvDate);
    line.addApplicationRulesDate(price.ApplicationDate);
    // The amount depends on the practice's zone and, for some acts, on the name: PINJ19 gives 4.65
    // where an AMI usually gives 3.15.
    return price.getNgapLocationAllowancePriceAmount(ngapName);
  }

  private getPriceListDate(line: InvoiceItem): Date | null {
    // Without a list for that day the first element is undefined, which leads to the exception
    // below.
    const [price] = this._billingContext.getAllowancePrices(line.RdvDate, this.specialityCode);
    if (price) return price.ApplicationDate;
    const day = Dates.getDefaultShortDateText(line.RdvDate);
    const speciality = SpecialityCodeHelper.toTextWithCode(this.specialityCode);
    const message = `Il n'existe pas de tarif applicable à la date du ${day} pour la spécialité <strong>${speciality}</strong>.`;
    throw CdcSvRuleExceptionBuilder.build(CdcSvRuleException, this._currentInvoice, line, message);
  }
}

/**
 * The code and the amount are saved before they are cleared, and the next run needs the saved
 * code. With 6.3 and an "F" of 8.5, the unit price becomes 14.8 and the line's own increase ends
 * empty at 0.
 */
function includeIncrease(line: InvoiceItem): void {
  line.IncludedInAllowancePriceFixedIncreaseCode = line.IncreaseCode;
  line.IncludedInAllowancePriceFixedIncreasePrice = line.IncreasePrice;
  line.AllowancePrice += line.IncreasePrice;
  line.IncreaseCode = FixedIncreaseCode.None;
  line.IncreasePrice = 0;
}

/** Each run prices from the tables again, and would lose an increase that an earlier one put into the unit price. */
function takeBackIncludedIncrease(line: InvoiceItem): void {
  if (!line.IncludedInAllowancePriceFixedIncreaseCode) return;
  // Restoring the code is enough, as the tariffs then replace the amounts: a unit price of 14.8
  // goes back to 6.3, and "F" brings its 8.5 again. The saved fields are emptied so that they hold
  // a value only while an increase is merged.
  line.IncreaseCode = line.IncludedInAllowancePriceFixedIncreaseCode;
  line.IncludedInAllowancePriceFixedIncreaseCode = null;
  line.IncludedInAllowancePriceFixedIncreasePrice = null;
}
