import { FseDreContentType } from "../../../codes/transmission/FseDreContentType.js";
import { FseDreState } from "../../../codes/transmission/FseDreState.js";
import type { FseDre } from "../../flows/FseDre.js";
import { GroupFseDrePdt } from "./GroupFseDrePdt.js";

/** What a portable reader secured without the professional's card. */
export abstract class GroupFseDrePdtToSecure extends GroupFseDrePdt {
  override getUnloadedStatus(): FseDreState {
    return FseDreState.ToFinalizeSecurisationTla;
  }

  /** As the input of the function that finishes the securing, which reads the two numbers in the B2. */
  initFromFseDre(flow: FseDre): void {
    this.P01 = flow.BinaryDatas ?? null;
    this.P02 = flow.Crl ?? null;
  }
}

export class Group154 extends GroupFseDrePdtToSecure {
  getContentType(): FseDreContentType {
    return FseDreContentType.FSE;
  }
}

export class Group164 extends GroupFseDrePdtToSecure {
  getContentType(): FseDreContentType {
    return FseDreContentType.DRE;
  }
}
