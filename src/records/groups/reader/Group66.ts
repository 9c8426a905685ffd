/*
 * Counts what a reader holds for one invoicing number and tells what is left to unload. The counts
 * are kept as text, as they are received; count turns them into numbers at each question,
 * decrement writes one back lowered by one, and updateUI replaces them from a later read. The
 * invoicing number identifies the situation, both as the id of its row and as the guard of
 * updateUI.
 */
import { toOuiNon } from "../../../foundation/dates/formatDate.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import type { Checkable } from "../../../foundation/model/CheckableItem.js";
import { setPropertyValue } from "../../../foundation/model/Observable.js";
import { toInteger } from "../../../foundation/texts/conversions.js";
import type { Hp } from "../../people/professionals/Hp.js";
import { describedGroup } from "../formats/describedGroup.js";

/**
 * P01, P02 and P08 have no label here, so the class declares them itself.
 */
const labels = {
  P03: "Nombre de données bénéficiaires stockées",
  P04: "Nombre de FSE créées sur le TLA",
  P05: "Nombre de FSE PdT",
  P06: "Nombre de FSE PdT sécurisées",
  P07: "Nombre de FSE PdT sécurisées partiellement",
  P09: "Nombre de DRE PdT",
  P10: "Nombre de DRE PdT sécurisées",
  P11: "Nombre de DRE PdT sécurisées partiellement",
};

/**
 * The fields that count accepts and updateUI copies. P01 and P02 are left out because they
 * identify the situation.
 */
const countFields = ["P03", "P04", "P05", "P06", "P07", "P08", "P09", "P10", "P11"] as const;
type CountField = (typeof countFields)[number];

const unknownHp = "PS inconnu du logiciel";

/** What a portable reader holds for one invoicing number; also a row of the list of these situations. */
export class Group66 extends describedGroup("?", labels) implements Checkable {
  // The holder's invoicing number and its key.
  P01: string | null = null;
  P02: string | null = null;
  /** Reserved for the count of the DRE made on the reader. */
  P08: string | null = null;

  id = "";
  groupId = 0;
  isLocked = false;
  isChecked = false;
  isCheckable = false;
  lockedMessage = unknownHp;
  /** The practice's professional with this number; the unloading sets it. */
  hp: Hp | null = null;

  /**
   * The id is made from P01 and P02, so these must be filled before this runs; until then it is
   * empty.
   */
  override finalizeCtorMappings(): void {
    super.finalizeCtorMappings();
    this.id = this.getInvoicingNumber();
  }

  /**
   * Number and key are joined without a separator and a null part adds nothing: "75612345" and "1"
   * give "756123451".
   */
  getInvoicingNumber(): string {
    return `${this.P01 ?? ""}${this.P02 ?? ""}`;
  }

  getLoadedFseCount(): number {
    return this.count("P05");
  }

  getLoadedDreCount(): number {
    return this.count("P09");
  }

  getLoadedFseDreCount(): number {
    return this.count("P05", "P09");
  }

  /**
   * Fully and partially secured FSE both count: P06 "2" and P07 "1" give 3, whatever P05 holds.
   */
  getFseToUnloadCount(): number {
    return this.count("P06", "P07");
  }

  getDreToUnloadCount(): number {
    return this.count("P10", "P11");
  }

  getFseTlaCount(): number {
    return this.count("P04");
  }

  getFseTlaToUnloadCount(): number {
    return this.getFseTlaCount();
  }

  /**
   * P03 and P04 are left out, as they count the beneficiaries and the FSE made on the reader
   * itself.
   */
  containsFsePdT(): boolean {
    return (["P05", "P06", "P07", "P09", "P10", "P11"] as const).some((field) => this.count(field) > 0);
  }

  containsFseTla(): boolean {
    return this.getFseTlaCount() > 0;
  }

  containsBeneficiaryVitalDatas(): boolean {
    return this.count("P03") > 0;
  }

  decrementSecuredFseCount(): void {
    this.decrement("P06");
  }

  decrementPartiallySecuredFseCount(): void {
    this.decrement("P07");
  }

  decrementSecuredDreCount(): void {
    this.decrement("P10");
  }

  decrementPartiallySecuredDreCount(): void {
    this.decrement("P11");
  }

  getHpInitials(): string {
    return this.hp?.Initials ?? "";
  }

  getHpFullName(): string {
    return this.hp?.getFullName() ?? unknownHp;
  }

  /**
   * IsInactive is negated, since the answer tells whether the professional is active. Without a
   * known professional it is empty, which differs from a no.
   */
  isHpActiveInformation(): string {
    return this.hp ? toOuiNon(!this.hp.IsInactive) : "";
  }

  /** Takes the counts of a later read, so that a list on the screen follows. */
  updateUI(other: Group66): void {
    // Checked before the loop, so the counts of another number never get in.
    if (other.getInvoicingNumber() !== this.getInvoicingNumber()) {
      throw new InvalidOperationException("Le n° de facturation est différent.");
    }
    // Only counts are copied: the professional, the tick and the lock of the row stay as they are.
    for (const field of countFields) setPropertyValue<Group66, CountField>(this, field, other[field]);
  }

  private count(...fields: CountField[]): number {
    return fields.reduce((total, field) => total + toInteger(this[field]), 0);
  }

  /**
   * Goes through a number and back to text: "3" becomes "2".
   */
  private decrement(field: CountField): void {
    this[field] = String(this.count(field) - 1);
  }
}
