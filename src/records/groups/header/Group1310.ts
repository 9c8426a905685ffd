import { AmoRightsDocumentType } from "../../../codes/amo/AmoRightsDocumentType.js";
import { eAmoCodeComponentLength } from "../../../codes/amo/eAmoCodeComponentLength.js";
import { engine } from "../../../shared.js";
import type { Invoice } from "../../invoices/invoice/Invoice.js";
import { FSVGroup } from "../core/FSVGroup.js";

const { RegimeCodeLength, CaisseCodeLength, CentreCodeLength } = eAmoCodeComponentLength;

/** The mandatory insurer of an invoice. */
export class Group1310 extends FSVGroup {
  // The regime, the managing fund and the managing centre.
  P01: string | null = null;
  P02: string | null = null;
  P03: string | null = null;
  // Where the invoice is sent: the recipient organisation and its IT centre.
  P04: string | null = null;
  P05: string | null = null;

  completeInvoice(invoice: Invoice): void {
    const support = invoice.AmoSupport ?? new engine.AmoSupport();
    if (!invoice.AmoSupport || support.AmoRightsDocumentType == null) {
      support.AmoRightsDocumentType = AmoRightsDocumentType.VitaleCard;
    }
    support.Amo ??= new engine.Amo();
    support.Amo.RegimeCode = (this.P01 ?? "").padStart(RegimeCodeLength, "0");
    support.Amo.CaisseCode = (this.P02 ?? "").padStart(CaisseCodeLength, "0");
    support.Amo.CentreCode = (this.P03 ?? "").padStart(CentreCodeLength, "0");
    invoice.AmoSupport = support;
  }
}
