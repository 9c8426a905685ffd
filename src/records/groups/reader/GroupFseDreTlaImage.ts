/*
 * Writes what a reader answered to a loading into the record that was loaded. The enciphered image
 * goes into fields of its own, beside the record's Crl and BinaryDatas, which this leaves alone;
 * the unloading in GroupFseDrePdt later replaces those two and clears the image. The concrete
 * groups supply only the kind and the Id.
 */
import { FseDreContentType } from "../../../codes/transmission/FseDreContentType.js";
import { FseDreState } from "../../../codes/transmission/FseDreState.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import type { FseDre } from "../../flows/FseDre.js";
import { FSVGroup } from "../core/FSVGroup.js";

/**
 * A first loading and a repeated one both end in Loaded.
 */
const stateAfterLoading = chooseBy<FseDreState, FseDreState>("svEnums.FseDreState", {
  [FseDreState.ToLoadTla]: FseDreState.Loaded,
  [FseDreState.ToReloadTla]: FseDreState.Loaded,
});

/** What is kept of an FSE or a DRE that was loaded into a portable reader, to unload it later. */
export abstract class GroupFseDreTlaImage extends FSVGroup {
  /** The enciphered record. */
  P01: string | null = null;
  /** Its complement. */
  P02: string | null = null;
  /** The invoice's number. */
  P03: string | null = null;

  abstract getContentType(): FseDreContentType;

  updateFseDre(flow: FseDre): void {
    // Comes before the assignments, so the image of a DRE leaves the record of an FSE untouched.
    if (flow.ContentType !== this.getContentType()) {
      throw new InvalidOperationException("Le type de contenu doit être identique");
    }
    flow.TlaLoadedStamping = this.P01;
    flow.TlaCrl = this.P02;
    flow.Status = stateAfterLoading(flow.Status);
  }
}

export class Group156 extends GroupFseDreTlaImage {
  Id = 156;

  getContentType(): FseDreContentType {
    return FseDreContentType.FSE;
  }
}

export class Group166 extends GroupFseDreTlaImage {
  Id = 166;

  getContentType(): FseDreContentType {
    return FseDreContentType.DRE;
  }
}
