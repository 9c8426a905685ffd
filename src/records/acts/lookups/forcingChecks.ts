/*
 * Checks an act's code against the speciality and its coefficient against the bounds of the code,
 * and reports through a callback. A check ends in one of three ways: success at once, a refusal in
 * a box with only an Ok button, or a Yes/No question whose answer decides on the forcing. The rows
 * that the act needs are looked up before the question is built, so nobody is asked to force an
 * act that would be refused anyway.
 */
import { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { SpecialityCodeHelper } from "../../../codes/people/professionals/SpecialityCodeHelper.js";
import { isCndaMode } from "../../../codes/runtime/isCndaMode.js";
import { getName } from "../../../foundation/enums/Enum.js";
import { isYes } from "../../../foundation/messages/isYes.js";
import { MessageBoxButtons } from "../../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import { joinParagraphs } from "../../../foundation/texts/lines.js";
import type { InputsValidationResult } from "../../../services/popups/InputsValidationResult.js";
import { engine } from "../../../shared.js";
import type { AllowanceTables } from "./AllowanceTables.js";
import { getAllowanceDiverse, getAllowanceSpeciality } from "./rows.js";

/**
 * With `mustForce`, the caller marks the act as forced and validates again. A check that has a question calls
 * back twice: with the box that the caller shows, and later with the answer.
 */
export type ForcingCallback = (result: InputsValidationResult, mustForce: boolean) => void;

/** Markup that tells which act is meant. */
type Complement = string | null | undefined;

export const checkAllowanceCoefficientForcingTitle = "Coefficient incompatible avec la prestation";

/** A code that only the practice's own row gives to the speciality is forced. Only the approval tests ask first. */
export function checkAllowanceSpecialityForcing(
  isForced: boolean | null | undefined,
  context: AllowanceTables,
  code: string,
  specialityCode: SpecialityCode,
  complement: Complement,
  callback: ForcingCallback,
): void {
  // An act already forced skips the lookup. In both cases nothing has to be marked, hence the
  // false.
  if (isForced || getAllowanceSpeciality(context.allowanceSpecialities, code, specialityCode)?.IsCdcSv) {
    callback(new engine.InputsValidationResult(true), false);
    return;
  }
  // Here the speciality's row is either absent or not IsCdcSv. An absent one is refused by this
  // call, so only an existing row gets as far as the question.
  const required = checkAllowanceRequiredDatas(context, code, specialityCode, complement);
  if (!required.success || !isCndaMode()) {
    // Two outcomes share this call. A refusal goes out with false; a success outside the approval
    // mode goes out with true, so the act is forced without a question.
    callback(required, required.success);
    return;
  }
  // The text is markup, so the code is escaped, while the complement goes in as it is because it
  // is markup already.
  const question = joinParagraphs(
    `En principe, la prestation « ${escapeText(code)} » ne peut être facturée par un PS « ${getName(SpecialityCode, specialityCode)} ».`,
    complement,
    "Désirez-vous tout de même forcer cette règle ?",
  );
  askForForcing(question, "Prestation incompatible avec la spécialité du PS", callback);
}

/**
 * Lets a coefficient outside the bounds of its code pass only after a yes. Unlike the check of the
 * speciality, it asks in every mode.
 */
export function checkAllowanceCoefficientForcing(
  isForced: boolean | null | undefined,
  context: AllowanceTables,
  code: string,
  specialityCode: SpecialityCode,
  coefficient: number,
  complement: Complement,
  callback: ForcingCallback,
): void {
  // A forced act and a code without a row both end up without bounds, and pass just below.
  const row = isForced ? null : getAllowanceDiverse(context.allowanceDiverses, code);
  // The description of the bounds completes the sentence of the question; when it is empty, no
  // bound is broken.
  const bounds = row?.describeBrokenBounds(coefficient);
  if (!bounds) {
    callback(new engine.InputsValidationResult(true), false);
    return;
  }
  // The row with the bounds has been found by now, so only a missing row of the speciality can
  // lead to a refusal.
  const required = checkAllowanceRequiredDatas(context, code, specialityCode, complement);
  if (!required.success) {
    callback(required, false);
    return;
  }
  const question = joinParagraphs(
    `En principe, le coefficient pour la prestation « ${escapeText(code)} » doit être ${bounds}.`,
    `Or, le coefficient a la valeur ${coefficient}.`,
    complement,
    "Désirez-vous forcer cette règle ?",
  );
  askForForcing(question, checkAllowanceCoefficientForcingTitle, callback);
}

/** Even a forced code can't be invoiced without its rows in the tables 2 and 4. */
export function checkAllowanceRequiredDatas(
  context: AllowanceTables,
  code: string,
  specialityCode: SpecialityCode,
  complement: Complement,
): InputsValidationResult {
  // Puts the complement after the other paragraphs. The box is only attached to the result;
  // showing it is left to whoever receives it.
  const refuse = (title: string, ...texts: string[]) => {
    const box = new MessageBoxInfo(
      joinParagraphs(...texts, complement),
      title,
      MessageBoxButtons.Ok,
      MessageBoxIcon.Error,
    );
    return new engine.InputsValidationResult("", box);
  };
  // Looked up first, so a code that is missing from both tables is reported for this one alone.
  if (!getAllowanceSpeciality(context.allowanceSpecialities, code, specialityCode)) {
    return refuse(
      `Prestation « ${code} » inconnue (table SV 1 et 2)`,
      `Le code Prestation <strong>${escapeText(code)}</strong> n'existe pas dans la base de données ou il n'est pas associé à la spécialité <strong>${SpecialityCodeHelper.toTextWithCode(specialityCode)}</strong>.`,
      "Corrigez votre saisie ou ajoutez ce code dans les <strong>tables SV 1 et 2</strong> dans les réglages.",
    );
  }
  // The mere presence of the row is enough; its bounds are the business of the coefficient check.
  if (getAllowanceDiverse(context.allowanceDiverses, code)) return new engine.InputsValidationResult(true);
  return refuse(
    `Données manquantes pour la prestation « ${code} » (table SV 4)`,
    `Les données de la prestation « ${escapeText(code)} » sont manquantes dans la table <strong>table SV 4</strong>.`,
    "Veuillez les saisir.",
  );
}

/**
 * Although written first, the answer's handler runs last: the box has to reach the caller before
 * the user can reply. A yes then gives a success with mustForce, and a no gives a failure without
 * a box, so that nothing more is asked.
 */
function askForForcing(question: string, title: string, callback: ForcingCallback): void {
  const box = new MessageBoxInfo(question, title, MessageBoxButtons.YesNo, MessageBoxIcon.Warning, (answer) => {
    const mustForce = isYes(answer);
    callback(new engine.InputsValidationResult(mustForce), mustForce);
  });
  // No answer exists yet, so this first result must not be taken for the final one.
  callback(new engine.InputsValidationResult("", box), false);
}
