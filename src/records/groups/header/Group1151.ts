/*
 * Finds the substitute's RPPS number and splits it into number and key.
 */
import { NationalIdentificationType } from "../../../codes/people/professionals/NationalIdentificationType.js";
import { splitRppsNumber } from "../../../foundation/identifiers/splitRppsNumber.js";
import type { Hp } from "../../people/professionals/Hp.js";
import { FSVGroup } from "../core/FSVGroup.js";

/** The RPPS number of the substitute who signs, and its key. */
export class Group1151 extends FSVGroup {
  P01: string | null = null;
  P02: string | null = null;

  loadFromDB(substitute: Hp): void {
    const isIdentifiedByRpps = substitute.NationalIdentificationType === NationalIdentificationType.RPPS;
    // The national identification number counts only when its type is RPPS; otherwise the separate
    // RPPS number is used.
    const rpps = isIdentifiedByRpps ? substitute.NationalIdentificationNumber : substitute.RppsNumber;
    // Without a number both fields stay null.
    if (rpps) [this.P01, this.P02] = splitRppsNumber(rpps);
  }
}
