import { AmcManagementType } from "../../../codes/amc/AmcManagementType.js";
import { AmcSupportContentType } from "../../../codes/amc/AmcSupportContentType.js";
import { AmcConventionSelectionAction } from "../../../codes/amcPhase/AmcConventionSelectionAction.js";
import { RiskType } from "../../../codes/amo/RiskType.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import type { AmcSupportBase } from "../../../records/amc/support/AmcSupportBase.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";

type Decision = (invoice: Invoice) => void;
type Rule = readonly [holds: (invoice: Invoice, support: AmcSupportBase) => boolean, decision: Decision];

const sendNothing: Decision = (invoice) =>
  invoice.applyAmcConventionSelectionAction(AmcConventionSelectionAction.NoAmcFlow);

const claimOnPaper: Decision = (invoice) =>
  invoice.applyAmcConventionSelectionAction(AmcConventionSelectionAction.ActivateDrp);

/** The STS don't price a paper invoice, so only a formula of the engine's own can serve. */
const claimOnPaperWithFormula: Decision = (invoice) => {
  claimOnPaper(invoice);
  const formula = invoice.AmcSupport?.AmcSupportFormula;
  if (formula && !formula.StsFormula) invoice.applyAmcSupportFormulaOnInvoiceItems();
};

/** The only decision that leaves the flow open. */
const turnToPaper: Decision = (invoice) => invoice.setRealSecureType(SecureType.Paper);

const isPaper = (invoice: Invoice) => invoice.realSecureType === SecureType.Paper;
const isFreeCare = (invoice: Invoice) => invoice.RiskType === RiskType.FreeCare;

const areRightsClosed = (invoice: Invoice, support: AmcSupportBase) =>
  !invoice.amcRightsForcing && !support.isRightsOpened(invoice.getAmcRightsReferenceDate());

const needsThirdPaying = (support: AmcSupportBase) =>
  support.isSingleManagement() ||
  support.getComputedManagementType() === AmcManagementType.AttestationRequiredElseNoAmc;

/** The first that holds decides. */
const rules: readonly Rule[] = [
  [(invoice) => invoice.isAmoParticipationFull(), sendNothing],
  [(_, support) => support.ContentType === AmcSupportContentType.NoAmc, sendNothing],
  [(invoice, support) => isPaper(invoice) && !invoice.AmcPayingThird && support.isSeparateManagement(), sendNothing],
  [(invoice) => isPaper(invoice) && invoice.AmcPayingThird, claimOnPaperWithFormula],
  // The coverage agreement comes from another insurer than the one that an electronic claim would reach.
  [
    (invoice, support) => !isPaper(invoice) && support.PecResponsePresentation && !support.PecResponseByThisAmc,
    turnToPaper,
  ],
  [(invoice, support) => invoice.AmcPayingThird && areRightsClosed(invoice, support), sendNothing],
  [(invoice, support) => !invoice.AmcPayingThird && needsThirdPaying(support), sendNothing],
  [(invoice) => isFreeCare(invoice) && invoice.AmcPayingThird, claimOnPaper],
  [isFreeCare, sendNothing],
];

/** What the invoice itself imposes on its complementary part; null where that depends on a convention. */
export function findImposedDecision(invoice: Invoice): Decision | null {
  const support = invoice.getMergedAmcSupport();
  if (!support) return sendNothing;
  return rules.find(([holds]) => holds(invoice, support))?.[1] ?? null;
}
