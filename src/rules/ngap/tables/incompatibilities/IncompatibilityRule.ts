import * as Dates from "../../../../foundation/dates/Dates.js";
import * as Strings from "../../../../foundation/texts/Strings.js";
import { IncompatibilityRuleBase } from "./IncompatibilityRuleBase.js";

/** Its acts are free beside one of the listed acts, over a period or, without dates, always. */
export class IncompatibilityRule extends IncompatibilityRuleBase {
  constructor(
    ngapNames: readonly string[],
    /** Where it names the rule's own act, only one of two such acts is paid. */
    readonly incompatibleWith: readonly string[],
    readonly applicationStartDate: Date | null = null,
    readonly applicationEndDate: Date | null = null,
  ) {
    super(ngapNames);
  }

  isApplicableAtDate(date: Date | null | undefined): boolean {
    return Dates.isBetween(date, this.applicationStartDate, this.applicationEndDate);
  }

  isIncompatibleWith(ngapName: string, date: Date | null | undefined): boolean {
    return this.incompatibleWith.includes(ngapName) && this.isApplicableAtDate(date);
  }

  isIncompatibleWithAll(): boolean {
    return false;
  }

  getRuleHtmlDescription(ngapName: string): string {
    const others = Strings.joinWithLastElementDifferentSeparator(this.incompatibleWith);
    return this.incompatibleWith.length === 1
      ? this.buildRuleHtmlDescription(ngapName, `l'acte ${others}`, `l'acte ${others}`)
      : this.buildRuleHtmlDescription(ngapName, `les actes ${others}`, "l'un de ces actes");
  }

  buildIncompatibilityInvoicingConsequenceMessageText(): string {
    return "il est <strong>facturé</strong> en <strong>Gratuit</strong> (pas d'honoraires) lorsque le mode de facturation est <strong>Automatique</strong>.";
  }
}
