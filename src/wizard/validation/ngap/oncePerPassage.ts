import * as Dates from "../../../foundation/dates/Dates.js";
import { first } from "../../../foundation/lists/elements.js";
import { groupBy } from "../../../foundation/lists/groupBy.js";
import { orderBy } from "../../../foundation/lists/ordering.js";
import { distinct } from "../../../foundation/lists/querying.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import * as Strings from "../../../foundation/texts/Strings.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import { NgapEngine } from "../../../rules/ngap/NgapEngine.js";
import type { InputsValidationResult } from "../../../services/popups/InputsValidationResult.js";
import { failure, firstFailure } from "../../../services/popups/inputsValidation.js";
import { getCalendarDates, passageText } from "../treatments/passages.js";
import { getDesignation, getPrescribedActs, type PrescribedAct } from "./prescribedActs.js";

/** An act that is incompatible with itself stands once at an hour, whatever the treatments and their dates. */
export function validateSingleNgapByHour(prescription: Prescription): InputsValidationResult {
  const acts = getPrescribedActs(prescription);
  const limited = acts.filter(({ care, treatment }) =>
    NgapEngine.SpecificRules.isIncompatibleWithHimself(care.ngap, treatment.getCareInfoRefDate()),
  );
  const names = distinct(orderBy(limited, hourOf).map(({ care }) => care.ngapName));
  return firstFailure(...names.map((name) => () => refuseRepeats(name, acts)));
}

const hourOf = ({ care }: PrescribedAct): string => passageText(care);

/** An assessment is made once, on a date of its own. On a phone it has only that of its treatment, if any. */
function assessmentDayOf({ care, treatment }: PrescribedAct): string {
  return Dates.getDefaultDateText(care.BDK?.InvoicingDate ?? getCalendarDates(treatment)[0] ?? treatment.CareBeginDate);
}

function refuseRepeats(name: string, acts: readonly PrescribedAct[]): InputsValidationResult | null {
  const named = acts.filter(({ care }) => care.ngapName === name);
  const treatments = named.map(({ treatment }) => treatment);
  // Acts without an hour, and assessments without a date, share the sessions of their own treatment, and no other's.
  const passages = groupBy(orderBy(named, hourOf), (act) => {
    const ownSessions = treatments.indexOf(act.treatment);
    const day = act.care.ngap?.isBdk() ? assessmentDayOf(act) || ownSessions : "";
    return [hourOf(act) || ownSessions, day].join();
  });
  const repeated = passages.filter(({ items }) => items.length > 1).map(({ items }) => first(items));
  if (repeated.length === 0) return null;
  const hours = Strings.joinWithLastElementDifferentSeparator(distinct(repeated.map(hourOf)).filter(Boolean));
  return failure(
    "Prescription",
    `L'acte <strong>${name}</strong> de ${escapeText(getDesignation(first(repeated)))} ne peut <strong>pas</strong> être saisi <strong>plusieurs fois</strong> pour un <strong>même horaire</strong> de passage.` +
      `<br/><br/><strong>Vérifiez</strong> les <strong>actes saisis</strong> à <strong>${hours}</strong>.`,
    `Trop d'actes ${name} par horaire de passage`,
  );
}
