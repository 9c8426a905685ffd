import type { eNgapType } from "../../../codes/acts/eNgapType.js";
import type { SecureType } from "../../../codes/secureTypes/SecureType.js";

/** Says which acts the server is to list. */
export class NgapListFilter {
  constructor(
    readonly SecureType: SecureType | null,
    readonly Type: eNgapType,
  ) {}
}
