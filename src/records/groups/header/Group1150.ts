/*
 * Identifies the substitute from their own card and the situation chosen on it, as group 1120 does
 * for the titular, but with the signature indicator in place of the conventional codes.
 */
import { eSignatureIndicator } from "../../../codes/invoices/eSignatureIndicator.js";
import type { Hp } from "../../people/professionals/Hp.js";
import { FSVGroup } from "../core/FSVGroup.js";
import { getFsvFieldValueString } from "../formats/fsvFields.js";
import { requireCard } from "./requireCard.js";

/** The substitute who signs an invoice with their own card. */
export class Group1150 extends FSVGroup {
  P01: string | null = null;
  P02: string | null = null;
  P03: string | null = null;
  P04: string | null = null;
  P05: string | null = null;

  loadFromDB(substitute: Hp): void {
    const { card, situation } = requireCard(substitute);
    this.P01 = situation.InvoicingNumber;
    this.P02 = getFsvFieldValueString(situation.InvoicingNumberKey);
    this.P03 = card.LastName;
    this.P04 = card.FirstName;
    // The value is fixed, so this group must be loaded only when the substitute really signs.
    this.P05 = eSignatureIndicator.SignedBySubstitute;
  }
}
