import * as Strings from "../../../foundation/texts/Strings.js";

/** The birth line of the invoicing screens. The NIR is the insured person's, so it doesn't tell the patient's sex. */
export function getInvoicingBirthdayInfosText(
  birthday: string | null | undefined,
  birthRank: number | null | undefined,
): string {
  if (Strings.isNullOrWhiteSpace(birthday)) return "";
  return birthRank == null ? `Né(e) le ${birthday}` : `Né(e) le ${birthday} (rang ${birthRank})`;
}
