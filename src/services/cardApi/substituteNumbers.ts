import { singleOrDefault } from "../../foundation/lists/elements.js";
import { isInteger } from "../../foundation/texts/conversions.js";
import type { Group66 } from "../../records/groups/reader/Group66.js";
import type { IdentifierTlaResult } from "../../records/groups/reader/IdentifierTlaResult.js";
import type { Hp } from "../../records/people/professionals/Hp.js";

/** The situations of a portable reader whose invoicing number holds a letter: they come from a substitute's card. */
export const substituteSituations = (identification: IdentifierTlaResult): Group66[] =>
  identification.Data?.G65?.[0]?.G66?.filter(({ P01 }) => !isInteger(P01 ?? "")) ?? [];

/** Gives a situation the invoicing number that the practice has recorded for the substitute, if it knows the card. */
export function correctInvoicingNumber(situation: Group66, professionals: readonly Hp[]): void {
  const holdsCard = ({ HpSmartcard }: Hp) => {
    const context = HpSmartcard?.HpSmartcardContext;
    return (
      !!context &&
      `${context.SubstituteIdentifier}${context.SubstituteIdentifierKey}` === situation.getInvoicingNumber()
    );
  };
  const invoicingNumber = singleOrDefault(professionals, null, holdsCard)?.InvoicingNumber;
  if (!invoicingNumber) return;
  situation.P01 = invoicingNumber.slice(0, -1);
  situation.P02 = invoicingNumber.slice(-1);
}
