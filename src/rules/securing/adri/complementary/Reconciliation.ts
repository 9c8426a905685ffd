import { AmcFlowType } from "../../../../codes/amc/AmcFlowType.js";
import { RiskType } from "../../../../codes/amo/RiskType.js";
import { isSameId } from "../../../../foundation/identifiers/isSameId.js";
import type { AmcSupportBase } from "../../../../records/amc/support/AmcSupportBase.js";
import type { Invoice } from "../../../../records/invoices/invoice/Invoice.js";

type Support = AmcSupportBase | null;

/** One invoice whose complementary is brought into line with the answer of ADRi, and the invoices after it. */
export class Reconciliation {
  /** The invoices that took another complementary, and whether each was in basic AME before. */
  private readonly wasAmeB = new Map<Invoice, boolean>();

  constructor(
    readonly invoice: Invoice,
    private readonly following: readonly Invoice[],
  ) {}

  /** The complementary of the invoice's own answer, or else of the patient's. */
  getRecentSupport(): Support {
    const support = this.invoice.getADRiQueryResult()?.getAmcSupportFromADRi() ?? null;
    // Its management and its public scheme follow from the AMO support.
    if (support && !support.getAmoSupport()) support.setAmoSupport(this.invoice.AmoSupport);
    return support;
  }

  /** Unless it is managed separately, it only counts together with the AMO rights of ADRi. */
  getUsableSupport(): Support {
    const support = this.getRecentSupport();
    return support?.isSeparateManagement() || this.invoice.isAmoSupportFromADRiUsable() ? support : null;
  }

  /** Gives the complementary to the invoice and to those of the patient that share its present one. */
  spread(support: Support, withThirdPaying = false): void {
    for (const invoice of [this.invoice, ...this.following.filter((other) => this.isFollowedBy(other))]) {
      if (!this.wasAmeB.has(invoice)) this.wasAmeB.set(invoice, invoice.isAmeBSupport());
      replaceSupport(invoice, support);
      if (withThirdPaying) startThirdPaying(invoice);
      invoice.adriAmcSupportCheckingExecuted = true;
    }
  }

  /**
   * Under basic AME the AMO reimburses nothing. Qualifies the lines of the invoices that entered or left it, and
   * gives those whose AMO part is to be computed again, or that their new complementary splits.
   */
  applyAmeBChanges(): Invoice[] {
    const changed = [...this.wasAmeB.keys()];
    const crossed = changed.filter((invoice) => invoice.isAmeBSupport() !== this.wasAmeB.get(invoice));
    for (const invoice of crossed) invoice.applyAmeBQualifiers(invoice.isUnderAmeB());
    return crossed.length ? changed : changed.filter((invoice) => invoice.isSplitDueToComplementary());
  }

  /** An invoice with an answer of its own is reconciled in its turn. */
  private isFollowedBy(other: Invoice): boolean {
    const { Patient, AmcSupport } = this.invoice;
    if (other.isAlreadyInvoiced() || other.isInvoiceADRiQueryResult() || !isSame(Patient, other.Patient)) return false;
    return AmcSupport ? isSame(AmcSupport, other.AmcSupport) : lacksComplementary(other);
  }
}

/** It has none, and leaves something for one to pay. */
export const lacksComplementary = (invoice: Invoice): boolean =>
  !invoice.AmcSupport && invoice.RiskType !== RiskType.FreeCare && !invoice.isAmoParticipationFull();

/** CMU-C, AME and ACS in full third paying, where the patient advances nothing. */
export function callsForAmoThirdPaying(invoice: Invoice, support: Support): boolean {
  const specificity = support?.getAmcSpecificityInfos(invoice.getAmcRightsReferenceDate());
  return specificity != null && (specificity.isCmuC() || specificity.isAme() || specificity.isAcsTpi());
}

type Identified = { Id: string | null } | null | undefined;

const isSame = (first: Identified, second: Identified) => first === second || isSameId(first?.Id, second?.Id);

function replaceSupport(invoice: Invoice, shared: Support): void {
  const support = shared?.withAmoSupport(invoice.AmoSupport) ?? null;
  const isSameCover = support && invoice.AmcSupport?.isSameComplementary(support, invoice.getAmcRightsReferenceDate());
  invoice.setAmcSupport(support);
  invoice.SelectedConventionCompositeKey &&= support?.SelectedConventionCompositeKey ?? null;
  // The convention and the amounts were those of the former complementary.
  if (!isSameCover && invoice.AmcFlowType !== AmcFlowType.None) invoice.resetPhaseAmc();
}

function startThirdPaying(invoice: Invoice): void {
  invoice.setAmcThirdPaying(true);
  if (callsForAmoThirdPaying(invoice, invoice.getMergedAmcSupport())) invoice.setAmoThirdPaying(true);
}
