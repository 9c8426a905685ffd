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
  return quote(this, this.OriginalQuantity, false, true, false);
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
  const text = quote(this, this.InvoiceQuantity, this.Ratio === Ratio.Half, includeNgapName, includeFreeText);
  return includeFixedIncrease ? text + increaseText(this.IncreaseCode) : text;
}

function quote(
  line: InvoiceItem,
  invoicedQuantity: number,
  isHalved: boolean,
  includeNgapName: boolean,
  includeFreeText: boolean,
): string {
  const hasCoefficient = !line.isSecondaryAllowance();
  const quantityRatio = invoicedQuantity === 0 ? 1 : line.OriginalQuantity / invoicedQuantity;
  // The invoiced coefficient doesn't tell: it is rounded to the cent, and a Covid supplement may be part of it.
  const coefficientRatio = hasCoefficient && isHalved && quantityRatio === 1 ? 2 : 1;
  const free = includeFreeText && line.QualifierCode === QualifierCode.ActeGratuit ? "GR" : "";

  const quantity = invoicedQuantity > 1 ? `${invoicedQuantity}${mark("/", quantityRatio)} ` : "";
  const entered = String(round(line.OriginalCoefficient, 2)).replace(".", ",");
  const coefficient = hasCoefficient ? ` ${entered}${mark("/", coefficientRatio, free)}` : "";
  const text = quantity + line.AllowanceCode + coefficient;
  if (!includeNgapName || !line.ngapName) return text;
  return `${line.ngapName}${mark(" / ", quantityRatio * coefficientRatio, free)} (${text})`;
}

function mark(separator: string, divisor: number, free = ""): string {
  const text = divisor > 1 ? String(divisor) : free;
  return text && separator + text;
}
