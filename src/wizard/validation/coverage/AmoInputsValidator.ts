/*
 * Checks the three codes of an AMO and then its name, and reports the first finding in that order.
 * Each code goes through the same helper, which receives the property to point at, the label to
 * show and the number of digits required.
 */
import { eAmoCodeComponentLength } from "../../../codes/amo/eAmoCodeComponentLength.js";
import { firstCharDown } from "../../../foundation/texts/casing.js";
import * as Strings from "../../../foundation/texts/Strings.js";
import type { Amo } from "../../../records/amo/Amo.js";
import { isInputCodeValid } from "../../../records/amo/AmoHelper.js";
import type { InputsValidationResult } from "../../../services/popups/InputsValidationResult.js";
import { type Finding, failure, firstFailure } from "../../../services/popups/inputsValidation.js";
import { InputsValidator } from "../InputsValidator.js";

const { RegimeCodeLength, CaisseCodeLength, CentreCodeLength } = eAmoCodeComponentLength;

/** Checks the organisation that an electronic invoice is addressed to. */
export class AmoInputsValidator extends InputsValidator {
  /** The reference data aren't consulted: an organisation that they don't know is refused when it is invoiced. */
  validate(amo: Amo): InputsValidationResult {
    // A check that returns null has found nothing, so a success here means that all four passed.
    return this._keep(
      firstFailure(
        () => checkCode(amo.RegimeCode, "RegimeCode", "Code régime", RegimeCodeLength),
        () => checkCode(amo.CaisseCode, "CaisseCode", "Code caisse", CaisseCodeLength),
        () => checkCode(amo.CentreCode, "CentreCode", "Code centre", CentreCodeLength),
        () =>
          Strings.isNullOrWhiteSpace(amo.Name)
            ? failure("Name", "Le nom de l'AMO n'a pas été indiqué.", "Nom de l'AMO requis")
            : null,
      ),
    );
  }
}

function checkCode(code: string | null | undefined, property: string, label: string, digits: number): Finding {
  if (isInputCodeValid(code, digits)) return null;
  // The title tells a short code from a malformed one. A null code counts as length 0 and is
  // "incomplet"; "7A1" as a caisse code is long enough but holds a letter, so it is "incorrect".
  return failure(
    property,
    `Le ${firstCharDown(label)} doit être composé de ${digits} chiffres.`,
    `${label} ${(code?.length ?? 0) < digits ? "incomplet" : "incorrect"}`,
  );
}
