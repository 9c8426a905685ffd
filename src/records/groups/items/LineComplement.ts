import { FSVGroup } from "../core/FSVGroup.js";

/** A group that says more about one line of an invoice, in its second field and those that follow. */
export abstract class LineComplement extends FSVGroup {
  /** The line's number. */
  P01: string | null = null;
  P02: string | null = null;
}

/** The place of practice. The engine never writes one. */
export class Group1880 extends LineComplement {}

/** The care network or pathway. The engine never writes one. */
export class Group1890 extends LineComplement {}
