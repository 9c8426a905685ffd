import type { SsvInvoiceFormatMode } from "../../../codes/invoices/SsvInvoiceFormatMode.js";
import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { CtorMappingInfoObject } from "../../core/CtorMappingInfo.js";
import { STSAssistanceContent } from "./STSAssistanceContent.js";

/** What the formatting of an invoice will need when it is done later. It is stored in place of the B2. */
export class SVDegradedDesynchoData {
  STSAssistanceContent: STSAssistanceContent | null;
  SsvInvoiceFormatMode: SsvInvoiceFormatMode | null;

  constructor(groups: STSAssistanceContent | null = null, formatMode: SsvInvoiceFormatMode | null = null) {
    this.STSAssistanceContent = groups;
    this.SsvInvoiceFormatMode = formatMode;
  }

  ctorMappings(): CtorMappings {
    return { STSAssistanceContent: new CtorMappingInfoObject(STSAssistanceContent) };
  }
}
