/*
 * Checks the invoicing number, practice mode and RPPS number of a prescriber, and reports the
 * first problem found. The checks are plain functions that return a failure or null, and validate
 * chains them and turns null into success. They run only from invoicing level upwards, so a
 * prescriber with gaps can still be saved. Messages are in French and name the prescriber's
 * record, except for the one about a missing number.
 */
import { PracticeMode, PracticeModeHelper } from "../../../codes/people/professionals/PracticeMode.js";
import { isDefined } from "../../../foundation/enums/Enum.js";
import { ArgumentTypeException } from "../../../foundation/exceptions/ArgumentTypeException.js";
import * as Checker from "../../../foundation/identifiers/Checker.js";
import { toProperCase } from "../../../foundation/texts/casing.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import type { Prescriber } from "../../../records/people/prescribers/Prescriber.js";
import type { InputsValidationResult } from "../../../services/popups/InputsValidationResult.js";
import { type Finding, failure, success, type ValidateCallback } from "../../../services/popups/inputsValidation.js";
import { InputsValidator } from "../InputsValidator.js";

/** Checks what an electronic invoice has to say about the prescriber. Its messages get their note from the caller. */
export class PrescriberInputsValidator extends InputsValidator {
  validate(prescriber: Prescriber | null | undefined): InputsValidationResult {
    // Comes before the test of the mode, so a missing prescriber throws even when the prescription
    // is only being saved.
    if (!prescriber) throw new ArgumentTypeException("Prescriber", "null", "_prescriber");
    if (!this._isAtLeastForInvoicing()) return this._keep(success());
    // Casing comes before escaping, so that it works on the name itself and not on entities: "A &
    // B" ends as "A &amp; B".
    const inFile = `dans la fiche du prescripteur « ${escapeText(toProperCase(prescriber.getFullName()))} »`;
    // The order matters: checkPracticeMode compares the mode with the number, which by then has
    // passed its own check.
    const problem =
      checkInvoicingNumber(prescriber, inFile) ??
      checkPracticeMode(prescriber, inFile) ??
      checkRppsNumber(prescriber, inFile);
    return this._keep(problem ?? success());
  }

  validateAndCallback(prescriber: Prescriber, callback: ValidateCallback): void {
    callback(this.validate(prescriber));
  }
}

function checkInvoicingNumber({ InvoicingNumber: number }: Prescriber, inFile: string): Finding {
  if (!number) {
    const message = "L'identifiant de facturation du prescripteur n'a pas été saisi dans sa fiche.";
    return failure("InvoicingNumber", message, "Identifiant du prescripteur requis");
  }
  if (Checker.checkInvoicingNumber(number)) return null;
  // Tells a wrong length from a wrong value: 75100001 is "incomplet", while 751000018 has nine
  // digits and is "invalide".
  const problem = Checker.checkInvoicingNumberLength(number) ? "invalide" : "incomplet";
  const message = `L'identifiant de facturation indiqué ${inFile} est ${problem}.`;
  return failure("InvoicingNumber", message, `Identifiant du Prescripteur ${problem}`);
}

/** A salaried or volunteer prescriber goes by the number of the establishment. */
function checkPracticeMode(prescriber: Prescriber, inFile: string): Finding {
  const { PracticeMode: mode, InvoicingNumber: number } = prescriber;
  if (mode == null || mode === PracticeMode.None) {
    return failure("PracticeMode", `Le mode d'exercice n'a pas été indiqué ${inFile}.`, "Mode d'exercice requis");
  }
  // A stored number may lie outside the enum, such as 3 in the tests, so the raw value is shown in
  // place of a label.
  if (!isDefined(PracticeMode, mode)) {
    const message = `La valeur du mode d'exercice « ${escapeText(String(mode))} » indiqué ${inFile} est inconnue.`;
    return failure("PracticeMode", message, "Mode d'exercice inconnu");
  }
  if (PracticeModeHelper.isPracticeModeConsistency(mode, number)) return null;
  return failure(
    "InvoicingNumber",
    `Le mode d'exercice « ${PracticeModeHelper.toText(mode)} » indiqué ${inFile} est incompatible avec l'identifiant du facturation « ${number} ».`,
    "Mode d'exercice incompatible",
  );
}

function checkRppsNumber({ RppsNumber: number }: Prescriber, inFile: string): Finding {
  // The RPPS number is optional: an empty one passes, and only one that was entered has to be
  // valid.
  if (!number || Checker.checkPrescripteurRPPSNumber(number)) return null;
  const message = `Le n° RPPS « ${escapeText(number)} » indiqué ${inFile} est invalide.`;
  return failure("RppsNumber", message, "N° RPPS du Prescripteur invalide");
}
