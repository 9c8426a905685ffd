/*
 * Holds the identity of a set of books together with the professionals and user rights attached to
 * it, and derives its initials from its name. The type decides which name counts: first and last
 * name for a liberal accountancy, the structure's name for any other, including one whose type is
 * still null.
 */
import { eAccountancyType } from "../../codes/accountancy/eAccountancyType.js";
import type { eAccountancyTaxReturnReportType } from "../../codes/accountancy/taxes/eAccountancyTaxReturnReportType.js";
import type { KindType } from "../../codes/people/patients/KindType.js";
import type { CtorMappings } from "../../foundation/model/CtorMapping.js";
import { setPropertyValue } from "../../foundation/model/Observable.js";
import * as Strings from "../../foundation/texts/Strings.js";
import { CtorMappingInfoArray, CtorMappingInfoObject } from "../core/CtorMappingInfo.js";
import { MedicalObject } from "../core/MedicalObject.js";
import { AccountancyHp } from "./AccountancyHp.js";
import { AccountancyUserRight } from "./AccountancyUserRight.js";

/** The width of the stored column. */
const maxInitialsLength = 6;

/** The books of one professional, or of a company of several. */
export class Accountancy extends MedicalObject {
  static readonly properties = {
    ACCOUNTANCY_TYPE: "AccountancyType",
    LAST_NAME: "LastName",
    FIRST_NAME: "FirstName",
    KIND_TYPE: "KindType",
    STRUCTURE_NAME: "StructureName",
    INITIALS: "Initials",
  } as const;

  AccountancyType: eAccountancyType | null = null;
  TaxReturnReportType: eAccountancyTaxReturnReportType | null = null;
  // A personal accountancy names its professional, any other its company.
  LastName: string | null = null;
  FirstName: string | null = null;
  KindType: KindType | null = null;
  StructureName: string | null = null;
  SiretNumber: string | null = null;
  Initials: string | null = "";
  AccountancyHps: AccountancyHp[] = [];
  AccountancyUserRights: AccountancyUserRight[] = [];

  /**
   * The inherited mappings come first, so an entry here wins over one of the same name. The two
   * lists name the class of their items.
   */
  override ctorMappings(received: object): CtorMappings {
    return {
      ...super.ctorMappings(received),
      StructureName: new CtorMappingInfoObject(String),
      AccountancyHps: new CtorMappingInfoArray(AccountancyHp),
      AccountancyUserRights: new CtorMappingInfoArray(AccountancyUserRight),
    };
  }

  isPersonal(): boolean {
    return this.AccountancyType === eAccountancyType.Liberal;
  }

  /**
   * Overwrites whatever initials were there. Dots go before the cut, so they don't use up the six
   * characters: "J.D." would become "JD".
   */
  initInitials(): void {
    const name = this.isPersonal() ? `${this.FirstName ?? ""} ${this.LastName ?? ""}` : this.StructureName;
    const initials = Strings.getInitiales(name).replaceAll(".", "").slice(0, maxInitialsLength);
    // Goes through setPropertyValue instead of a plain assignment, as Initials is a property that
    // a page may observe.
    setPropertyValue<Accountancy, "Initials">(this, "Initials", initials);
  }
}
