/*
 * Gives the answer to a formatting its types: the result's mapping turns Data into the content,
 * and the content's mapping turns each received group into the class of its number. Only through
 * both steps does a plain object gain toFseDre and updateFseDre, with which a caller stores it.
 */
import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { CtorMappingInfoObject } from "../../core/CtorMappingInfo.js";
import { HttpResult } from "../results/HttpResult.js";
import { Group160, Group161, Group162 } from "./Group160_161_162.js";
import { Group150, Group151, Group152 } from "./GroupFseDre.js";

/** An FSE, a DRE or both, in the groups of the secure mode that was asked for. */
export class FormaterFacturesContent {
  /**
   * A property keeps its null where the answer lacks the group, so a caller tests it before use.
   */
  G150: Group150 | null = null;
  G151: Group151 | null = null;
  G152: Group152 | null = null;
  G160: Group160 | null = null;
  G161: Group161 | null = null;
  G162: Group162 | null = null;

  ctorMappings(): CtorMappings {
    return {
      G150: new CtorMappingInfoObject(Group150),
      G151: new CtorMappingInfoObject(Group151),
      G152: new CtorMappingInfoObject(Group152),
      G160: new CtorMappingInfoObject(Group160),
      G161: new CtorMappingInfoObject(Group161),
      G162: new CtorMappingInfoObject(Group162),
    };
  }
}

/** The formatting of an invoice. */
export class FormaterFacturesResult extends HttpResult<FormaterFacturesContent> {
  ctorMappings(): CtorMappings {
    return { Data: new CtorMappingInfoObject(FormaterFacturesContent) };
  }
}
