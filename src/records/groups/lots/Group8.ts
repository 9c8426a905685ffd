import { getFsvFieldValueString } from "../formats/fsvFields.js";
import { requireCard } from "../header/requireCard.js";
import { Group8_88, type LotHeader } from "./Group8_88.js";

/** The header of a lot of FSE, which also names the holder's structure. */
export class Group8 extends Group8_88 {
  // The type of the identifier, the identifier and its key.
  P12: string | null = null;
  P13: string | null = null;
  P14: string | null = null;

  groupName(): string {
    return "G8";
  }

  override loadFromDB(...header: LotHeader): void {
    super.loadFromDB(...header);
    const [, , , , holder] = header;
    const { situation } = requireCard(holder);
    if (situation.StructureIdentifier) {
      this.P12 = getFsvFieldValueString(situation.StructureIdentifierType);
      this.P13 = situation.StructureIdentifier;
      this.P14 = getFsvFieldValueString(situation.StructureIdentifierKey);
    } else {
      // A reader of version 1.31 gives no structure: the invoicing number stands for it.
      this.P12 = "9";
      this.P13 = `000000${situation.InvoicingNumber}`;
      this.P14 = getFsvFieldValueString(situation.InvoicingNumberKey);
    }
  }
}
