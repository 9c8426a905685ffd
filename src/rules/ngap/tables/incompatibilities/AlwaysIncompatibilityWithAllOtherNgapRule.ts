/*
 * Refuses any other act at any date, without reading its arguments. Since it also supplies a
 * statistics text, the base class lays out the description as bullets.
 */
import { IncompatibilityRuleBase } from "./IncompatibilityRuleBase.js";

/** Each of its acts must stand alone in its session, or the invoicing stops. */
export class AlwaysIncompatibilityWithAllOtherNgapRule extends IncompatibilityRuleBase {
  isApplicableAtDate(): boolean {
    return true;
  }

  /**
   * This covers the act itself, so two of the same act conflict too.
   */
  isIncompatibleWith(): boolean {
    return true;
  }

  isIncompatibleWithAll(): boolean {
    return true;
  }

  getRuleHtmlDescription(ngapName: string): string {
    return this.buildRuleHtmlDescription(ngapName, "d'autres actes", "d'autres actes");
  }

  buildIncompatibilityInvoicingConsequenceMessageText(): string {
    return "elle <strong>s'arrête</strong>.";
  }

  override buildIncompatibilityStatInvoicingConsequenceMessageText(ngapName: string): string {
    return `l'acte <strong>${ngapName}</strong> est considéré comme <strong>gratuit</strong>.`;
  }
}
