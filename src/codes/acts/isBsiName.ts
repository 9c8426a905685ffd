import { isOneOf } from "../../foundation/enums/isOneOf.js";

/** The acts that assess a patient's nursing care. */
export const isBsiName = isOneOf("BSI1", "BSI2", "BSI3");
