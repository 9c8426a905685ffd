/*
 * Checks the fields that conventions and groupings share, and writes the stored form of their
 * codes back into the row. `checkIdentity` covers signatory, category and secondary criterion,
 * then completes the row once all three pass. The AMC number is checked separately, because a
 * grouping needs one and a convention can do without.
 */
import { AmcManagementType } from "../../../codes/amc/AmcManagementType.js";
import { CategoryCode } from "../../../codes/people/professionals/CategoryCode.js";
import { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { setPropertyValue } from "../../../foundation/model/Observable.js";
import { globals } from "../../../shared.js";
import type { InputProblem } from "../../core/InputProblem.js";
import type { AbsAmcGroupingConvention } from "./AbsAmcGroupingConvention.js";
import { amcCodeLength, formatAmcInfo, signatoryCodeLength, validateSecondaryEndPoint } from "./AmcHelper.js";
import { isOnlyZeros } from "./storedCodes.js";

/** The checks of a convention or a grouping that was keyed in. */

type Row = AbsAmcGroupingConvention;

/** A code of zeros isn't formatted, which would empty it: a later check must still see it. */
export const toStoredCode = (code: string | null, length: number): string | null =>
  code && (code.length < length && !isOnlyZeros(code) ? formatAmcInfo(code, length) : code.toUpperCase());

export function checkIdentity(row: Row): InputProblem | null {
  const problem = checkSignatory(row) ?? checkCategory(row) ?? checkSecondaryCriterion(row);
  // Only a row without a problem gets the default speciality and the padded AMC number. The
  // signatory code and convention type may already have been rewritten by then.
  if (!problem) complete(row);
  return problem;
}

function checkSignatory(row: Row): InputProblem | null {
  if (!row.SignatoryCode) {
    return ["SignatoryCode", "Veuillez saisir l'identifiant du signataire.", "Identifiant du signataire requis"];
  }
  if (isOnlyZeros(row.SignatoryCode)) {
    const message = "Le code de l'identifiant du signataire ne peut pas contenir que des '0'.";
    return ["SignatoryCode", message, "Identifiant du signataire incorrect"];
  }
  // Zeros were refused above, so a short code is padded here: "ab" becomes "00000000AB".
  setPropertyValue(row, "SignatoryCode", toStoredCode(row.SignatoryCode, signatoryCodeLength));
  return null;
}

function checkCategory(row: Row): InputProblem | null {
  // Category 0 is a valid one, so only null and None count as missing.
  if ((row.CategoryCode ?? CategoryCode.None) !== CategoryCode.None) return null;
  return ["CategoryCode", "Veuillez indiquer le code Catégorie du professionnel de santé.", "Code Catégorie requis"];
}

function checkSecondaryCriterion(row: Row): InputProblem | null {
  // The type decides the rules: "ro" is stored as "RO", and must be checked as such.
  if (row.ConventionType) setPropertyValue(row, "ConventionType", row.ConventionType.toUpperCase());
  const isSingle = row.isSingleManagement();
  // `validateSecondaryEndPoint` accepts a blank, so single management has to ask for the value
  // here. In separate management it may stay empty.
  if (isSingle && !row.SecondaryEndPoint?.trim()) {
    return ["SecondaryEndPoint", "Indiquez le critère secondaire.", "Critère secondaire requis"];
  }
  const management = isSingle ? AmcManagementType.Single : AmcManagementType.Separate;
  const { errorMessage } = validateSecondaryEndPoint(row.SecondaryEndPoint, management);
  return errorMessage ? ["SecondaryEndPoint", errorMessage, "Critère secondaire incorrect"] : null;
}

function complete(row: Row): void {
  // Without a speciality, `getCompositeKey` would write "00", so the configured one is taken.
  if ((row.SpecialityCode ?? SpecialityCode.None) === SpecialityCode.None) {
    setPropertyValue(row, "SpecialityCode", globals.KelmConfig.specialityCode);
  }
  // A pattern is padded too: "12??" becomes "00000012??".
  setPropertyValue(row, "AmcCode", toStoredCode(row.AmcCode, amcCodeLength));
}

export function checkAmcCodePresence(row: Row): InputProblem | null {
  if (row.AmcCode) return null;
  return ["AmcCode", "Veuillez saisir le numéro de l'organisme complémentaire.", "Numéro de la complémentaire requis"];
}

export function checkAmcCode(row: Row): InputProblem | null {
  // "000" arrives here unchanged. Had it been formatted, it would be empty and pass for a
  // convention without a number.
  if (!isOnlyZeros(row.AmcCode)) return null;
  const message = "Le code de l'organisme complémentaire ne peut pas contenir que des '0'.";
  return ["AmcCode", message, "Numéro de la complémentaire incorrect"];
}
