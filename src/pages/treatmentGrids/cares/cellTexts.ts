import { escapeText } from "../../../foundation/texts/escapeText.js";
import type { TreatmentCare } from "../../../records/prescriptions/cares/TreatmentCare.js";

/** Empty until the care has a quotation. */
export function actText(care: TreatmentCare, date: Date): string {
  if (care.getNullableCareInfo(date)?.Quantity == null) return "";
  return care.ngap ? care.ngap.getNgapName() : care.toCotationName(date);
}

/** The classes of the three parts of a quotation, which are lined up across the rows, and the margins of each. */
export const quotationParts = { "cot-quantity": "0 4px 0 0", "cot-key": "0", "cot-coeff": "0 0 0 4px" } as const;

export function quotationMarkup(care: TreatmentCare, date: Date): string {
  const info = care.AllowanceCode ? care.getNullableCareInfo(date) : null;
  const quantity = info?.Quantity == null || info.Quantity === 1 ? "" : info.Quantity;
  const coefficient = String(info?.Coefficient ?? "").replace(".", ",");
  return (
    `<span class="cot-quantity" style="margin-right: ${quantity === "" ? 0 : 4}px;">${quantity}</span>` +
    `<span class="cot-key">${escapeText(care.AllowanceCode)}</span>` +
    `<span class="cot-coeff" style="margin-left: 5px;">${coefficient}</span>`
  );
}

export const excessAmountText = (care: TreatmentCare): string =>
  care.getExcessAmountText() && `${care.getExcessAmountText()} €`;
