import type { eClientOs } from "../../../codes/runtime/eClientOs.js";
import { FseDreContentType } from "../../../codes/transmission/FseDreContentType.js";
import { FseDreState } from "../../../codes/transmission/FseDreState.js";
import { engine } from "../../../shared.js";
import type { FseDre } from "../../flows/FseDre.js";
import { FSVGroup } from "../core/FSVGroup.js";

type ClientOs = eClientOs | null | undefined;

/** An FSE or a DRE as its formatting gives it. The group's number tells how far it is secured. */
export abstract class GroupFseDre extends FSVGroup {
  /** The lot criterion (CRL), or the complement of what isn't secured yet. Its trailing blanks count. */
  P01: string | null = null;
  /** The data in the B2 norm. */
  P02: string | null = null;
  /** Of a DRE: the groups that it was formatted from, as Base64. */
  inputData: string | null = null;

  protected abstract getStatus(): FseDreState;

  toFseDre(invoiceId: string | null, creatingOS: ClientOs): FseDre {
    const flow = new engine.FseDre();
    this.updateFseDre(flow, invoiceId, creatingOS);
    return flow;
  }

  /** A cancellation stays one. */
  updateFseDre(flow: FseDre, invoiceId: string | null, creatingOS: ClientOs): void {
    flow.updateFseOrDre({
      state: this.getStatus(),
      os: creatingOS,
      crl: this.P01,
      b2: this.P02,
      invoiceId,
      content: this.getContentType(),
      dreType: flow.DreType,
    });
    flow.InputData = this.inputData;
    flow.DreChilds = null;
    flow.DreInitial = null;
  }

  /** The stored record as the input of the function that finishes its securing. */
  initFromFseDre(flow: FseDre): void {
    this.P01 = flow.Crl ?? null;
    this.P02 = flow.BinaryDatas ?? null;
  }

  protected getContentType(): FseDreContentType {
    return FseDreContentType.FSE;
  }
}

/** A secured FSE. */
export class Group150 extends GroupFseDre {
  protected getStatus(): FseDreState {
    return FseDreState.ToBatch;
  }
}

/** An FSE that was made without the professional's card (desynchronised). */
export class Group151 extends GroupFseDre {
  protected getStatus(): FseDreState {
    return FseDreState.ToFinalizeSecurisation;
  }
}

/** The FSE of a home visit. It goes back to the services in one list with DREs, so it says what it is. */
export class Group152 extends GroupFseDre {
  Id = 152;

  protected getStatus(): FseDreState {
    return FseDreState.ToLoadTla;
  }
}
