import { StsErrorCode } from "../../../codes/amcPhase/StsErrorCode.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { MessageBoxButtons } from "../../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import { ask } from "../../../invoicing/processing/ask.js";
import type { SuccessCallback } from "../../../invoicing/processing/InvoiceActionProcessor.js";
import { runInTurn, type Task } from "../../../invoicing/processing/runInTurn.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";
import { InvoiceAmcAmountPricingBySoft } from "../pricing/InvoiceAmcAmountPricingBySoft.js";
import { InvoiceAmcAmountPricingBySts } from "../pricing/InvoiceAmcAmountPricingBySts.js";
import type { PhaseAmcManager } from "./PhaseAmcManager.js";

/** By the engine's formulas, then by the STS, and by the STS once more where the card's formulas left acts out. */
export function priceInvoices(manager: PhaseAmcManager, invoices: readonly Invoice[], callback: SuccessCallback): void {
  const priceAgain: Task = (done) => {
    const incomplete = invoices.filter((invoice) => findUncoveredLines(invoice).length);
    for (const invoice of incomplete) dropCardFormulas(invoice);
    priceBySts(manager, incomplete, done);
  };
  runInTurn(
    [
      (done) => new InvoiceAmcAmountPricingBySoft(manager.invoiceContext, manager.mode).processInvoices(invoices, done),
      (done) => priceBySts(manager, invoices, done),
      priceAgain,
    ],
    callback,
  );
}

/** After the formula of one act has changed. The engine shows its result at once; the STS wait for the next phase. */
export function priceWithoutSts(manager: PhaseAmcManager, invoice: Invoice, then: () => void): void {
  if (invoice.isAmcPricingBySts() || !invoice.hasComplementary()) then();
  else new InvoiceAmcAmountPricingBySoft(manager.invoiceContext, manager.mode).processInvoices([invoice], then);
}

function priceBySts(manager: PhaseAmcManager, invoices: readonly Invoice[], callback: SuccessCallback): void {
  const confirm: Task = (done, resume) => {
    if (!manager.askConfirmationBeforeStsAmcPricing || !invoices.some(leavesChoice)) return done(true);
    ask(stsQuestion(), resume, { [DialogResult.Yes]: () => done(true), [DialogResult.No]: () => done(false) });
  };
  const pricing = new InvoiceAmcAmountPricingBySts(manager.invoiceContext, manager.mode);
  runInTurn([confirm, (done) => pricing.processInvoices(invoices, done)], callback);
}

/** Under a public scheme the formula is imposed, so there is nothing to confirm. */
function leavesChoice(invoice: Invoice): boolean {
  if (!invoice.isAmcPricingBySts() || !invoice.AmcSupport) return false;
  const scheme = invoice.getOpenAmcSpecificity(invoice.AmcSupport);
  return !(scheme?.isCmuC() || scheme?.isAme() || scheme?.isAcsTpi());
}

const stsQuestion = (): MessageBoxInfo =>
  new MessageBoxInfo(
    "Désirez-vous lancer le calcul de la part complémentaire par le Service SESAM-Vitale de Tarification Spécifique (STS) ?",
    "Lancer la tarification AMC par le STS ?",
    MessageBoxButtons.YesNo,
    MessageBoxIcon.Question,
  );

/** The lines to which the card's formulas (group 111) gave nothing, although they have an STS formula to go by. */
function findUncoveredLines(invoice: Invoice): InvoiceItem[] {
  if (!invoice.stsBuffer?.isGroup111()) return [];
  return invoice.InvoiceItems.filter(
    (line) =>
      !line.isAmoParticipationFull() &&
      !line.isAmcAmountTyped &&
      line.stsBuffer?.getAmcAmount() === 0 &&
      line.stsDiag?.getLevelStsErrorCode() === StsErrorCode.NoAmcThirdPaying &&
      line.amcFormula?.amcFormulaSts,
  );
}

function dropCardFormulas(invoice: Invoice): void {
  for (const line of findUncoveredLines(invoice)) invoice.removeAmcAmount(line, true);
  invoice.stsBuffer?.removeGroup111();
  if (!invoice.TotalAmcForcing) invoice.removeAmcAmount(null, true);
}
