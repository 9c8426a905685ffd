/*
 * Writes an accepted card and its chosen situation into the record. The identity always goes in,
 * taken from the structure for a titular health centre and from the card's holder otherwise; the
 * invoicing number, the practice data and the codes follow unless only the identity is wanted.
 * Writes to the record pass through setPropertyValue, and their order matters. Nothing is compared
 * or refused here: initHpFromSmartcard does that before calling.
 */
import { KindType } from "../../../codes/people/patients/KindType.js";
import { CategoryCodeHelper } from "../../../codes/people/professionals/CategoryCodeHelper.js";
import { CivilityCode } from "../../../codes/people/professionals/CivilityCode.js";
import { ConventionalCode } from "../../../codes/people/professionals/ConventionalCode.js";
import { PracticeMode } from "../../../codes/people/professionals/PracticeMode.js";
import { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { ZidCode } from "../../../codes/people/professionals/ZidCode.js";
import { ZikCode } from "../../../codes/people/professionals/ZikCode.js";
import { eExecutePracticeMode } from "../../../codes/people/substitutes/eExecutePracticeMode.js";
import { setPropertyValue } from "../../../foundation/model/Observable.js";
import * as Strings from "../../../foundation/texts/Strings.js";
import { notifyChange } from "../../../platform/changes.js";
import * as Person from "../../../records/people/Person.js";
import type { Hp } from "../../../records/people/professionals/Hp.js";
import type { HpSmartcard } from "../../../records/people/professionals/HpSmartcard.js";
import type { HpSmartcardContext } from "../../../records/people/professionals/HpSmartcardContext.js";

/** Any other title, such as "Docteur", says nothing of the civility. */
const civilities = new Map([
  [CivilityCode.Madame, KindType.Mrs],
  [CivilityCode.Mesdames, KindType.Mrs],
  [CivilityCode.Mademoiselle, KindType.Miss],
  [CivilityCode.Mesdemoiselles, KindType.Miss],
  [CivilityCode.Monsieur, KindType.Mr],
  [CivilityCode.Messieurs, KindType.Mr],
]);

/** The form reacts to each write, so the kind, the type and the invoicing number come before what they clear. */
export function copyCard(hp: Hp, card: HpSmartcard, situation: HpSmartcardContext, onlyIdentity: boolean): void {
  // Done before isTitular() is asked below. Any other practice mode leaves the record's type as it
  // is.
  if (situation.PracticeMode === PracticeMode.Substitute) {
    setPropertyValue(hp, "ExecutePracticeMode", eExecutePracticeMode.SubstituteWithCPS);
  }
  setPropertyValue(hp, "NationalIdentificationType", card.NationalIdentifierType);
  setPropertyValue(hp, "NationalIdentificationNumber", card.NationalIdentifier);
  // A record that isn't titular takes the holder's name even if the situation is that of a health
  // centre.
  if (hp.isTitular() && CategoryCodeHelper.isHealthCenter(situation)) copyCenterName(hp, situation);
  else copyHolderName(hp, card);
  if (!onlyIdentity) copySituation(hp, card, situation);
  // Announced by hand and last, since no write above names this method as changed.
  notifyChange(hp, "isExecutePracticeModeDisabled()");
}

function copyCenterName(hp: Hp, situation: HpSmartcardContext): void {
  // Clears what an earlier entry left. checkNames accepts an empty first name for a health centre.
  setPropertyValue(hp, "FirstName", "");
  setPropertyValue(hp, "LastName", situation.StructureName);
  // "Centre de soins infirmiers".
  if (Strings.isNullOrWhiteSpace(hp.Initials)) setPropertyValue(hp, "Initials", "CSI");
}

function copyHolderName(hp: Hp, card: HpSmartcard): void {
  setPropertyValue(hp, "FirstName", card.FirstName);
  setPropertyValue(hp, "LastName", card.LastName);
  // Computed from the record, so both names must be written first. Initials already there are
  // kept.
  if (Strings.isNullOrWhiteSpace(hp.Initials)) setPropertyValue(hp, "Initials", Person.computeInitials(hp));
  // A title that isn't in the map gives undefined, and the present kind is written back.
  setPropertyValue(hp, "KindType", civilities.get(card.CivilityCode) ?? hp.KindType);
}

function copySituation(hp: Hp, card: HpSmartcard, situation: HpSmartcardContext): void {
  setPropertyValue(hp, "InvoicingNumber", situation.getInvoicingNumber());
  setPropertyValue(hp, "RppsNumber", card.getRppsNumber());
  setPropertyValue(hp, "HpSmartcard", card);
  // Once set, confirmSubstituteNumber no longer asks about the number, and findProblem suggests
  // another card or situation instead of typing.
  setPropertyValue(hp, "SmartcardRead", true);
  setPropertyValue(hp, "PracticeMode", situation.PracticeMode);
  setPropertyValue(hp, "StructureIdentifier", situation.StructureIdentifier);
  copyCodes(hp, situation);
  // The link goes both ways: the record holds the card, and the card holds the record's Id.
  card.HpId = hp.Id;
}

/** The cards of substitutes and of health centres leave codes undefined. A centre is one of contracted nurses. */
function copyCodes(hp: Hp, situation: HpSmartcardContext): void {
  const isCenter = CategoryCodeHelper.isHealthCenter(situation);
  // A centre's card with an undefined convention gives null here, then Contracted below; outside a
  // centre the null is written, and replaces any earlier code. A code that the card does define
  // wins in both cases.
  const speciality = unless(situation.SpecialityCode, SpecialityCode.Undefined);
  const convention = unless(situation.ConventionalCode, ConventionalCode.Undefined);
  setPropertyValue(hp, "SpecialityCode", speciality ?? (isCenter ? SpecialityCode.Infirmier : null));
  setPropertyValue(hp, "ConventionalCode", convention ?? (isCenter ? ConventionalCode.Contracted : null));
  // The zones have no fallback, even for a centre: an undefined one empties the field, to be
  // filled in on the form.
  setPropertyValue(hp, "ZidCode", unless(situation.ZidCode, ZidCode.Undefined));
  setPropertyValue(hp, "ZikCode", unless(situation.ZikCode, ZikCode.Undefined));
}

/**
 * Turning the undefined code into null is what lets ?? supply a default. Other values pass through
 * unchanged.
 */
const unless = <Code>(code: Code, undefinedCode: Code): Code | null => (code === undefinedCode ? null : code);
