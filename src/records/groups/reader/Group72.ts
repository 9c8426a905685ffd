import { describedGroup } from "../formats/describedGroup.js";
import { Group73 } from "./Group73.js";
import type { TraduireFSEContent } from "./TraduireFSEContent.js";

/** An FSE that was made and secured on a portable reader, for isolated acts. */
export class Group72 extends describedGroup("Données « FSE TLA » déchargées", {}) {
  // The secured FSE (B2) and its complement.
  P01: string | null = null;
  P02: string | null = null;
  /** The invoice's number. */
  P03: string | null = null;
  /** The holder's invoicing number, with its key. */
  P04: string | null = null;
  // The regime, the managing fund and the managing centre.
  P05: string | null = null;
  P06: string | null = null;
  P07: string | null = null;

  /** The unloading sets it; null where the translation failed. */
  translateResult: TraduireFSEContent | null = null;

  toGroup73(recipientCode: string): Group73 {
    const request = new Group73();
    request.P01 = this.P02;
    request.P02 = recipientCode;
    request.P03 = this.P01;
    return request;
  }
}
