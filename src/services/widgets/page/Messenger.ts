import { ArgumentException } from "../../../foundation/exceptions/ArgumentException.js";
import * as Guid from "../../../foundation/identifiers/Guid.js";

/** Whether a request has a messenger, under whose identifier the server tells of its progress. A wrong one throws. */
export function isValid(messengerId: string | null | undefined): boolean {
  if (!messengerId) return false;
  if (Guid.isValidGuid(messengerId)) return true;
  throw new ArgumentException(`${messengerId} n'est pas valide pour le paramètre _messengerId`);
}
