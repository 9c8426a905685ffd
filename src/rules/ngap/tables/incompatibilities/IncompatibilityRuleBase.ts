/** Tells with which acts the acts of `ngapNames` may not share a session. It says nothing of the reverse. */
export abstract class IncompatibilityRuleBase {
  constructor(
    readonly ngapNames: readonly string[],
    /** The act that may be invoiced in their place. */
    readonly substituteNgapName: string | null = null,
  ) {}

  abstract isApplicableAtDate(date: Date | null | undefined): boolean;
  abstract isIncompatibleWith(ngapName: string, date: Date | null | undefined): boolean;
  abstract isIncompatibleWithAll(date: Date | null | undefined): boolean;
  abstract getRuleHtmlDescription(ngapName: string): string;
  abstract buildIncompatibilityInvoicingConsequenceMessageText(ngapName: string): string;

  buildIncompatibilityStatInvoicingConsequenceMessageText(_ngapName: string): string {
    return "";
  }

  isApplicableFor(ngapName: string): boolean {
    return this.ngapNames.includes(ngapName);
  }

  isIncompatibleWithCareSeries(): boolean {
    return false;
  }

  /** The other acts are named in full first, and then referred to. */
  protected buildRuleHtmlDescription(ngapName: string, otherActs: string, otherActsAgain: string): string {
    return (
      `L'acte <strong>${ngapName}</strong> ne peut pas être exécuté en même temps que ${otherActs}.` +
      this.getIncompatibilityConsequenceMessageText(ngapName, otherActsAgain)
    );
  }

  private getIncompatibilityConsequenceMessageText(ngapName: string, otherActs: string): string {
    const situation = `<br/>=> Si une <strong>séance de soins</strong> contient l'acte <strong>${ngapName}</strong> et <strong>${otherActs}</strong>`;
    const invoicing = `lors de la <strong>facturation</strong>, ${this.buildIncompatibilityInvoicingConsequenceMessageText(ngapName)}`;
    const statistics = this.buildIncompatibilityStatInvoicingConsequenceMessageText(ngapName);
    if (!statistics) return `${situation}, ${invoicing}`;
    const bullet = `<br/>${"&nbsp;".repeat(6)}- `;
    return [`${situation} :`, invoicing, `lors du <strong>calcul des statistiques</strong>, ${statistics}`].join(
      bullet,
    );
  }
}
