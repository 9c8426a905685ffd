/*
 * Checks who the professional is: type, names, national number, user account, replaced holders and
 * agenda colour. Each check takes the record and returns null when it has no objection, or a
 * failure that names the field, the message and its title. identityChecks sets their order. What
 * differs between ADELI and RPPS numbers sits in keyedNumbers, which both number checks reach
 * through rulesOf. The record is read and not changed.
 */
import { CategoryCodeHelper } from "../../../codes/people/professionals/CategoryCodeHelper.js";
import {
  NationalIdentificationType,
  NationalIdentificationTypeHelper,
  NationalIdentificationTypeSubstituteHelper,
} from "../../../codes/people/professionals/NationalIdentificationType.js";
import { eExecutePracticeMode } from "../../../codes/people/substitutes/eExecutePracticeMode.js";
import { isCndaMode } from "../../../codes/runtime/isCndaMode.js";
import * as Checker from "../../../foundation/identifiers/Checker.js";
import * as Strings from "../../../foundation/texts/Strings.js";
import type { Hp } from "../../../records/people/professionals/Hp.js";
import { type Finding, failure } from "../../../services/popups/inputsValidation.js";
import { globals } from "../../../shared.js";

const { ADELI, RPPS } = NationalIdentificationType;

/** The national numbers that have a key. */
const keyedNumbers = new Map([
  [ADELI, { size: "9 caractères", isComplete: Checker.checkADELINumberLength, isCorrect: Checker.checkADELINumber }],
  [
    RPPS,
    {
      size: "11 chiffres",
      isComplete: Checker.checkPrescriberRPPSNumberLength,
      isCorrect: Checker.checkPrescripteurRPPSNumber,
    },
  ],
]);

/**
 * Undefined both without a type and for a type that has no key, so callers have a single case to
 * handle. The test is for null and undefined alone: a type whose value is 0 would still be looked
 * up.
 */
const rulesOf = ({ NationalIdentificationType: type }: Hp) => (type == null ? undefined : keyedNumbers.get(type));

/** "ADELI" or "RPPS"; the other types have no short name. */
export const identificationLabel = (hp: Hp): string =>
  rulesOf(hp) ? NationalIdentificationTypeSubstituteHelper.toText(hp.NationalIdentificationType) : "";

/**
 * A missing mode counts as None, so null, undefined and None all mean that no type was chosen.
 */
export const hasKind = (hp: Hp): boolean =>
  (hp.ExecutePracticeMode ?? eExecutePracticeMode.None) !== eExecutePracticeMode.None;

/** The account comes early, so that a substitute who can't have one isn't asked for their periods in vain. */
export const identityChecks = [
  checkKind,
  checkNames,
  checkSubstituteIdentification,
  checkUserAccount,
  checkHolders,
  checkAgendaColor,
  checkNationalIdentification,
];

function checkKind(hp: Hp): Finding {
  if (hasKind(hp)) return null;
  return failure("ExecutePracticeMode", "Veuillez préciser le type du professionnel.", "Type de professionnel requis");
}

function checkNames(hp: Hp): Finding {
  if (!hp.LastName) return failure("LastName", "Veuillez indiquer le nom du professionnel de santé.", "Nom requis");
  // A health centre has a name but no first name, which is how copyCenterName fills the record.
  if (hp.FirstName || CategoryCodeHelper.isHealthCenter(hp)) return null;
  return failure("FirstName", "Veuillez indiquer le prénom du professionnel de santé.", "Prénom requis");
}

/**
 * Ties every problem with the number to the same field, for the two checks that share it.
 */
const numberFailure = (message: string, title: string) => failure("NationalIdentificationNumber", message, title);

/**
 * Type and number are compulsory for a substitute with a CPS, whereas checkNationalIdentification
 * lets a missing type pass. As this one comes earlier in the list, its messages, which speak of
 * the substitute, come first.
 */
function checkSubstituteIdentification(hp: Hp): Finding {
  if (!hp.isSubstituteWithCPS()) return null;
  if (hp.NationalIdentificationType == null) {
    return failure(
      "NationalIdentificationType",
      "Veuillez sélectionner le type du numéro d'identification national du remplaçant.",
      "Type du numéro d'identification national requis",
    );
  }
  const number = hp.NationalIdentificationNumber;
  const label = identificationLabel(hp);
  if (!number) {
    return numberFailure(`Veuillez saisir le n° ${label} du remplaçant.`, "Numéro d'identification national requis");
  }
  const rules = rulesOf(hp);
  // For a type without a key, being filled in is enough.
  if (!rules) return null;
  // Length is tested before the key, so that an ADELI number of 8 characters instead of 9 is
  // called incomplete rather than incorrect.
  if (!rules.isComplete(number)) return numberFailure(`Le n° ${label} est incomplet.`, `N° ${label} incomplet`);
  return rules.isCorrect(number) ? null : numberFailure(`Le n° ${label} est incorrect.`, `N° ${label} incorrect`);
}

/** In the approval tests the form itself creates the account, and so asks for all of it. */
function checkUserAccount(hp: Hp): Finding {
  if (!hp.isSubstituteWithCPS()) return null;
  // The address is needed in both modes; the approval tests merely add the sentence on its use as
  // a login.
  if (Strings.isNullOrWhiteSpace(hp.Email)) {
    const purpose = isCndaMode() ? "<br/><br/>Elle servira d'identifiant de connexion au logiciel." : "";
    return failure("Email", `Veuillez saisir l'adresse E-mail du remplaçant.${purpose}`, "E-mail requis");
  }
  // Outside the approval tests the address is enough, and neither password nor mobile number is
  // asked for.
  if (!isCndaMode()) return null;
  // Only a new record needs a password. The mobile number below is asked for on existing records
  // as well.
  if (hp.isNew() && Strings.isNullOrWhiteSpace(hp.SubstituteWithCpsUserPassword)) {
    const message = "Veuillez indiquer un mot de passe pour le compte utilisateur du remplaçant.";
    return failure("SubstituteWithCpsUserPassword", message, "Mot de passe requis");
  }
  if (!Strings.isNullOrWhiteSpace(hp.CellNumber)) return null;
  const message = "Veuillez indiquer un n° de mobile pour le compte utilisateur du remplaçant.";
  return failure("CellNumber", message, "N° de mobile requis");
}

function checkHolders(hp: Hp): Finding {
  if (!hp.isSubstituteOrSubstituteWithCPS()) return null;
  // A missing list is treated as an empty one, and refused in the same way.
  const links = hp.HpExecutePhysicals ?? [];
  if (!links.length) {
    // The configuration changes the wording alone: at least one link is required in either case.
    const [holders, title] = globals.KelmConfig.isOnlyCentreSanteHps()
      ? ["les centres de soins pour lesquels il exerce.", "Centres de soins employeurs requis"]
      : ["les titulaires qu'il remplace.", "Titulaires remplacés requis"];
    const message = `Comme le type du professionnel de santé est « <strong>${hp.getExecutePracticeModeText()}</strong> », vous devez sélectionner ${holders}`;
    return failure("HpExecutePhysicals", message, title);
  }
  // Periods are asked only of substitutes with a CPS, and each link needs at least one: with two
  // holders, one having a period and the other an empty list, the check fails. every() would
  // accept an empty list, but that case has already been refused above.
  if (!hp.isSubstituteWithCPS() || links.every((link) => link.Replacements?.length)) return null;
  const message = "Vous devez saisir les périodes de remplacement des remplacements indiqués.";
  return failure("HpExecutePhysicals", message, "Périodes de remplacement requises");
}

function checkAgendaColor(hp: Hp): Finding {
  if (!Strings.isNullOrWhiteSpace(hp.AgendaColor)) return null;
  const message = "Veuillez sélectionner la couleur permettant d'identifier le professionnel de santé.";
  return failure("AgendaColor", message, "Couleur d'identification requise");
}

/**
 * The type is optional here, but choosing one makes the number compulsory. Without a type the
 * number isn't looked at, even if it is filled in.
 */
export function checkNationalIdentification(hp: Hp): Finding {
  const { NationalIdentificationType: type, NationalIdentificationNumber: number } = hp;
  if (type == null) return null;
  if (Strings.isNullOrWhiteSpace(number)) {
    return numberFailure(
      `Veuillez saisir le n° d'identification correspondant au type « <strong>${NationalIdentificationTypeHelper.toText(type)}</strong> » sélectionné.`,
      "N° d'identification national requis",
    );
  }
  const rules = rulesOf(hp);
  if (!rules) return null;
  // Built past the guard because identificationLabel gives an empty text for a type without rules.
  const subject = `Le numéro ${identificationLabel(hp)}`;
  if (!rules.isComplete(number)) {
    // The size is display text, as in "11 chiffres nécessaires" for RPPS; isComplete is what
    // decides.
    const message = `${subject} n'a pas la bonne longueur (${rules.size} nécessaires).`;
    return numberFailure(message, "N° d'identification national incomplet");
  }
  if (rules.isCorrect(number)) return null;
  return numberFailure(`${subject} est incorrect (numéro ou clé invalide).`, "N° d'identification national incorrect");
}
