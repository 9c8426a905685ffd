/*
 * Carries the exemption code of a line in both directions, as one character. Reading back sets
 * `None` for a code that the enumeration doesn't define.
 */
import { ExemptionCode } from "../../../codes/amo/ExemptionCode.js";
import { isDefined } from "../../../foundation/enums/Enum.js";
import type { InvoiceItem } from "../../invoices/line/InvoiceItem.js";
import { getFsvFieldValueString, getPrestationNumber } from "../formats/fsvFields.js";
import { LineComplement } from "./LineComplement.js";

/** Why the patient is exempted from their share of a line. */
export class Group1820 extends LineComplement {
  loadFromDB(item: InvoiceItem): void {
    this.P01 = getPrestationNumber(item);
    this.P02 = getFsvFieldValueString(item.ExemptionCode ?? "", 1);
  }

  /**
   * Trimming comes before the check, so that padding can't make a valid code look unknown.
   */
  completeInvoiceItem(item: InvoiceItem): void {
    const code = this.P02?.trim();
    item.ExemptionCode = isDefined(ExemptionCode, code) ? code : ExemptionCode.None;
  }
}
