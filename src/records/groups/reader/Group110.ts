import { RiskType, RiskTypeHelper } from "../../../codes/amo/RiskType.js";
import { InvalidEnumException } from "../../../foundation/exceptions/InvalidEnumException.js";
import { describedGroup } from "../formats/describedGroup.js";

/** For which risk a beneficiary's card was read on a round. */
export class Group110 extends describedGroup("Contexte de facturation TLA 1.40", {}) {
  /** When the card was read. */
  P01: string | null = null;
  /** The nature code of the risk. */
  P02: string | null = null;
  // Whether there was an accident of private life, and its date.
  P03: string | null = null;
  P04: string | null = null;
  /** The date of the maternity. */
  P05: string | null = null;
  // The date of the work accident, and its number with the key.
  P06: string | null = null;
  P07: string | null = null;
  /** The complementary's zone. */
  P08: string | null = null;

  /** Some readers return codes of their own, such as "SG". */
  extractRiskType(): RiskType {
    try {
      return RiskTypeHelper.fromNatureCode(this.P02);
    } catch (error) {
      if (error instanceof InvalidEnumException) return RiskType.Disease;
      throw error;
    }
  }
}
