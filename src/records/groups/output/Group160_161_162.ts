/*
 * Adapts the writing of records in GroupFseDre to a DRE: the content type is overridden once, in
 * the shared base, and each concrete group supplies the state from which the record goes on. A DRE
 * can also be turned into a cancellation record.
 */
import type { eClientOs } from "../../../codes/runtime/eClientOs.js";
import { FseDreContentType } from "../../../codes/transmission/FseDreContentType.js";
import { FseDreState } from "../../../codes/transmission/FseDreState.js";
import { engine } from "../../../shared.js";
import type { FseDre } from "../../flows/FseDre.js";
import { GroupFseDre } from "./GroupFseDre.js";

/** A DRE as its formatting gives it: the twins of groups 150 to 152. */
export abstract class Group160_161_162 extends GroupFseDre {
  /**
   * Reads P01 as the CRL and P02 as the B2, as updateFseDre does; the initial DRE is passed on for
   * the cancellation to refer to.
   */
  toCancelationDre(initial: FseDre, creatingOS: eClientOs | null | undefined): FseDre {
    const formatted = { state: this.getStatus(), os: creatingOS, crl: this.P01, b2: this.P02 };
    return engine.FseDre.buildFormatedCancelationDre(formatted, initial);
  }

  protected override getContentType(): FseDreContentType {
    return FseDreContentType.DRE;
  }
}

export class Group160 extends Group160_161_162 {
  protected getStatus(): FseDreState {
    return FseDreState.ToBatch;
  }
}

export class Group161 extends Group160_161_162 {
  protected getStatus(): FseDreState {
    return FseDreState.ToFinalizeSecurisation;
  }
}

export class Group162 extends Group160_161_162 {
  /**
   * Sent along in the JSON, where P01 and P02 alone wouldn't tell a DRE from an FSE.
   */
  Id = 162;

  protected getStatus(): FseDreState {
    return FseDreState.ToLoadTla;
  }
}
