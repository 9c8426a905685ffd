import { FSVGroup } from "../core/FSVGroup.js";

/** The proof of the mandatory rights, where it isn't the card that secures the invoice. */
export class Group1420 extends FSVGroup {
  /** The nature of the document. */
  P01: string | null = null;
  /** Its date, which only an answer of ADRi has. */
  P02: string | null = null;
  /** Its origin; always empty. */
  P03: string | null = null;

  isADRiDatasUsed(): boolean {
    return Boolean(this.P02);
  }
}
