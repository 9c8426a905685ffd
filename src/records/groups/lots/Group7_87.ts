/*
 * Takes the signatory's invoicing number unchanged from their situation, and its key as field
 * text. The FSE and DRE classes differ only in their type, not in their content.
 */
import type { HpSmartcardContext } from "../../people/professionals/HpSmartcardContext.js";
import { FSVGroup } from "../core/FSVGroup.js";
import { getFsvFieldValueString } from "../formats/fsvFields.js";

/** Who signs a lot. */
export abstract class Group7_87 extends FSVGroup {
  P01: string | null = null;
  P02: string | null = null;

  loadFromDB(situation: HpSmartcardContext): void {
    this.P01 = situation.InvoicingNumber;
    this.P02 = getFsvFieldValueString(situation.InvoicingNumberKey);
  }
}

/** Of FSE. */
export class Group7 extends Group7_87 {}

/** Of DRE. */
export class Group87 extends Group7_87 {}
