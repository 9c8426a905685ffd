import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { engine } from "../../../shared.js";
import { CtorMappingInfoArray } from "../../core/CtorMappingInfo.js";
import type { HpSmartcard } from "../../people/professionals/HpSmartcard.js";
import { describedGroup } from "../formats/describedGroup.js";
import { toOptionalField } from "../formats/fsvFields.js";
import { Group2 } from "./Group2.js";

/** The holder of a professional's card (CPS). `loadFromDB` tells what each field holds. */
export class Group1 extends describedGroup("Titulaire carte PS", { G2: "Situation du PS" }) {
  P01: string | null = null;
  P02: string | null = null;
  P03: string | null = null;
  P04: string | null = null;
  P05: string | null = null;
  P06: string | null = null;
  P07: string | null = null;
  G2: Group2[] | null = null;

  override ctorMappings(received: unknown): CtorMappings {
    return { ...super.ctorMappings(received), G2: new CtorMappingInfoArray(Group2) };
  }

  toHpSmartcard(): HpSmartcard {
    const card = new engine.HpSmartcard();
    card.loadFromFsvGroup(this);
    return card;
  }

  /** The situations are left out: an invoice carries the chosen one beside this group. */
  loadFromDB(card: HpSmartcard): void {
    this.P01 = toOptionalField(card.SmartcardType, 2);
    this.P02 = toOptionalField(card.NationalIdentifierType);
    this.P03 = card.NationalIdentifier;
    this.P04 = toOptionalField(card.NationalIdentifierKey);
    this.P05 = toOptionalField(card.CivilityCode, 2);
    this.P06 = card.LastName;
    this.P07 = card.FirstName;
  }
}
