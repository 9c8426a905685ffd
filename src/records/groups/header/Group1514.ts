import { NotImplementedException } from "../../../foundation/exceptions/NotImplementedException.js";
import { FSVGroup } from "../core/FSVGroup.js";

/** The risk of an invoice is prevention, which the engine neither invoices nor imports. */
export class Group1514 extends FSVGroup {
  // The scheme's field of application and its date; an accident number and its key.
  P01: string | null = null;
  P02: string | null = null;
  P03: string | null = null;
  P04: string | null = null;

  completeInvoice(): void {
    throw new NotImplementedException();
  }
}
