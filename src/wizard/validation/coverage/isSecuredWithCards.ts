import type { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { SecureTypeHelper } from "../../../codes/secureTypes/SecureTypeHelper.js";

/** Whether the invoice is secured with the professional's card or the patient's, and so needs complete identifiers. */
export const isSecuredWithCards = (type: SecureType | null): boolean =>
  type != null && (SecureTypeHelper.isCpsRequired(type) || SecureTypeHelper.isVitaleCardInsertionRequired(type));
