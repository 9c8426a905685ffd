/*
 * Types the answer to an unloading of invoices. The content is built in three layers: the reader's
 * identity (G65), then the four lists of invoices, then the single situation (G66). Each layer
 * adds its mappings to those of the one below, so an invoice of the four lists arrives with
 * updateFseDres and can update its stored record.
 */
import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { CtorMappingInfoArray, CtorMappingInfoObject } from "../../core/CtorMappingInfo.js";
import { Group153, Group163 } from "../output/GroupFseDrePdt.js";
import { Group154, Group164 } from "../output/GroupFseDrePdtToSecure.js";
import { HttpResult } from "../results/HttpResult.js";
import { Group66 } from "./Group66.js";
import { IdentifierTlaContent } from "./IdentifierTlaResult.js";

/**
 * Groups 153 and 154 are FSE, 163 and 164 DREs; the records of those ending in 4 still have their
 * securing to finish.
 */
export class DechargerFSEPdtContentCore extends IdentifierTlaContent {
  G153: Group153[] | null = null;
  G154: Group154[] | null = null;
  G163: Group163[] | null = null;
  G164: Group164[] | null = null;

  override ctorMappings(received: unknown): CtorMappings {
    return {
      ...super.ctorMappings(received),
      G153: new CtorMappingInfoArray(Group153),
      G154: new CtorMappingInfoArray(Group154),
      G163: new CtorMappingInfoArray(Group163),
      G164: new CtorMappingInfoArray(Group164),
    };
  }
}

export class DechargerFSEPdtContent extends DechargerFSEPdtContentCore {
  G66: Group66 | null = null;

  /** For a situation from which nothing was unloaded. */
  static empty(situation: Group66): DechargerFSEPdtContent {
    // The lists are empty rather than null, so a caller can go through them without a test; G65
    // stays null.
    return Object.assign(new DechargerFSEPdtContent(), { G66: situation, G153: [], G154: [], G163: [], G164: [] });
  }

  override ctorMappings(received: unknown): CtorMappings {
    // One object here, whereas Group65 maps its own G66 as an array.
    return { ...super.ctorMappings(received), G66: new CtorMappingInfoObject(Group66) };
  }
}

/** The invoices of the workstation (PdT) that a portable reader gives back. */
export class DechargerFSEPdtResult extends HttpResult<DechargerFSEPdtContent> {
  ctorMappings(): CtorMappings {
    return { Data: new CtorMappingInfoObject(DechargerFSEPdtContent) };
  }
}
