import { AllowanceCode } from "../../codes/acts/AllowanceCode.js";
import { ArgumentNullException } from "../../foundation/exceptions/ArgumentNullException.js";
import { single } from "../../foundation/lists/elements.js";
import { groupBy } from "../../foundation/lists/groupBy.js";
import { max, sum } from "../../foundation/lists/ordering.js";
import { round } from "../../foundation/texts/amounts.js";

/** How an act is quoted: "2 AIS 3" is twice the code AIS at coefficient 3. */
export interface Cotation {
  readonly quantity: number | null | undefined;
  readonly allowanceCode?: string | null;
  readonly coefficient?: number | null;
  /** Repetitions within one visit. */
  readonly counting?: number | null;
  readonly ngapName?: string | null;
  /** The fee of an act outside the nomenclature (HN). */
  readonly excessAmount?: number | null;
}

/** A care act; its quantity and coefficient depend on the date. */
export interface QuotedCare {
  readonly AllowanceCode?: string | null;
  readonly Counting?: number | null;
  readonly ExcessAmount?: number | null;
  readonly ngapName?: string | null;
  getCareInfo(date?: Date | null): { readonly Quantity?: number | null; readonly Coefficient?: number | null };
}

interface QuotedTreatment {
  readonly TreatmentCares?: readonly QuotedCare[] | null;
  getCareInfoRefDate(): Date | null;
}

const withComma = (number: string | number) => String(number).replace(".", ",");

export const getExcessAmountText = (amount: number): string =>
  `${Number.isInteger(amount) ? amount : withComma(round(amount, 2).toFixed(2))} €`;

/** The text that names an act to the user: "NUR1 (2 AIS 3)". The date only counts for a care act. */
export function getCotationName(act: Cotation | QuotedCare | null | undefined, date?: Date | null): string {
  if (!act) throw new ArgumentNullException("withCotationMembers");
  return toText("quantity" in act ? act : toCotation(act, date));
}

/** The acts of a prior agreement (EP), those of one code and coefficient taken together. */
export function getEPCotationName(cares: readonly QuotedCare[], treatments: readonly QuotedTreatment[]): string {
  const cotations = cares.map((care) => {
    const treatment = single(treatments, ({ TreatmentCares }) => TreatmentCares?.includes(care) === true);
    return toCotation(care, treatment.getCareInfoRefDate());
  });
  return groupBy(cotations, ({ allowanceCode, coefficient }) => `${allowanceCode} ${coefficient}`)
    .map(({ items }) =>
      toText({
        ...items[0],
        quantity: sum(items, ({ quantity }) => quantity),
        counting: max(items, ({ counting }) => counting),
        ngapName: items
          .map(({ ngapName }) => ngapName ?? "")
          .sort()
          .join("+"),
        excessAmount: null,
      }),
    )
    .join(" & ");
}

/** The insurers round at each step, so the order matters: 2 × (2.5 × 3.15) is 15.76, not 15.75. */
export function getCotationPrice(
  quantity: number,
  allowancePrice: number,
  coefficient: number,
  fixedIncreasePrice = 0,
  counting = 1,
): number {
  const quantityPrice = round(quantity * round(coefficient * allowancePrice, 2), 2);
  return round(counting * (fixedIncreasePrice + quantityPrice), 2);
}

function toCotation(care: QuotedCare, date?: Date | null): Cotation {
  const { Quantity, Coefficient } = care.getCareInfo(date);
  return {
    quantity: Quantity,
    allowanceCode: care.AllowanceCode,
    coefficient: Coefficient,
    counting: care.Counting,
    ngapName: care.ngapName,
    excessAmount: care.ExcessAmount,
  };
}

function toText({ quantity, allowanceCode, coefficient, counting, ngapName, excessAmount }: Cotation): string {
  const isHn = allowanceCode === AllowanceCode.HN;
  const fee = isHn && excessAmount != null ? ` à ${getExcessAmountText(excessAmount)}` : "";
  const times = (counting ?? 1) > 1 ? `${counting} x ` : "";
  const quantityText = (quantity ?? 1) > 1 ? `${quantity} ` : "";
  const coefficientText = isHn && (coefficient ?? 1) === 1 ? "" : ` ${withComma(coefficient ?? 0)}`;
  const act = `${quantityText}${allowanceCode ?? ""}${coefficientText}${fee}`;
  const quotation = times ? `${times}(${act})` : act;
  return ngapName ? `${times}${ngapName}${fee} (${quotation})` : quotation;
}
