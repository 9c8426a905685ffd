import type { eNgapEngineMode } from "../../codes/acts/eNgapEngineMode.js";
import { ExemptionCode } from "../../codes/amo/ExemptionCode.js";
import type { BillingContext } from "../../invoicing/contexts/BillingContext.js";
import type { Invoice } from "../../records/invoices/invoice/Invoice.js";
import { engine } from "../../shared.js";
import { NgapRulesContext } from "./NgapRulesContext.js";
import type { SpecificRulesBase } from "./tables/SpecificRulesBase.js";

/** From the least to the most important. */
const orderedExemptionCodes: readonly unknown[] = [
  ExemptionCode.NoExemption,
  ExemptionCode.Fsv,
  ExemptionCode.K50,
  ExemptionCode.Particular,
  ExemptionCode.Prevention,
  ExemptionCode.Specific,
  ExemptionCode.Excempted,
  ExemptionCode.Ald,
];

/** The entry to the rules of the nomenclature (NGAP). */
export class NgapEngine {
  /** The rules of the speciality that the software serves. */
  static SpecificRules: SpecificRulesBase;

  constructor(private readonly ngapEngineMode: eNgapEngineMode) {}

  /** The position of a code among the speciality's favourites, to sort by. */
  static getAllowanceCodeFavoriteOrder(allowanceCode: string, descending = false): number {
    return NgapEngine.SpecificRules.getAllowanceCodeFavoriteOrder(allowanceCode, descending);
  }

  /** The more important, the higher; -1 for a code that tells no exemption. */
  static getExemptionCodeLevel(exemptionCode: string | null | undefined): number {
    return orderedExemptionCodes.indexOf(exemptionCode);
  }

  /** Checks how the acts were entered and ranks them, without the other steps of an invoicing. */
  apply(billingContext: BillingContext, invoices: Invoice[], callback: (success: boolean) => void): void {
    const { allowances, allowanceDiverses, allowancePrices, allowanceQualifiers } = billingContext;
    const context = new NgapRulesContext(
      this.ngapEngineMode,
      allowances,
      allowanceDiverses,
      allowancePrices,
      allowanceQualifiers,
    );
    const rules = new engine.NgapRules(context, invoices);
    rules.validateAllNgapConsistency((isConsistent) => {
      if (isConsistent) rules.calculateAllInvoiceCoefficients(callback);
      else callback(false);
    });
  }
}
