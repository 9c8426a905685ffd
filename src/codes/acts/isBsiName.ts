import { isOneOf } from "../../foundation/enums/isOneOf.js";

/** The acts that assess a patient's nursing care. */
export const bsiNames: readonly string[] = ["BSI1", "BSI2", "BSI3"];

export const isBsiName = isOneOf(...bsiNames);
