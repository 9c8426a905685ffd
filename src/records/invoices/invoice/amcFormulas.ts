/*
 * Puts complementary formulas on an invoice or its lines, takes them off, and turns them into
 * amounts and display text. Setting and removing both go through `applyAmcFormula`, which keeps
 * the STS buffer, the diagnoses and the formula object in step; a null line there means the
 * invoice itself. Applying a formula computes no amount: `applyAmcFormulaAmount` does that for a
 * line afterwards, and leaves the totals to its caller.
 */
import { AmcFormulaApplyAction } from "../../../codes/amcPhase/AmcFormulaApplyAction.js";
import { StsModuleCode } from "../../../codes/amcPhase/StsModuleCode.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { getName } from "../../../foundation/enums/Enum.js";
import { toInteger } from "../../../foundation/texts/conversions.js";
import type { AmcFormula } from "../../amc/formulas/AmcFormula.js";
import { findCommonFormulas } from "../../groups/sts/findCommonFormulas.js";
import { putGroup } from "../groupWriting/assembling.js";
import type { InvoiceObject } from "../InvoiceObject.js";
import type { InvoiceItem } from "../line/InvoiceItem.js";
import type { Invoice } from "./Invoice.js";

/** An STS formula goes into the buffer, and answers the diagnoses that asked for one. */
export function applyAmcFormula(
  this: Invoice,
  formula: AmcFormula | null,
  line: InvoiceItem | null,
  resetSts: boolean,
): void {
  // A null formula counts as not for the STS, so a removal also drops groups 3715 and 3725 below.
  const isForSts = formula?.amcFormulaSts === true;
  // The buffer is optional. Without one, the formula is still stored on its target.
  if (line?.stsBuffer) {
    putGroup(line.stsBuffer, "G3710", formula?.toGroup3710(line.LineNumber));
    if (!isForSts) line.stsBuffer.removeGroup(3715);
  } else if (!line && this.stsBuffer) {
    putGroup(this.stsBuffer, "G3720", formula?.toGroup3720());
    if (!isForSts) this.stsBuffer.removeGroup(3725);
  }
  if (isForSts) {
    // A line's formula clears the diagnosis at both levels, its own and the invoice's.
    if (line) this.removeStsDiag(line);
    this.removeStsDiag();
  }
  setFormula(line ?? this, formula);
  // A typed amount would take precedence over the new formula in `applyAmcFormulaAmount`. A
  // removal leaves the mark alone.
  if (line && formula) line.setAmcAmountTyped(false);
  if (resetSts) this.resetStsPricingExecution();
}

/**
 * The separate formula fields are cleared even when a formula is given, so the object alone
 * describes it from here on.
 */
function setFormula(target: InvoiceObject, formula: AmcFormula | null): void {
  target.amcFormula = formula;
  target.AmcFormulaSts = false;
  target.AmcFormulaCode = "";
  target.AmcFormulaExpression = "";
  target.AmcFormulaParams = "";
  target.AmcFormulaText = "";
}

export function removeAmcFormula(this: Invoice, line: InvoiceItem | null, resetSts: boolean): void {
  this.applyAmcFormula(null, line, resetSts);
}

export function removeInvoiceItemsAmcFormula(this: Invoice): void {
  for (const line of this.InvoiceItems) this.removeAmcFormula(line, true);
}

/**
 * A null among the targets stands for the invoice. `OnCurrentItem` without a reference line
 * therefore sets the invoice's own formula, and `OnAllItems` ignores the reference line.
 */
const targetsOf = chooseBy<AmcFormulaApplyAction, readonly (InvoiceItem | null)[], [Invoice, InvoiceItem | null]>(
  "svEnums.AmcFormulaApplyAction",
  {
    [AmcFormulaApplyAction.OnAllItems]: (invoice) => invoice.InvoiceItems,
    [AmcFormulaApplyAction.OnCurrentItem]: (_, line) => [line],
  },
);

export function applyAmcFormulaOnInvoiceItems(
  this: Invoice,
  referenceLine: InvoiceItem | null,
  formula: AmcFormula | null,
  action: AmcFormulaApplyAction,
): void {
  for (const line of targetsOf(action, this, referenceLine)) this.applyAmcFormula(formula, line, true);
  // A new formula replaces any amount set on the invoice as a whole, and the lines get back the
  // forcing codes they had before a forced total. The calls above have already reset the STS
  // pricing, hence false.
  if (formula) this.removeAmcAmount(null, false);
}

/** A support that stores no formula takes off those of the lines. */
export function applyAmcSupportFormulaOnInvoiceItems(this: Invoice): void {
  // Without a support the lines keep their formulas, unlike with a support that stores none.
  if (!this.AmcSupport) return;
  const formula = this.AmcSupport.AmcSupportFormula?.toAmcFormula() ?? null;
  this.applyAmcFormulaOnInvoiceItems(null, formula, AmcFormulaApplyAction.OnAllItems);
}

/** Recomputes no total. In an electronic claim, every amount that doesn't come from the STS is declared as forced. */
export function applyAmcFormulaAmount(this: Invoice, line: InvoiceItem, pmssAmount: number): void {
  if (!line.amcFormula) return;
  const amount = line.isAmcAmountTyped ? line.TotalAmc : line.amcFormula.calculateAmcAmount(line, pmssAmount);
  // The amount is rounded and capped here: on a line of 12.60 with 7.56 from the AMO, a result of
  // 15 becomes 5.04. The STS pricing state is left as it is.
  this.setAmcAmount(amount, this.isElectronicAmcFlow(), line, false);
  line.updatePatientAmount(this);
}

export function isAnyAmcFormulaOnInvoiceItems(this: Invoice): boolean {
  return this.InvoiceItems.some((line) => line.amcFormula != null);
}

/** The formulas that the STS offer for the invoice as a whole. */
export function getInvoiceStsAmcFormulas(this: Invoice): AmcFormula[] | null {
  return this.stsBuffer?.getInvoiceStsAmcFormulas() ?? null;
}

/** The formulas that the STS offer for every line for which they offer any, each once. */
export function getInvoiceItemsCommonStsAmcFormulas(this: Invoice): AmcFormula[] | null {
  const common = findCommonFormulas(this.InvoiceItems.map((line) => line.getStsAmcFormulas()));
  // The set drops repeats of the same object. A null, for nothing in common, passes through.
  return common && [...new Set(common)];
}

/** How the complementary part was computed, for the list of invoices. */
export function getAmcFormulaInfos(this: Invoice, line: InvoiceItem | null = null): string {
  if (this.isAmoParticipationFull()) return "";
  const formula = (line ?? this).amcFormula?.getFormulaInfos() ?? "";
  if (!this.StsIdentifier) return formula;
  // The version is a whole number of hundredths: "0512" becomes 5.12.
  const version = this.StsVersion ? ` version ${(toInteger(this.StsVersion) / 100).toFixed(2)}` : "";
  // An identifier without a known name is shown as it is.
  const module = `Module de Tarification STS-${getName(StsModuleCode, this.StsIdentifier) ?? this.StsIdentifier}${version}`;
  return formula
    ? `${formula}<br />(Calcul effectué par le ${module})`
    : `Part complémentaire calculée par le ${module}`;
}
