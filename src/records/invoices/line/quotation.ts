import { FixedIncreaseCode } from "../../../codes/acts/FixedIncreaseCode.js";
import { QualifierCode } from "../../../codes/acts/QualifierCode.js";
import { Ratio } from "../../../codes/acts/Ratio.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { round } from "../../../foundation/texts/amounts.js";
import type { InvoiceItem } from "./InvoiceItem.js";

/** "2 AMI 1,5" */
export function toCotationExpression(this: InvoiceItem): string {
  return this.toCotationText(false, false, false);
}

/** "AMI 1/GR + Nuit" */
export function toCotationDescription(this: InvoiceItem): string {
  return this.toCotationText(false, true, true);
}

/** "PSTT (AMI 2)", as it was entered: saved answers know an act by it, whatever its rank has become. */
export function toCotationName(this: InvoiceItem): string {
  return quote(this, { quantity: this.OriginalQuantity, isHalved: false }, true, false);
}

const increaseText = chooseBy<string, string>(
  "svEnums.FixedIncreaseCode",
  { [FixedIncreaseCode.PublicHoliday]: " + Férié", [FixedIncreaseCode.Night]: " + Nuit" },
  "",
);

/** "/2" stands behind whichever of the quantity and the coefficient was halved, and "/GR" marks a free act. */
export function toCotationText(
  this: InvoiceItem,
  includeNgapName: boolean,
  includeFreeText: boolean,
  includeFixedIncrease: boolean,
): string {
  const invoiced = { quantity: this.InvoiceQuantity, isHalved: this.Ratio === Ratio.Half };
  const text = quote(this, invoiced, includeNgapName, includeFreeText);
  return includeFixedIncrease ? text + increaseText(this.IncreaseCode) : text;
}

function quote(
  line: InvoiceItem,
  { quantity, isHalved }: { quantity: number; isHalved: boolean },
  includeNgapName: boolean,
  includeFreeText: boolean,
): string {
  const hasCoefficient = !line.isSecondaryAllowance();
  const quantityRatio = quantity === 0 ? 1 : line.OriginalQuantity / quantity;
  // The invoiced coefficient doesn't tell: it is rounded to the cent, and a Covid supplement may be part of it.
  const coefficientRatio = hasCoefficient && isHalved && quantityRatio === 1 ? 2 : 1;
  const free = includeFreeText && line.QualifierCode === QualifierCode.ActeGratuit ? "GR" : "";

  const count = quantity > 1 ? `${quantity}${mark("/", quantityRatio)} ` : "";
  const entered = String(round(line.OriginalCoefficient, 2)).replace(".", ",");
  const coefficient = hasCoefficient ? ` ${entered}${mark("/", coefficientRatio, free)}` : "";
  const text = count + line.AllowanceCode + coefficient;
  if (!includeNgapName || !line.ngapName) return text;
  return `${line.ngapName}${mark(" / ", quantityRatio * coefficientRatio, free)} (${text})`;
}

function mark(separator: string, divisor: number, free = ""): string {
  const text = divisor > 1 ? String(divisor) : free;
  return text && separator + text;
}
