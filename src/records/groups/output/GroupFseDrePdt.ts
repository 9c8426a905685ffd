import { FseDreContentType } from "../../../codes/transmission/FseDreContentType.js";
import { FseDreState } from "../../../codes/transmission/FseDreState.js";
import { single } from "../../../foundation/lists/elements.js";
import { toInteger } from "../../../foundation/texts/conversions.js";
import type { FseDre } from "../../flows/FseDre.js";
import { FSVGroup } from "../core/FSVGroup.js";

/** An FSE or a DRE that was prepared on the workstation (PdT), as a portable reader gives it back. */
export abstract class GroupFseDrePdt extends FSVGroup {
  /** The data in the B2 norm, which come second in the groups of a formatting. */
  P01: string | null = null;
  /** The lot criterion (CRL), or the complement of what isn't secured yet. */
  P02: string | null = null;
  P03: string | null = null;
  P04: string | null = null;

  abstract getContentType(): FseDreContentType;

  getUnloadedStatus(): FseDreState {
    return FseDreState.ToBatch;
  }

  /** Of the holder. */
  getInvoicingNumber(): string | null {
    return this.P03;
  }

  getInvoiceNumber(): number {
    return toInteger(this.P04);
  }

  /** Among the records of its invoice, updates the one that the group is. */
  updateFseDres(flows: readonly FseDre[]): void {
    const flow = single(flows, ({ ContentType }) => ContentType === this.getContentType());
    flow.BinaryDatas = this.P01;
    flow.Crl = this.P02;
    flow.Status = this.getUnloadedStatus();
    flow.TlaCrl = null;
    flow.TlaId = null;
    flow.TlaLoadedDate = null;
    flow.TlaLoadedStamping = null;
  }
}

export class Group153 extends GroupFseDrePdt {
  getContentType(): FseDreContentType {
    return FseDreContentType.FSE;
  }
}

export class Group163 extends GroupFseDrePdt {
  getContentType(): FseDreContentType {
    return FseDreContentType.DRE;
  }
}
