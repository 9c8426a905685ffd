import { eDocumentNatureConsistency } from "../../codes/transmission/eDocumentNatureConsistency.js";
import { distinct } from "../../foundation/lists/querying.js";
import type { CtorMappings } from "../../foundation/model/CtorMapping.js";
import { CtorMappingInfoObject } from "../core/CtorMappingInfo.js";
import { FseDre } from "../flows/FseDre.js";
import { canScanDocument, consistencyIcon, consistencyText, documentExists } from "./consistency.js";
import { DocumentScorOnPrescription } from "./DocumentScorOnPrescription.js";

/** The state of the scanned documents of one FSE: those of its prescription, and its own. */
export class FseDocumentState extends DocumentScorOnPrescription {
  Fse?: FseDre | null;
  /** The paper care sheet. */
  FSNCConsistency?: eDocumentNatureConsistency | null;
  /** The number of other papers. */
  AUTP?: number | null;

  override ctorMappings(received: object): CtorMappings {
    return { ...super.ctorMappings(received), Fse: new CtorMappingInfoObject(FseDre) };
  }

  getFSNCConsistencyIcon(): string {
    return consistencyIcon(this.FSNCConsistency);
  }

  getFSNCConsistencyText(): string {
    return consistencyText(this.FSNCConsistency);
  }

  fsncExists(): boolean {
    return documentExists(this.FSNCConsistency);
  }

  autpExists(): boolean {
    return (this.AUTP ?? 0) > 0;
  }

  canScanFsnc(): boolean {
    return canScanDocument(this.FSNCConsistency);
  }

  canSendPaperFsnc(): boolean {
    return this.FSNCConsistency !== eDocumentNatureConsistency.ExistingPaper && this.canScanFsnc();
  }

  canPrintForScor(): boolean {
    return this.canSendPaperFsnc();
  }

  /** Empty when the holder did every act, and "XX" when several people shared them. */
  getSubstituteInitials(): string {
    const pairs = (this.Fse?.Invoice?.InvoiceItems ?? []).flatMap((item) => item.HpExecute ?? []);
    const [pair, ...others] = distinct(pairs, ({ Id }) => Id);
    if (others.length) return "XX";
    return !pair || pair.isTitular() ? "" : (pair.PhysicalHp?.Initials ?? "");
  }
}
