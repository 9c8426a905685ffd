import { isValueDefined } from "../../foundation/enums/Enum.js";
import { NotImplementedException } from "../../foundation/exceptions/NotImplementedException.js";
import { SecureType } from "./SecureType.js";

/** Refuses what is no secure type: a guess would ask for the wrong card. */
export function checkSecureType(type: SecureType | null | undefined): SecureType {
  if (type != null && isValueDefined(SecureType, type)) return type;
  throw new NotImplementedException(`Le type de sécurisation « ${type} » n'est pas implémenté.`);
}
