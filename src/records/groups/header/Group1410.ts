import { ReimbursementScope } from "../../../codes/invoices/ReimbursementScope.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import type { Invoice } from "../../invoices/invoice/Invoice.js";
import { FSVGroup } from "../core/FSVGroup.js";

/** A complementary that the invoice names is paid directly, even where the frame only speaks of the AMO. */
const thirdPayingOf = chooseBy<string, [amo: boolean, amc: boolean], [hasPayingAmc: boolean]>(
  "svEnums.ReimbursementScope",
  {
    [ReimbursementScope.NoTp]: [false, false],
    [ReimbursementScope.TpAmc]: [false, true],
    [ReimbursementScope.TpAmoOnly]: (hasPayingAmc) => [true, hasPayingAmc],
    [ReimbursementScope.TpAmoAmc]: [true, true],
    [ReimbursementScope.TpFull]: [true, true],
  },
);

/** The reimbursement frame: which insurers pay the professional directly. */
export class Group1410 extends FSVGroup {
  P01: string | null = null;
  /** The decision on an advance of fees; always empty. */
  P02: string | null = null;

  getReimbursementScope(): string | null {
    return this.P01;
  }

  completeInvoice(invoice: Invoice): void {
    [invoice.AmoPayingThird, invoice.AmcPayingThird] = thirdPayingOf(this.P01, invoice.AmcPayingThird === true);
  }
}
