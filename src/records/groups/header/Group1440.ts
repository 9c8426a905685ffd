import { ForcageIndic1 } from "../../../codes/invoices/ForcageIndic1.js";
import type { Invoice } from "../../invoices/invoice/Invoice.js";
import { FSVGroup } from "../core/FSVGroup.js";

const { Y_3217, A_3212, Couples } = ForcageIndic1;

/** Third paying and exemptions that ADRi has stated can't be forced, alone or within a merged letter. */
const adriIncompatibleCodes: readonly string[] = [Y_3217, A_3212].flatMap((code) => [
  code,
  ...Couples.filter(({ codes }) => codes.includes(code)).map(({ cumul }) => cumul),
]);

/** What was forced for the whole invoice. */
export class Group1440 extends FSVGroup {
  P01: string | null = null;
  P02: string | null = null;
  /** The version of the electronic reference tables (SRT); always empty. */
  P03: string | null = null;

  loadFromDB(invoice: Invoice): void {
    this.P01 = invoice.AmoForcingCode ?? "";
    this.P02 = invoice.AmcForcingCode ?? "";
    this.P03 = "";
  }

  getAmoForcingIndicator(): string | null {
    return this.P01;
  }

  isADRiIncompatibleAmoForcingIndicator(): boolean {
    return adriIncompatibleCodes.includes(this.P01 ?? "");
  }

  completeInvoice(invoice: Invoice): void {
    invoice.AmoForcingCode = this.P01?.trim() ?? "";
    invoice.AmcForcingCode = this.P02?.trim() ?? "";
  }
}
