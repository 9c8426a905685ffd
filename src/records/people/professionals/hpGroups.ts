/*
 * Builds the invoicing groups that describe a professional. These functions are mixed into Hp and
 * run with it as this. The first two draw on the card that was read and throw without it; the
 * others load from the professional's own fields.
 */
import { NationalIdentificationType } from "../../../codes/people/professionals/NationalIdentificationType.js";
import { NotImplementedException } from "../../../foundation/exceptions/NotImplementedException.js";
import type { Group1 } from "../../groups/cps/Group1.js";
import type { Group2 } from "../../groups/cps/Group2.js";
import { Group1120 } from "../../groups/header/Group1120.js";
import { Group1151 } from "../../groups/header/Group1151.js";
import type { Hp } from "./Hp.js";

export function toGroup1(this: Hp): Group1 {
  if (!this.HpSmartcard) throw new NotImplementedException("La construction du Group 1 des FSV n'est pas implémentée");
  return this.HpSmartcard.toGroup1();
}

export function toGroup2(this: Hp): Group2 {
  const situation = this.HpSmartcard?.HpSmartcardContext;
  // A missing card and a card without a chosen situation end here alike.
  if (!situation) throw new NotImplementedException();
  return situation.toGroup2(this.getConventionalContext());
}

export function toGroup1120(this: Hp): Group1120 {
  const group = new Group1120();
  group.loadFromDB(this);
  return group;
}

/** Only a substitute who signs with their own card is named by their RPPS number. */
export function toGroup1151(this: Hp): Group1151 | null {
  // Either sign is enough: the declared identifier type, or a filled RPPS number. Without one, or
  // for another kind of professional, the caller gets null.
  const hasRppsNumber = this.NationalIdentificationType === NationalIdentificationType.RPPS || Boolean(this.RppsNumber);
  if (!this.isSubstituteWithCPS() || !hasRppsNumber) return null;
  const group = new Group1151();
  group.loadFromDB(this);
  return group;
}
