/*
 * Puts questions about a chosen day to the user and reports each outcome as a boolean to a
 * callback. The functions don't call one another, so the caller picks the question and its order.
 * Only the holiday question writes to the treatment; the others leave any change to the caller.
 */
import * as Dates from "../../../foundation/dates/Dates.js";
import { unguarded } from "../../../foundation/exceptions/guarded.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxDefaultButton } from "../../../foundation/messages/MessageBoxDefaultButton.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import { setPropertyValue } from "../../../foundation/model/Observable.js";
import { ask } from "../../../invoicing/processing/ask.js";
import type { IncreaseManager } from "../../../invoicing/referenceData/IncreaseManager.js";
import type { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";

type Callback = (isConfirmed: boolean) => void;

const { Ok, Yes, No, Cancel } = DialogResult;

/**
 * True means that the holidays of the day's year are loaded, not that the day is or isn't one.
 * When the year is there already, the callback runs before this function returns.
 */
export function checkHolidayYearLoaded(manager: IncreaseManager, day: Date, callback: Callback): void {
  const showFailure = () =>
    showAndCallback(
      `Une erreur est survenue lors du chargement des jours fériés pour l'année ${day.getFullYear()} depuis le serveur.\n\n` +
        `Il n'est pas possible de vérifier si le ${Dates.getDefaultShortDateText(day)} est un jour férié.`,
      "Impossible de vérifier la date",
      MessageBoxButtons.Ok,
      MessageBoxIcon.Error,
      () => callback(false),
    );
  // The year is tested again after loading, because the end of a load doesn't prove that the year
  // arrived. If it didn't, false follows once the error box is answered.
  if (manager.isYearLoaded(day)) callback(true);
  else manager.loadForYear(day, () => (manager.isYearLoaded(day) ? callback(true) : showFailure()));
}

/**
 * Doesn't test whether the day is a holiday; the caller must know that already.
 */
export function askToAllowHolidays(treatment: Treatment, callback: Callback): void {
  showAndCallback(
    "Pour sélectionner cette date, vous devez activer le <strong>passage les dimanches et jours fériés</strong>.\n" +
      "Souhaitez-vous activer cette option ?\n\n" +
      "Remarque : le passage les dimanches et jours fériés <strong>avec majoration doit être prescrit</strong>",
    "Cette date est férié",
    [
      { buttonText: "Activer le passage avec majoration", dialogResult: Ok, isImportant: false },
      { buttonText: "Activer le passage sans majoration", dialogResult: Yes, isImportant: false },
      { buttonText: "Ne pas activer le passage", dialogResult: Cancel, isImportant: true },
    ],
    MessageBoxIcon.Question,
    (answer) => {
      const isAllowed = answer === Ok || answer === Yes;
      // Written before the care itself is allowed, so that whatever reacts to the second write
      // finds this choice in place. Cancel writes nothing.
      if (answer === Yes) setPropertyValue(treatment, "IncreaseOnPublicHolidayDisabled", true);
      if (isAllowed) setPropertyValue(treatment, "CareOnPublicHoliday", true);
      callback(isAllowed);
    },
  );
}

/**
 * French fragments that complete the sentences of `askToLeavePeriod`; for `begin`, the question
 * speaks of "la date de début des soins".
 */
const bounds = {
  begin: { position: "antérieure à celle de début des soins", name: "début" },
  end: { position: "postérieure à celle de la fin des soins", name: "fin" },
};

export type PeriodBound = keyof typeof bounds;

/**
 * Compares no dates: `bound` states which limit the caller found crossed. True only passes on the
 * consent, and moving the limit is left to the callback.
 */
export function askToLeavePeriod(day: Date, bound: PeriodBound, boundDate: Date, callback: Callback): void {
  const { position, name } = bounds[bound];
  const [picked, limit] = [day, boundDate].map((date) => Dates.getDefaultShortDateText(date));
  const box = new MessageBoxInfo(
    `La date sélectionnée du ${picked} est ${position} du ${limit}.\n\nAcceptez-vous d'adapter la date de ${name} des soins aux dates sélectionnées ?`,
    `Date sélectionnée ${position}`,
    MessageBoxButtons.YesNo,
    MessageBoxIcon.Warning,
    null,
    MessageBoxDefaultButton.Button2,
  );
  ask(box, unguarded, { [Yes]: () => callback(true), [No]: () => callback(false) });
}
