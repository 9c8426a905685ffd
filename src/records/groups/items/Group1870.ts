import { LineComplement } from "./LineComplement.js";

/** Who executed a line, where that isn't who invoices it; field 2 is their invoicing number. */
export class Group1870 extends LineComplement {
  /** The key of that number. */
  P03: string | null = null;
  // The speciality, the tariff zone, the practice condition and the conventional code.
  P04: string | null = null;
  P05: string | null = null;
  P06: string | null = null;
  P07: string | null = null;
  // The RPPS number and its key.
  P08: string | null = null;
  P09: string | null = null;
  /** The number of the structure. */
  P10: string | null = null;
}
