/*
 * Keeps the code of an insurer's office as three separate parts and derives from them the joined
 * code, the descriptions, a matching level and group 1310 of an invoice. A code given to the
 * constructor goes through `init`, which checks it before cutting it; otherwise the parts stay
 * undefined until they are assigned. Cutting, completing and joining are left to `AmoHelper`,
 * which imports this class as a type only, so the two modules form no cycle at run time. The
 * recipient and server codes aren't part of the nine digits and must be set before `toGroup1310`
 * is called.
 */
import { AmoMatchingLevel } from "../../codes/amo/AmoMatchingLevel.js";
import { eAmoCodeComponentLength } from "../../codes/amo/eAmoCodeComponentLength.js";
import { RegimeCodeHelper } from "../../codes/amo/RegimeCode.js";
import { ArgumentException } from "../../foundation/exceptions/ArgumentException.js";
import { InvalidOperationException } from "../../foundation/exceptions/InvalidOperationException.js";
import type { CtorMappings } from "../../foundation/model/CtorMapping.js";
import { setPropertyValue } from "../../foundation/model/Observable.js";
import { toProperCase } from "../../foundation/texts/casing.js";
import { escapeText } from "../../foundation/texts/escapeText.js";
import { CtorMappingInfoObject } from "../core/CtorMappingInfo.js";
import { MedicalObject } from "../core/MedicalObject.js";
import { getFsvFieldValueString } from "../groups/formats/fsvFields.js";
import { Group1310 } from "../groups/header/Group1310.js";
import { WithLocality } from "../places/WithLocality.js";
import * as AmoHelper from "./AmoHelper.js";
import { describeMissingRecipient, findAddressingProblem } from "./amoProblems.js";

const { RegimeCodeLength, CaisseCodeLength, CentreCodeLength } = eAmoCodeComponentLength;

/** The office of the mandatory insurer that manages a patient's rights. */
export class Amo extends WithLocality(MedicalObject) {
  /** From the widest code to the narrowest. */
  static readonly properties = ["RegimeCode", "CaisseCode", "CentreCode"] as const;

  /** One built from a code has none until the codification names it. */
  Name?: string | null;
  RegimeCode?: string | null;
  CaisseCode?: string | null;
  /**
   * May hold three digits after being keyed in. `getAmoCode` completes them in its result only,
   * while `uiFormatCentreCode` changes the field itself.
   */
  CentreCode?: string | null;
  /** Who receives the invoices, and through which computer centre. The codification gives both before an invoicing. */
  svRecipientCode?: string | null;
  /**
   * Like the recipient code, it is left out of what `buildParamJSon` writes.
   */
  svServerCode?: string | null;

  constructor(amoCode?: string) {
    super();
    // Compares with undefined and not for truthiness, so that an empty text is refused by `init`
    // instead of giving a record without codes.
    if (amoCode !== undefined) this.init(amoCode);
  }

  /** Warns of a dissolved regime. The callback learns whether the run goes on. */
  static checkStillExistenceRegime(
    regimeCode: string | null | undefined,
    isFromVitale: boolean,
    isAskingToContinue: boolean,
    callback: (goesOn: boolean) => void,
  ): void {
    // A null or empty regime counts as nothing to warn of, and the callback gets true before this
    // method returns. Otherwise the callback is handed to the message box.
    if (regimeCode && RegimeCodeHelper.isRegimeNoStillExisting(regimeCode)) {
      RegimeCodeHelper.showNoStillExistenceRegimeMessage(regimeCode, isFromVitale, isAskingToContinue, callback);
    } else callback(true);
  }

  override ctorMappings(received: object): CtorMappings {
    // `Name` comes after the inherited mappings, so this entry wins over one of the same name.
    return { ...super.ctorMappings(received), Name: new CtorMappingInfoObject(String) };
  }

  init(amoCode: string): void {
    // The check comes before the first assignment, so a refused code leaves the record unchanged.
    // It also matters for the getters below, which give empty texts for a wrong length.
    if (!AmoHelper.isInputCodeValid(amoCode, AmoHelper.amoCodeLength)) {
      throw new ArgumentException(`Le code Amo « ${amoCode} » n'est pas composé de 9 chiffres`);
    }
    this.RegimeCode = AmoHelper.getRegimeCode(amoCode);
    this.CaisseCode = AmoHelper.getCaisseCode(amoCode);
    this.CentreCode = AmoHelper.getCentreCode(amoCode);
  }

  /**
   * Stops at the first part that differs and returns the level reached before it: 01/751/0001
   * against 01/751/0002 gives Caisse. The texts are compared as they stand, so a centre "001"
   * doesn't equal "0001".
   */
  match(regimeCode: string, caisseCode: string, centreCode: string): AmoMatchingLevel {
    if (this.RegimeCode !== regimeCode) return AmoMatchingLevel.None;
    if (this.CaisseCode !== caisseCode) return AmoMatchingLevel.Regime;
    return this.CentreCode === centreCode ? AmoMatchingLevel.Centre : AmoMatchingLevel.Caisse;
  }

  getAmoCode(separator?: string): string {
    return AmoHelper.getAmoCode(this, separator);
  }

  isRecipientCode(): boolean {
    // A recipient of three zeros counts as not found, just like null or an empty text.
    return !!this.svRecipientCode && this.svRecipientCode !== "000";
  }

  /** Encoded for a message box. */
  getRecipientCodeNotFoundMessage(): string {
    // The description contains the name of the organisation, whose "<" or "&" would otherwise be
    // read as markup by the box.
    return escapeText(describeMissingRecipient(this));
  }

  toGroup1310(): Group1310 {
    // Must come before the group is filled: the `?? ""` below would turn a missing code into an
    // empty text without any error. A centre of three digits is refused here and not completed, so
    // it has to be formatted beforehand.
    const problem = findAddressingProblem(this);
    if (problem) throw new InvalidOperationException(problem);
    const group = new Group1310();
    group.P01 = getFsvFieldValueString(this.RegimeCode ?? "", RegimeCodeLength);
    group.P02 = getFsvFieldValueString(this.CaisseCode ?? "", CaisseCodeLength);
    group.P03 = getFsvFieldValueString(this.CentreCode ?? "", CentreCodeLength);
    group.P04 = getFsvFieldValueString(this.svRecipientCode ?? "", AmoHelper.recipientCodeLength);
    group.P05 = getFsvFieldValueString(this.svServerCode ?? "", AmoHelper.serverCodeLength);
    return group;
  }

  /** The regime tells on which side a short centre is completed, so a form waits for the codes before it. */
  uiFormatCentreCode(): void {
    if (!AmoHelper.isInputCodeValid(this.RegimeCode, RegimeCodeLength)) return;
    if (!AmoHelper.isInputCodeValid(this.CaisseCode, CaisseCodeLength)) return;
    // A centre that hasn't exactly three digits comes back as it is, so calling this again leaves
    // "1230" alone.
    setPropertyValue(this, "CentreCode", AmoHelper.formatCentreCode(this.CentreCode, this.RegimeCode));
  }

  override getFilterValue(): string | null | undefined {
    return this.Name;
  }

  getAutoCompleteTemplate(): string | null | undefined {
    return this.Name;
  }

  getAutoCompleteTemplateWhenSelected(): string | null | undefined {
    return this.getAutoCompleteTemplate();
  }

  uiGetFormattedAmoCode(): string {
    return this.getAmoCode(" ");
  }

  uiGetLocalityNameToProperCase(): string {
    return toProperCase(this.LocalityName);
  }

  /**
   * The result is plain text with the name unescaped, so it must be encoded before it goes into
   * markup.
   */
  getDescription(): string {
    return AmoHelper.getAmoDescription(this);
  }
}
