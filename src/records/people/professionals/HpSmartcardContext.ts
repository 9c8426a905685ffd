/*
 * Holds one practice situation of a card: where the professional works, under which invoicing
 * number, with which codes and signing rights. It is filled from a Group2 and its card, then
 * serves as the source for the groups that describe the situation or sign a lot. The invoicing
 * number and its key stay in separate fields, and are joined only on request. The remaining
 * methods turn the fields into texts for display.
 */
import { ConventionalCode } from "../../../codes/people/professionals/ConventionalCode.js";
import { PracticeMode, PracticeModeHelper } from "../../../codes/people/professionals/PracticeMode.js";
import { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { SpecialityCodeHelper } from "../../../codes/people/professionals/SpecialityCodeHelper.js";
import { toOuiNon } from "../../../foundation/dates/formatDate.js";
import { isTestNumber } from "../../../foundation/identifiers/Checker.js";
import { toBoolean, toInteger } from "../../../foundation/texts/conversions.js";
import { twoDigits } from "../../../foundation/texts/padding.js";
import { MedicalObject } from "../../core/MedicalObject.js";
import { Group2 } from "../../groups/cps/Group2.js";
import { Group7, Group87 } from "../../groups/lots/Group7_87.js";
import type { ConventionalContext } from "./ConventionalContext.js";
import type { HpSmartcard } from "./HpSmartcard.js";

/** One practice situation of a professional's card. */
export class HpSmartcardContext extends MedicalObject {
  LogicalContextNumber = 0;
  /**
   * These starting values hold until a group is loaded, which then overwrites them.
   */
  PracticeMode: PracticeMode = PracticeMode.Liberal;
  PracticeStatus = 0;
  PracticeSector = 0;
  StructureIdentifierType = 0;
  StructureIdentifier = "";
  StructureIdentifierKey = 0;
  StructureName = "";
  /** Without its key. */
  InvoicingNumber = "";
  InvoicingNumberKey = 0;
  SubstituteIdentifier = "";
  SubstituteIdentifierKey = 0;
  ConventionalCode: ConventionalCode = ConventionalCode.NotContracted;
  SpecialityCode: SpecialityCode = SpecialityCode.None;
  ZidCode = 0;
  ZikCode = 0;
  AgreementCode1 = 0;
  AgreementCode2 = 0;
  AgreementCode3 = 0;
  InvoiceSignatureAllowed: boolean | null = false;
  LotSignatureAllowed: boolean | null = false;

  /** The server stores the chosen situation under the identity of its card. */
  loadFromFsvGroup(group: Group2, card: HpSmartcard): void {
    // The context number is taken as it comes, with 0 when absent; the other numeric fields are
    // converted by toInteger.
    this.LogicalContextNumber = group.P01 ?? 0;
    this.PracticeMode = toInteger(group.P02);
    this.PracticeStatus = toInteger(group.P03);
    this.PracticeSector = toInteger(group.P04);
    this.StructureIdentifierType = toInteger(group.P05);
    this.StructureIdentifier = group.P06 ?? "";
    this.StructureIdentifierKey = toInteger(group.P07);
    this.StructureName = group.P08 ?? "";
    // The number and its key come from two positions of the group, so this field must not be
    // compared with the InvoicingNumber that a professional receives from the card, which includes
    // the key.
    this.InvoicingNumber = group.P09 ?? "";
    this.InvoicingNumberKey = toInteger(group.P10);
    this.SubstituteIdentifier = group.P11 ?? "";
    this.SubstituteIdentifierKey = toInteger(group.P12);
    this.ConventionalCode = toInteger(group.P13);
    this.SpecialityCode = toInteger(group.P14);
    this.ZidCode = toInteger(group.P15);
    this.ZikCode = toInteger(group.P16);
    this.AgreementCode1 = toInteger(group.P17);
    this.AgreementCode2 = toInteger(group.P18);
    this.AgreementCode3 = toInteger(group.P19);
    // An absent flag is converted from the text "null" instead of being passed as undefined. The
    // field admits null, so readers must test for true explicitly.
    this.InvoiceSignatureAllowed = toBoolean(group.P20 ?? "null");
    this.LotSignatureAllowed = toBoolean(group.P21 ?? "null");
    // The identity is copied at this moment, so the card must have its Id before the situation is
    // loaded.
    this.Id = card.Id;
  }

  /**
   * The conventional context comes from the caller because it may differ from this situation: for
   * a health centre, the professional's own codes are used instead.
   */
  toGroup2(conventionalContext: ConventionalContext): Group2 {
    const group = new Group2();
    group.loadFromDB(this, conventionalContext);
    return group;
  }

  /** Who signs a lot of FSE. */
  toGroup7(): Group7 {
    const group = new Group7();
    group.loadFromDB(this);
    return group;
  }

  /** Who signs a lot of DRE. */
  toGroup87(): Group87 {
    const group = new Group87();
    group.loadFromDB(this);
    return group;
  }

  /** With its key. */
  getInvoicingNumber(): string {
    // The two parts are joined as text, not added: 12345678 with the key 9 gives "123456789". Both
    // the professional filled from a card and the transmitter number take this form.
    return `${this.InvoicingNumber}${this.InvoicingNumberKey}`;
  }

  isTestCard(): boolean {
    // The test looks at the number without its key.
    return isTestNumber(this.InvoicingNumber);
  }

  uiIsInvoiceSignatureAllowed(): string {
    // Comparing with true makes both null and false read as a refusal.
    return toOuiNon(this.InvoiceSignatureAllowed === true);
  }

  uiIsLotSignatureAllowed(): string {
    return toOuiNon(this.LotSignatureAllowed === true);
  }

  uiGetInvoicingNumber(): string {
    return this.getInvoicingNumber();
  }

  uiGetPracticeModeText(): string {
    return PracticeModeHelper.toText(this.PracticeMode);
  }

  uiGetSpecialityText(): string {
    return SpecialityCodeHelper.toTextWithCode(this.SpecialityCode);
  }

  uiGetStructureName(): string {
    return this.StructureName;
  }

  uiGetInvoicingContextNumber(): string {
    // The number is written without decimals, so 1 gives "1".
    return Number(this.LogicalContextNumber).toFixed(0);
  }

  uiGetZikCode(): string {
    return twoDigits(this.ZikCode);
  }
}
