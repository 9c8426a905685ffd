import { AmcThirdPayingAgreement } from "../../../codes/amc/AmcThirdPayingAgreement.js";
import { StsDiaLevel } from "../../../codes/amcPhase/StsDiaLevel.js";
import { StsErrorCode } from "../../../codes/amcPhase/StsErrorCode.js";
import { ForcageIndic4 } from "../../../codes/invoices/ForcageIndic4.js";
import { ReimbursementScope } from "../../../codes/invoices/ReimbursementScope.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { toInteger } from "../../../foundation/texts/conversions.js";
import type { AmcFormula } from "../../amc/formulas/AmcFormula.js";
import type { Invoice } from "../../invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../invoices/line/InvoiceItem.js";
import { readAmount } from "../items/amountFields.js";
import type { Group3715or3725 } from "./Group3715or3725.js";
import type { Group3750 } from "./Group3750.js";
import type { GroupSTSWithParam } from "./GroupSTSWithParam.js";
import type { STSAssistanceContent } from "./STSAssistanceContent.js";
import { STSDiagnosis } from "./STSDiagnosis.js";

/** What an invoice and its lines take from an answer of the STS. */

/**
 * Makes this answer the invoice's buffer, and each of its line groups that of a line. A call for one line says
 * nothing new about the others, which keep their diagnoses.
 */
export function transferStsOutputToInvoice(
  this: STSAssistanceContent,
  invoice: Invoice,
  askedItem?: InvoiceItem | null,
): void {
  // All lines are matched first: an answer is taken whole or not at all.
  const pairs = invoice.InvoiceItems.map((item, i) => {
    const group = this.G16X0?.[i];
    if (group && toInteger(group.P01) === item.LineNumber) return { item, group };
    throw new InvalidOperationException("Les N° de prestations ne correspondent pas");
  });
  invoice.stsDiag = toDiagnosis(this.G3750);
  invoice.savedStsDiag = invoice.stsDiag;
  invoice.stsBuffer = this;
  for (const { item, group } of pairs) {
    const wasAsked = !askedItem || askedItem.LineNumber === item.LineNumber;
    item.stsDiag = toDiagnosis(group.G3750) ?? (wasAsked ? null : item.stsDiag);
    item.savedStsDiag = item.stsDiag;
    item.stsBuffer = group;
  }
}

/** After an assistance, which prices nothing for good. */
export function updateInvoiceWithStsHelp(this: STSAssistanceContent, invoice: Invoice): void {
  if (blocks(updateInvoice(invoice))) invoice.resetStsPricingExecution();
}

export function updateInvoiceWithStsPricing(this: STSAssistanceContent, invoice: Invoice): void {
  if (blocks(updateInvoice(invoice))) invoice.resetStsPricingExecution();
  else invoice.setStsPricingExecution();
}

const toDiagnosis = (groups: Group3750[] | null | undefined) => (groups?.length ? new STSDiagnosis(groups) : null);

const blocks = (diagnosis: STSDiagnosis | null | undefined): boolean =>
  (diagnosis?.level ?? StsDiaLevel.None) >= StsDiaLevel.Blocking;

const toFormula = (formula?: GroupSTSWithParam | null, label?: Group3715or3725 | null): AmcFormula | null =>
  formula?.toAmcFormula(label) ?? label?.toAmcFormula() ?? null;

/** Gives the diagnosis that decides whether the pricing is done. */
function updateInvoice(invoice: Invoice): STSDiagnosis | null | undefined {
  const buffer = invoice.stsBuffer;
  // Before the lines, since what the patient pays for them depends on it.
  const hasThirdPayingChanged = buffer ? takeAmcThirdPaying(invoice, buffer) : false;
  for (const item of invoice.InvoiceItems) {
    // An amount beside a refusal isn't taken, and mustn't go back to the STS as if it had been typed.
    if (blocks(invoice.stsDiag) || blocks(item.stsDiag)) item.stsBuffer?.setAmcAmount(item.getAmcAmountForSts());
    else takeLineAmount(item, invoice);
    takeLineForcing(item);
  }
  invoice.updateAmcForcingOfLines();
  if (!buffer) return null;

  const isBlocked = blocks(invoice.stsDiag);
  const isOffThirdPaying = isBlocked && invoice.stsDiag?.getLevelStsErrorCode() === StsErrorCode.OffThirdPayingInvoice;
  if (hasThirdPayingChanged || isOffThirdPaying) {
    for (const item of invoice.InvoiceItems) item.updatePatientAmount(invoice);
  }
  // A typed total stands, whatever they answer.
  if (invoice.TotalAmcForcing) buffer.setAmcAmount(invoice.TotalAmc, invoice.TotalAmcMax);
  else if (isBlocked) buffer.setAmcAmount(null, null);
  const hasNewTotals = !isBlocked && takeTotals(invoice, buffer);
  if (hasNewTotals || hasThirdPayingChanged) invoice.updatePatientAmount();
  if (buffer.G1450) {
    invoice.StsIdentifier = buffer.G1450.P01 ?? "";
    invoice.StsVersion = buffer.G1450.P02 ?? "";
  }
  return isBlocked ? invoice.stsDiag : invoice.getInvoiceItemsHighestLevelStsDiag();
}

/** The frame says it for an FSE, and the insurer's zone 2 for a DRE. Answers whether it changed. */
function takeAmcThirdPaying(invoice: Invoice, { G1410, G1321 }: STSAssistanceContent): boolean {
  const frame = G1410?.getReimbursementScope();
  const service = G1321?.P05?.charAt(2);
  if (!frame && !service) return false;
  const wasThirdPaying = invoice.AmcPayingThird === true;
  invoice.AmcPayingThird =
    frame === ReimbursementScope.TpAmoAmc ||
    frame === ReimbursementScope.TpAmc ||
    service === AmcThirdPayingAgreement.ThirdPaying;
  return invoice.AmcPayingThird !== wasThirdPaying;
}

/** A line that the STS have priced comes with its display tops. They don't repeat the texts of a known formula. */
function takeLineAmount(item: InvoiceItem, invoice: Invoice): void {
  const group = item.stsBuffer;
  const amount = group?.G3790?.P01 ? group.getAmcAmount() : null;
  if (!group || amount === null) return;
  item.TotalAmc = amount;
  item.updatePatientAmount(invoice);
  const formula = toFormula(group.G3710, group.G3715);
  if (formula && item.amcFormula && formula.Code === item.amcFormula.Code) {
    formula.Expression ||= item.amcFormula.Expression;
    formula.Text ||= item.amcFormula.Text;
  }
  item.amcFormula = formula;
}

function takeLineForcing(item: InvoiceItem): void {
  const code = item.stsBuffer?.G2010?.getForcingCode();
  if (code === undefined) return;
  item.setAmcForcing_4(code);
  item.TotalAmcForcing = code !== ForcageIndic4.None;
}

/** Answers whether the buffer has any. */
function takeTotals(invoice: Invoice, { G1910, G3720, G3725 }: STSAssistanceContent): boolean {
  if (!G1910) return false;
  invoice.TotalAmc = readAmount(G1910.P05) ?? 0;
  invoice.TotalAmcMax = readAmount(G1910.P06) ?? 0;
  invoice.amcFormula = toFormula(G3720, G3725);
  return true;
}
