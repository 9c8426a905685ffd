/*
 * Writes a finished securing into the stored record: the record's own kind picks G160 for a DRE or
 * G150 for an FSE, whose two fields replace the CRL and the B2, and the state becomes ToBatch.
 */
import { FseDreState } from "../../../codes/transmission/FseDreState.js";
import { NullReferenceException } from "../../../foundation/exceptions/NullReferenceException.js";
import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { CtorMappingInfoObject } from "../../core/CtorMappingInfo.js";
import type { FseDre } from "../../flows/FseDre.js";
import { HttpResult } from "../results/HttpResult.js";
import type { GroupFseDre } from "./GroupFseDre.js";

/**
 * The content maps no classes, so its groups are plain data without methods.
 */
type Secured = Pick<GroupFseDre, "P01" | "P02">;

export class SecuriserFactureContent {
  G150: Secured | null = null;
  G160: Secured | null = null;

  updateFseDre(flow: FseDre): void {
    const secured = flow.isDre() ? this.G160 : this.G150;
    // Thrown before the first assignment, so a record without its group keeps its old values and
    // state.
    if (!secured) throw new NullReferenceException("La sécurisation n'a pas retourné la facture sécurisée.");
    flow.Crl = secured.P01;
    flow.BinaryDatas = secured.P02;
    flow.Status = FseDreState.ToBatch;
  }
}

/** The end of a securing that was begun without the professional's card. */
export class SecuriserFactureResult extends HttpResult<SecuriserFactureContent> {
  ctorMappings(): CtorMappings {
    return { Data: new CtorMappingInfoObject(SecuriserFactureContent) };
  }
}
