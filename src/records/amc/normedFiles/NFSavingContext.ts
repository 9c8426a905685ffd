import { ModelObject } from "../../../foundation/model/ModelObject.js";

/** Goes with an import or a save of normed files. */
export class NFSavingContext extends ModelObject {}

export class AmcConventionSavingContext extends NFSavingContext {
  /** The trusted transmitter is the one that the saved conventions concern. */
  constructor(public SvTrustTransmitterId: string | null = null) {
    super();
  }
}
