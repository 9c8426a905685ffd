/*
 * Checks the data that accompanies an invoicing number. invoicingContextChecks is an ordered list
 * of functions that take the record and return null or a failure; whereRequired wraps those that
 * count only when the record needs an invoicing context, while the others set their own
 * conditions. The health centre fields share one check, driven by a table of labels and lengths.
 * The speciality and zone rules also depend on the software's own speciality, read from
 * globals.KelmConfig. checkStructureNumber is the one check that changes the record.
 */
import { CategoryCodeHelper } from "../../../codes/people/professionals/CategoryCodeHelper.js";
import { ConventionalCode } from "../../../codes/people/professionals/ConventionalCode.js";
import { PracticeMode } from "../../../codes/people/professionals/PracticeMode.js";
import { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { SpecialityCodeHelper } from "../../../codes/people/professionals/SpecialityCodeHelper.js";
import { ZidCodeHelper } from "../../../codes/people/professionals/ZidCode.js";
import { ZikCode } from "../../../codes/people/professionals/ZikCode.js";
import { isOneOf } from "../../../foundation/enums/isOneOf.js";
import * as Checker from "../../../foundation/identifiers/Checker.js";
import { setPropertyValue } from "../../../foundation/model/Observable.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import * as Strings from "../../../foundation/texts/Strings.js";
import type { Hp } from "../../../records/people/professionals/Hp.js";
import { type Finding, failure } from "../../../services/popups/inputsValidation.js";
import { globals } from "../../../shared.js";
import { mustHaveSoftwareSpeciality } from "./invoicingNumberChecks.js";

type HpCheck = (hp: Hp) => Finding;

/**
 * The condition is asked at each run, not when the list is built, so it follows what the user
 * changes on the form. Where no context is required the check is skipped and counts as passed.
 */
const whereRequired =
  (check: HpCheck): HpCheck =>
  (hp) =>
    hp.isInvoicingContextInfosRequired() ? check(hp) : null;

/** Group 15 carries them. */
const healthCenterFields = [
  { member: "CsCategory", label: "Catégorie", isRequired: true, maxLength: 3 },
  { member: "CsLegalStatus", label: "Statut juridique", isRequired: false, maxLength: 2 },
  { member: "CsMethodFixingPrices", label: "Mode de fixation des tarifs", isRequired: false, maxLength: 2 },
] as const;

/** What goes with an invoicing number into every electronic invoice. */
export const invoicingContextChecks: readonly HpCheck[] = [
  whereRequired(checkPracticeMode),
  checkRppsNumber,
  ...[checkSpeciality, checkCabinetCode, checkConventionalCode, checkZidCode, checkZikCode].map(whereRequired),
  checkStructureNumber,
  ...healthCenterFields.map((field) => (hp: Hp) => checkHealthCenterField(hp, field)),
];

function checkPracticeMode(hp: Hp): Finding {
  // A missing mode and None are the same: nothing chosen.
  if ((hp.PracticeMode ?? PracticeMode.None) !== PracticeMode.None) return null;
  return failure("PracticeMode", "Veuillez préciser le mode d'exercice.", "Mode d'exercice requis");
}

/**
 * Optional, so an empty number passes. It isn't wrapped in whereRequired: a number that is there
 * must be right even if the record needs no invoicing context.
 */
function checkRppsNumber({ RppsNumber: number }: Hp): Finding {
  if (!number) return null;
  if (!Checker.checkPrescriberRPPSNumberLength(number)) {
    return failure("RppsNumber", "Le numéro RPPS est incomplet.", "RPPS incomplet");
  }
  if (Checker.checkPrescripteurRPPSNumber(number)) return null;
  return failure("RppsNumber", "Le numéro RPPS est incorrect.", "RPPS incorrect");
}

function checkSpeciality(hp: Hp): Finding {
  const refuse = (message: string, title: string) => failure("SpecialityCode", message, title);
  // A missing code is asked for, while Undefined is called incorrect. After a card the first
  // message is the likely one, since copyCodes turns Undefined into null.
  const code = hp.SpecialityCode ?? SpecialityCode.None;
  if (code === SpecialityCode.None) return refuse("Veuillez préciser la spécialité.", "Spécialité requise");
  if (code === SpecialityCode.Undefined)
    return refuse("La spécialité indiquée est incorrecte.", "Spécialité incorrecte");
  const { specialityCode } = globals.KelmConfig;
  // The software's speciality passes at once. Another one is refused only for a titular whose
  // number isn't a test number.
  if (code === specialityCode || !mustHaveSoftwareSpeciality(hp)) return null;
  const message = `La spécialité sélectionnée doit être ${SpecialityCodeHelper.toTextWithCode(specialityCode)}.`;
  return refuse(message, "Spécialité incorrect");
}

function checkCabinetCode(hp: Hp): Finding {
  // Compared with null rather than tested for truth, so a code of 0 would count as given.
  if (!hp.isTitular() || hp.CabinetCode != null) return null;
  return failure("CabinetCode", "Veuillez saisir le code cabinet.", "Code cabinet requis");
}

/** Auxiliaries have neither the right to exceed nor free fees. */
const isRefusedConvention = isOneOf(
  ConventionalCode.ContractedWithExceed,
  ConventionalCode.ContractedWithFreeFies,
  ConventionalCode.Undefined,
);

/**
 * Nothing selected and a refused code get different messages, so null has to be handled before
 * isRefusedConvention.
 */
function checkConventionalCode({ ConventionalCode: code }: Hp): Finding {
  if (code == null) {
    return failure("ConventionalCode", "Veuillez sélectionner le code Convention.", "Code convention requis");
  }
  if (!isRefusedConvention(code)) return null;
  return failure("ConventionalCode", "Le code Convention sélectionné est incorrect.", "Code convention incorrect");
}

/**
 * These specialities need a zone when contracted. Without a contract, checkZidCode asks for one
 * whatever the speciality.
 */
const hasContractedZones = isOneOf(SpecialityCode.Infirmier, SpecialityCode.MasseurKine);

/** The zones are those of the software's speciality, whatever the record's. */
function checkZidCode({ ConventionalCode: convention, ZidCode: zone }: Hp): Finding {
  // With Contracted, a software for nurses requires a zone, and one for a speciality outside
  // hasContractedZones accepts any value, even none. With NotContracted a zone is required in
  // both.
  const isZoned =
    convention === ConventionalCode.NotContracted ||
    (convention === ConventionalCode.Contracted && hasContractedZones(globals.KelmConfig.specialityCode));
  // The accepted zones depend on the convention, so a zone chosen under one convention may be
  // refused once the convention changes.
  if (!isZoned || ZidCodeHelper.dataSource(convention).some(({ value }) => value === zone)) return null;
  return zone
    ? failure("ZidCode", "Le code zone tarifaire (ZID) sélectionné est incorrect.", "Code Zone Tarifaire incorrect")
    : failure("ZidCode", "Veuillez sélectionner le code zone tarifaire (ZID).", "Code Zone Tarifaire requis");
}

function checkZikCode({ ZikCode: zone }: Hp): Finding {
  // Lists what is accepted: any other value fails, with Undefined reported as incorrect and the
  // rest, null included, as not selected.
  if (zone === ZikCode.NoIK || zone === ZikCode.IKP || zone === ZikCode.IKM) return null;
  return zone === ZikCode.Undefined
    ? failure("ZikCode", "Le code zone IK (ZIK) sélectionné est incorrect.", "Code Zone IK incorrect")
    : failure("ZikCode", "Veuillez sélectionner le code zone IK.", "Code Zone IK requis");
}

/** The width of field 10 of group 1870. */
const structureNumberSize = 14;

/** An accepted number is put in capitals. */
function checkStructureNumber(hp: Hp): Finding {
  const number = hp.StructureIdentifier;
  if (!number) return null;
  // Lower case is let through because accepted numbers are capitalised below: "ab12" is stored as
  // "AB12", while "ab-12" is refused for its dash.
  if (number.length > structureNumberSize || /[^a-z\d]/i.test(number)) {
    const message = `Le N° de la structure ne peut contenir que des chiffres ou des lettres sans accent (${structureNumberSize} au maximum).`;
    return failure("StructureIdentifier", message, "N° de la structure");
  }
  // Reached only by an accepted number, so a refused one stays as typed. Running the check again
  // changes nothing more.
  setPropertyValue(hp, "StructureIdentifier", number.toUpperCase());
  return null;
}

/** Of the centre itself, not of its employees. */
function checkHealthCenterField(hp: Hp, field: (typeof healthCenterFields)[number]): Finding {
  if (!hp.isTitular() || !CategoryCodeHelper.isHealthCenter(hp)) return null;
  const { member, label, isRequired, maxLength } = field;
  // The table is declared "as const", so the compiler knows that member is one of the three field
  // names.
  const value = hp[member];
  // A blank value is a problem for CsCategory alone; the two optional fields pass.
  if (Strings.isNullOrWhiteSpace(value)) {
    return isRequired ? failure(member, `Veuillez compléter le champ « ${label} ».`, "Information requise") : null;
  }
  // Unlike the structure number, the value isn't capitalised for the user. For CsCategory, limited
  // to 3 characters, "A12" passes but "a12" and "A123" are refused.
  if (value.length <= maxLength && /^[A-Z\d]+$/.test(value)) return null;
  return failure(
    member,
    `La valeur saisie <strong>« ${escapeText(value)} »</strong> pour le champ <strong>« ${label} »</strong> n'a pas le bon format.\n` +
      `Ce champ doit être composé des caracères A à Z (en majuscule) et 0 à 9 et ne doit pas dépasser ${maxLength} caratères.`,
    "Information incorrecte",
  );
}
