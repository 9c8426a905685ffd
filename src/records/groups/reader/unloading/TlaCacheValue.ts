import { NullReferenceException } from "../../../../foundation/exceptions/NullReferenceException.js";
import type { Group101 } from "../../vitale/Group101.js";
import type { Group66 } from "../Group66.js";
import type { Group72 } from "../Group72.js";

/** What is stored of an unloaded beneficiary or FSE until the user has dealt with it. */
export class TlaCacheValue<Group extends Group101 | Group72 = Group101 | Group72> {
  invoicingNumber: string;
  hpId: string | null;
  tlaId: string | null;
  group: Group;

  constructor(situation: Group66, tlaId: string | null, group: Group) {
    if (!situation.hp) throw new NullReferenceException(situation.getHpFullName());
    this.invoicingNumber = situation.getInvoicingNumber();
    this.hpId = situation.hp.Id;
    this.tlaId = tlaId;
    this.group = group;
  }
}
