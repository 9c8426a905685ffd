import { TreatmentCareAgreementResponse } from "../../../codes/acts/TreatmentCareAgreementResponse.js";
import { engine } from "../../../shared.js";
import type { InvoiceItem } from "../../invoices/line/InvoiceItem.js";
import { fsvDateToDate } from "../formats/fsvFields.js";
import { LineComplement } from "./LineComplement.js";

const { None, NonSoumis } = TreatmentCareAgreementResponse;

/** The prior agreement of an act; field 2 is the insurer's answer. */
export class Group1840 extends LineComplement {
  /** When the request was sent. */
  P03: string | null = null;
  /** The agreement's identification; always empty. */
  P04: string | null = null;

  completeInvoiceItem(item: InvoiceItem): void {
    const ResponseCode = this.P02?.trim() ?? None;
    const SendDate = fsvDateToDate(this.P03, true);
    if (ResponseCode === None || ResponseCode === NonSoumis || !SendDate) return;
    item.TreatmentCareAgreement = Object.assign(new engine.TreatmentCareAgreement(), { SendDate, ResponseCode });
    item.AgreementRequired = true;
  }
}
