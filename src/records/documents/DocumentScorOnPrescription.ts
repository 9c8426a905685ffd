import type { eDocumentNatureConsistency } from "../../codes/transmission/eDocumentNatureConsistency.js";
import { SavableMedicalObject } from "../core/SavableMedicalObject.js";
import { consistencyIcon, consistencyText } from "./consistency.js";

/** The state of the scanned documents (SCOR) of a prescription. */
export class DocumentScorOnPrescription extends SavableMedicalObject {
  /** The prescription itself. */
  ORDNConsistency?: eDocumentNatureConsistency | null;
  /** The prescription of a nursing care plan (DSI). */
  DSIPConsistency?: eDocumentNatureConsistency | null;

  getORDNConsistencyIcon(): string {
    return consistencyIcon(this.ORDNConsistency);
  }

  getORDNConsistencyText(): string {
    return consistencyText(this.ORDNConsistency);
  }

  getDSIPConsistencyIcon(): string {
    return consistencyIcon(this.DSIPConsistency);
  }

  getDSIPConsistencyText(): string {
    return consistencyText(this.DSIPConsistency);
  }
}
