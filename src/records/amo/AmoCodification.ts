/*
 * Describes a codification row and checks what a user keys into it. `validateInputs` takes the
 * first problem from an ordered list of checks, stamps the edition date if there is none, and
 * passes the result to its callback. The list gives each check as a flag followed by the property,
 * the message and the title, so a new rule is one more entry. Its place in the list decides which
 * message the user sees when several checks fail.
 */
import { eAmoCodeComponentLength } from "../../codes/amo/eAmoCodeComponentLength.js";
import { RegimeCode, RegimeCodeHelper } from "../../codes/amo/RegimeCode.js";
import type { CtorMappings } from "../../foundation/model/CtorMapping.js";
import { dateTimeNow, emptyDate } from "../../foundation/objects/Values.js";
import { toInteger } from "../../foundation/texts/conversions.js";
import { escapeText } from "../../foundation/texts/escapeText.js";
import * as Strings from "../../foundation/texts/Strings.js";
import type { InputsValidationResult } from "../../services/popups/InputsValidationResult.js";
import { CtorMappingInfoObject } from "../core/CtorMappingInfo.js";
import { type InputProblem, toValidationResult } from "../core/InputProblem.js";
import { MedicalObject } from "../core/MedicalObject.js";
import { recipientCodeLength } from "./AmoHelper.js";

const { RegimeCodeLength, CaisseCodeLength, CentreCodeLength } = eAmoCodeComponentLength;

/** A row of the table that names each AMO organisation and tells where its invoices go. */
export class AmoCodification extends MedicalObject {
  TableVersion = 0;
  Name: string | null = null;
  Editable = false;
  /**
   * Stays empty until `validateInputs` accepts the row.
   */
  EditionDate = emptyDate();
  /** Spelled as the server does. */
  UserDeletetion = false;
  UserCreation = false;
  RegimeCode?: string | null;
  CaisseCode?: string | null;
  /** A "?" stands for any digit. */
  CentreCode?: string | null;
  /**
   * Three digits, not all zero, for a row that passes the checks.
   */
  RecipientCode?: string | null;
  ServerCode?: string | null;

  override ctorMappings(received: unknown): CtorMappings {
    return { ...super.ctorMappings(received), Name: new CtorMappingInfoObject(String) };
  }

  override getFilterValue(): string | null | undefined {
    // A row without a name can still be found by its regime code.
    return Strings.isNullOrWhiteSpace(this.Name) ? this.RegimeCode : this.Name;
  }

  validateInputs(callback: (result: InputsValidationResult) => void): void {
    const problem = findInputProblem(this);
    // Set before the callback runs, so that a callback which saves the row already finds the new
    // date. The callback is called once, before this method returns, whether the row is accepted
    // or not.
    if (!problem) this.EditionDate = dateTimeNow();
    callback(toValidationResult(problem));
  }
}

function findInputProblem(row: AmoCodification): InputProblem | null {
  // Takes the flag off the entry and returns the rest, which is the problem itself. Later entries
  // are ignored once one is wrong.
  for (const [isWrong, ...problem] of inputChecks(row)) if (isWrong) return problem;
  return null;
}

/**
 * The whole list is built before the first flag is read, so each condition must cope with missing
 * codes, hence the `?.`. For each code the check for a missing value precedes those on its length
 * or value: an empty regime fails the length check too, but is reported as missing. The zero check
 * on the recipient precedes its length check, so "00" is told as a forbidden value and not as a
 * short code. The centre is checked for length and not for digits, which lets "12??" through.
 */
function inputChecks(row: AmoCodification): (readonly [isWrong: boolean, ...problem: InputProblem])[] {
  const { RegimeCode: regime, CaisseCode: caisse, CentreCode: centre, RecipientCode: recipient } = row;
  return [
    [!row.Name, "Name", "Le nom de l'organisme n'a pas été saisi.", "Nom de l'organisme requis"],
    [!regime, "RegimeCode", "Le code du régime n'a pas été saisi.", "Code Régime requis"],
    [
      regime?.length !== RegimeCodeLength,
      "RegimeCode",
      "Le code Régime doit être saisi sur 2 chiffres.",
      "Code Regime incorrect",
    ],
    // The recipients of the other regimes follow from rules, which a user's row must not override.
    [
      !RegimeCodeHelper.isNoDisposingRulesToDefineCaisseAndCentre(regime),
      "RegimeCode",
      `Le code du régime ne peut valoir que ${RegimeCode.Ampi} ou ${RegimeCode.Autres}.`,
      "Code Régime incorrect",
    ],
    [
      !caisse,
      "CaisseCode",
      "Le code de l'organisme gestionnaire n'a pas été saisi.",
      "Code Organisme Gestionnaire requis",
    ],
    [
      caisse?.length !== CaisseCodeLength,
      "CaisseCode",
      "Le code de l'organisme gestionnaire doit être saisi sur 3 chiffres.",
      "Code Organisme Gestionnaire incorrect",
    ],
    [!centre, "CentreCode", "Le code du centre gestionnaire n'a pas été saisi.", "Code Centre Gestionnaire requis"],
    [
      centre?.length !== CentreCodeLength,
      "CentreCode",
      "Le code du centre gestionnaire doit être saisi sur 4 chiffres.",
      "Code Centre Gestionnaire incorrect",
    ],
    [
      toInteger(caisse) === 0 && toInteger(centre) === 0,
      "CaisseCode",
      "Le code de l'organisme gestionnaire et celui du centre gestionnaire ne peuvent pas tous les 2 vavoir 0.",
      "Codes incohérents",
    ],
    [
      !recipient,
      "RecipientCode",
      "Le code de l'organisme destinataire n'a pas été saisi.",
      "Code Organisme Destinataire requis",
    ],
    [
      toInteger(recipient) === 0,
      "RecipientCode",
      `Le code de l'organisme destinataire ne peut pas valoir ${escapeText(recipient)}.`,
      "Code Organisme Destinataire incorrect",
    ],
    [
      recipient?.length !== recipientCodeLength,
      "RecipientCode",
      "Le code de l'organisme destinataire doit être saisi sur 3 chiffres.",
      "Code Organisme Destinataire incorrect",
    ],
  ];
}
