/*
 * Describes the structure from the situation chosen on the professional's card, which must be
 * there.
 */
import { required } from "../../../foundation/objects/required.js";
import type { HpSmartcard } from "../../people/professionals/HpSmartcard.js";
import { FSVGroup } from "../core/FSVGroup.js";
import { getFsvFieldValueString } from "../formats/fsvFields.js";

/** The structure in which the titular practises. */
export class Group1140 extends FSVGroup {
  P01: string | null = null;
  P02: string | null = null;
  P03: string | null = null;

  loadFromDB(card: HpSmartcard): void {
    const situation = required(card, "HpSmartcardContext");
    this.P01 = getFsvFieldValueString(situation.StructureIdentifierType);
    // A longer identifier is cut to 14 characters; a shorter one isn't padded.
    this.P02 = situation.StructureIdentifier.slice(0, 14);
    // A structure with no name, or an empty one, goes under the holder's last name.
    this.P03 = situation.StructureName || card.LastName;
  }
}
