import { engine } from "../../../shared.js";
import type { ConventionalContext } from "../../people/professionals/ConventionalContext.js";
import type { HpSmartcard } from "../../people/professionals/HpSmartcard.js";
import type { HpSmartcardContext } from "../../people/professionals/HpSmartcardContext.js";
import { describedGroup } from "../formats/describedGroup.js";
import { toOptionalField } from "../formats/fsvFields.js";

/** A situation in which the holder of a CPS invoices. `loadFromDB` tells what each field holds. */
export class Group2 extends describedGroup("Situation du PS", {}) {
  /** The only field that travels as a number. */
  P01: number | null = 0;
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
  P15: string | null = null;
  P16: string | null = null;
  P17: string | null = null;
  P18: string | null = null;
  P19: string | null = null;
  P20: string | null = null;
  P21: string | null = null;

  /** With its key. */
  getInvoicingNumber(): string {
    return `${this.P09 ?? ""}${this.P10 ?? ""}`;
  }

  toHpSmartcardContext(card: HpSmartcard): HpSmartcardContext {
    const situation = new engine.HpSmartcardContext();
    situation.loadFromFsvGroup(this, card);
    return situation;
  }

  loadFromDB(situation: HpSmartcardContext, convention: ConventionalContext): void {
    this.P01 = situation.LogicalContextNumber;
    this.P02 = toOptionalField(situation.PracticeMode, 2);
    this.P03 = toOptionalField(situation.PracticeStatus, 3);
    this.P04 = toOptionalField(situation.PracticeSector, 2);
    this.P05 = toOptionalField(situation.StructureIdentifierType);
    this.P06 = situation.StructureIdentifier;
    this.P07 = toOptionalField(situation.StructureIdentifierKey);
    this.P08 = situation.StructureName;
    this.P09 = situation.InvoicingNumber;
    this.P10 = toOptionalField(situation.InvoicingNumberKey);
    this.P11 = situation.SubstituteIdentifier;
    this.P12 = toOptionalField(situation.SubstituteIdentifierKey);
    this.P13 = toOptionalField(convention.ConventionalCode);
    this.P14 = toOptionalField(convention.SpecialityCode, 2);
    this.P15 = toOptionalField(convention.ZidCode, 2);
    this.P16 = toOptionalField(convention.ZikCode, 2);
    this.P17 = toOptionalField(situation.AgreementCode1);
    this.P18 = toOptionalField(situation.AgreementCode2);
    this.P19 = toOptionalField(situation.AgreementCode3);
    this.P20 = situation.InvoiceSignatureAllowed ? "1" : "0";
    this.P21 = situation.LotSignatureAllowed ? "1" : "0";
  }
}
