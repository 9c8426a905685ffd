/*
 * Fills the fields on the titular professional from the card, its chosen situation and the
 * conventional context, and puts the number and speciality back on an invoice that is read. The
 * two directions are not symmetrical: names, agreements and practice condition are written but not
 * read back.
 */
import { CategoryCodeHelper } from "../../../codes/people/professionals/CategoryCodeHelper.js";
import { PracticeMode, PracticeModeHelper } from "../../../codes/people/professionals/PracticeMode.js";
import { splitRppsNumber } from "../../../foundation/identifiers/splitRppsNumber.js";
import { toInteger } from "../../../foundation/texts/conversions.js";
import { engine } from "../../../shared.js";
import type { Invoice } from "../../invoices/invoice/Invoice.js";
import type { Hp } from "../../people/professionals/Hp.js";
import { FSVGroup } from "../core/FSVGroup.js";
import { getFsvFieldValueString } from "../formats/fsvFields.js";
import { requireCard } from "./requireCard.js";

/** The titular professional of an invoice. `loadFromDB` tells what each field holds. */
export class Group1120 extends FSVGroup {
  P01: string | null = null;
  P02: string | null = null;
  P03: string | null = null;
  P04: string | null = null;
  P05: string | null = null;
  P06: string | null = null;
  P07: string | null = null;
  P08: string | null = null;
  P09: string | null = null;
  P10: string | null = null;
  P11: string | null = null;
  P12: string | null = null;
  P13: string | null = null;
  P14: string | null = null;

  loadFromDB(hp: Hp): void {
    const { card, situation } = requireCard(hp);
    // The speciality and the codes beside it come from this context, while the invoicing number
    // and agreements come from the card's situation.
    const convention = hp.getConventionalContext();
    // The card of a health centre tells how its employee practises, not the centre.
    const practiceMode = CategoryCodeHelper.isHealthCenter(hp) ? hp.PracticeMode : situation.PracticeMode;
    this.P01 = situation.InvoicingNumber;
    // Without a width nothing is padded, but a missing value still throws, so an incomplete
    // situation stops the loading here.
    this.P02 = getFsvFieldValueString(situation.InvoicingNumberKey);
    this.P03 = card.LastName;
    this.P04 = card.FirstName;
    this.P05 = getFsvFieldValueString(convention.ConventionalCode);
    this.P06 = getFsvFieldValueString(convention.SpecialityCode);
    this.P07 = getFsvFieldValueString(convention.ZidCode);
    // The width of 2 puts a zero before a one-digit number: 1 becomes "01".
    this.P08 = getFsvFieldValueString(convention.ZikCode, 2);
    this.P09 = getFsvFieldValueString(situation.AgreementCode1);
    this.P10 = getFsvFieldValueString(situation.AgreementCode2);
    this.P11 = getFsvFieldValueString(situation.AgreementCode3);
    this.P12 = PracticeModeHelper.toPracticeCondition(practiceMode ?? PracticeMode.None);
    // The card's RPPS number goes first; the professional's record is asked only when the card has
    // none.
    [this.P13, this.P14] = splitRppsNumber(card.isRppsNumber() ? card.getRppsNumber() : (hp.RppsNumber ?? ""));
  }

  completeInvoice(invoice: Invoice): void {
    invoice.Hp ??= new engine.Hp();
    // Without an invoicing number the professional stays as they were, and the speciality isn't
    // read either.
    if (!this.P01) return;
    // The key goes straight after the number: "75612345" and "1" give "756123451".
    invoice.Hp.InvoicingNumber = this.P01 + (this.P02 ?? "");
    if (this.P06) invoice.Hp.SpecialityCode = toInteger(this.P06);
  }
}
