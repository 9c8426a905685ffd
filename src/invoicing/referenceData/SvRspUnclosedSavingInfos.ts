import { ModelObject } from "../../foundation/model/ModelObject.js";

/** What the server needs to match an insurer's payment notice (RSP) with its invoice. */
export class SvRspUnclosedSavingInfos extends ModelObject {}
