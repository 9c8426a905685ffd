/*
 * Holds the identity read from a professional's card and converts it both ways: from a Group1 when
 * the card is read, and back to one for invoicing. It can also produce a new professional who
 * keeps this same card. The practice situation is a separate object, which loading the identity
 * leaves untouched.
 */
import type { HpSmartcardType } from "../../../codes/people/professionals/HpSmartcardType.js";
import { NationalIdentificationType } from "../../../codes/people/professionals/NationalIdentificationType.js";
import { emptyDate } from "../../../foundation/dates/arithmetic.js";
import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import type { ValueBag } from "../../../foundation/model/ValueBag.js";
import { toInteger } from "../../../foundation/texts/conversions.js";
import { engine } from "../../../shared.js";
import { CtorMappingInfoObject } from "../../core/CtorMappingInfo.js";
import { MedicalObject } from "../../core/MedicalObject.js";
import { Group1 } from "../../groups/cps/Group1.js";
import * as Person from "../Person.js";
import type { Hp } from "./Hp.js";
import { HpSmartcardContext } from "./HpSmartcardContext.js";

/** A professional's card (CPS). */
export class HpSmartcard extends MedicalObject {
  /**
   * A null here is left out of what is sent, whereas an empty text isn't held back by that rule.
   */
  HpId: string | null = "";
  ReadDate: Date = emptyDate();
  SmartcardType?: HpSmartcardType;
  NationalIdentifierType?: NationalIdentificationType;
  NationalIdentifier = "";
  NationalIdentifierKey = 0;
  CivilityCode = 0;
  LastName = "";
  FirstName = "";
  CodeProfession = "";
  CodeSpeciality = "";
  Profession = "";
  Speciality = "";
  UsualLastName = "";
  PatronymicName = "";
  /** The chosen one of the card's practice situations. */
  HpSmartcardContext?: HpSmartcardContext | null;

  override _isPropertySerializable(name: string, bag: ValueBag): boolean {
    return !(name === "HpId" && this.HpId == null) && super._isPropertySerializable(name, bag);
  }

  /**
   * The mappings of the base class are kept, and the situation is rebuilt with its own class so
   * that its methods can be called.
   */
  override ctorMappings(received: object): CtorMappings {
    return { ...super.ctorMappings(received), HpSmartcardContext: new CtorMappingInfoObject(HpSmartcardContext) };
  }

  /** The read is dated by the device's clock, whatever day the host has set. */
  loadFromFsvGroup(group: Group1): void {
    // The group's values go through toInteger for the numeric fields, while an absent text becomes
    // an empty one. The profession and speciality fields aren't filled by this method.
    this.SmartcardType = toInteger(group.P01);
    this.NationalIdentifierType = toInteger(group.P02);
    this.NationalIdentifier = group.P03 ?? "";
    this.NationalIdentifierKey = toInteger(group.P04);
    this.CivilityCode = toInteger(group.P05);
    this.LastName = group.P06 ?? "";
    this.FirstName = group.P07 ?? "";
    this.ReadDate = new Date();
  }

  toGroup1(): Group1 {
    const group = new Group1();
    group.loadFromDB(this);
    return group;
  }

  toHp(): Hp {
    // The class is reached through engine because Hp.ts itself imports this module; a direct
    // import of its value would make the two modules depend on each other while loading.
    const hp = new engine.Hp();
    // This stores the card itself, not a copy, and marks it as read. The invoicing fields are
    // filled only if a situation was set beforehand.
    hp.fillFromHpSmartcard(this);
    return hp;
  }

  getFullName(): string {
    return Person.getFormalName(this);
  }

  isRppsNumber(): boolean {
    const { RPPS, RPPSAndEmploy } = NationalIdentificationType;
    return this.NationalIdentifierType === RPPS || this.NationalIdentifierType === RPPSAndEmploy;
  }

  /** An employee's number follows it in the national identifier. */
  getRppsNumber(): string {
    // The first eleven characters are the RPPS number, so a thirteen-character identifier loses
    // its last two. Other identifier types give an empty text, not null.
    return this.isRppsNumber() ? this.NationalIdentifier.slice(0, 11) : "";
  }
}
