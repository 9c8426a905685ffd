import { FixedIncreaseCode } from "../../../codes/acts/FixedIncreaseCode.js";
import { QualifierCode } from "../../../codes/acts/QualifierCode.js";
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
  const entered = { InvoiceQuantity: this.OriginalQuantity, InvoiceCoefficient: this.OriginalCoefficient };
  return quote(this, entered, true, false);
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
  const text = quote(this, this, includeNgapName, includeFreeText);
  return includeFixedIncrease ? text + increaseText(this.IncreaseCode) : text;
}

function quote(
  line: InvoiceItem,
  { InvoiceQuantity, InvoiceCoefficient }: Pick<InvoiceItem, "InvoiceQuantity" | "InvoiceCoefficient">,
  includeNgapName: boolean,
  includeFreeText: boolean,
): string {
  const hasCoefficient = !line.isSecondaryAllowance();
  const quantityRatio = divisorOf(line.OriginalQuantity, InvoiceQuantity);
  const coefficientRatio = hasCoefficient ? divisorOf(line.OriginalCoefficient, InvoiceCoefficient) : 1;
  const free = includeFreeText && line.QualifierCode === QualifierCode.ActeGratuit ? "GR" : "";

  const quantity = InvoiceQuantity > 1 ? `${InvoiceQuantity}${mark("/", quantityRatio)} ` : "";
  const entered = String(round(line.OriginalCoefficient, 2)).replace(".", ",");
  const coefficient = hasCoefficient ? ` ${entered}${mark("/", coefficientRatio, free)}` : "";
  const text = quantity + line.AllowanceCode + coefficient;
  if (!includeNgapName || !line.ngapName) return text;
  return `${line.ngapName}${mark(" / ", quantityRatio * coefficientRatio, free)} (${text})`;
}

const divisorOf = (entered: number, invoiced: number) => (invoiced === 0 ? 1 : entered / invoiced);

function mark(separator: string, divisor: number, free = ""): string {
  const text = divisor > 1 ? String(divisor) : free;
  return text && separator + text;
}
