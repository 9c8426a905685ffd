/*
 * Checks that a treatment has a duration and a unit, and that a duration counted in acts fits the
 * acts entered. With one hour for all lines the duration must be a multiple of the acts per day.
 * With several hours the last day may stop early, but only between two passages. The helpers
 * return the message to show, or null when the duration fits.
 */
import { CareDurationType } from "../../../codes/prescriptions/CareDurationType.js";
import { first } from "../../../foundation/lists/elements.js";
import { distinct } from "../../../foundation/lists/querying.js";
import { counted } from "../../../foundation/texts/plural.js";
import type { TreatmentEditingContext } from "../../../invoicing/referenceData/TreatmentEditingContext.js";
import * as AllowanceHelper from "../../../records/acts/lookups/AllowanceHelper.js";
import { groupByPassage } from "../../../records/prescriptions/cares/careGroups.js";
import type { TreatmentCare } from "../../../records/prescriptions/cares/TreatmentCare.js";
import type { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";
import { type Finding, failure } from "../../../services/popups/inputsValidation.js";
import { hourText } from "../careActs/EnteredCare.js";

export function validateCareDuration(treatment: Treatment, context: TreatmentEditingContext): Finding {
  const { CareDurationType: unit, CareDuration: duration } = treatment;
  if ((unit ?? CareDurationType.None) === CareDurationType.None) {
    return failure("CareDurationType", "Le type de durée du traitement n'a pas été saisi.", "Type de durée non saisi");
  }
  // A duration of 0 is refused as not entered, just like a missing one.
  if (!duration) return failure("CareDuration", "La durée du traitement n'a pas été saisie.", "Durée non saisie");
  if (unit !== CareDurationType.Acts) return null;
  const misfit = describeMisfit(duration, treatment.getNotDeletedTreatmentCares(), context);
  return misfit ? failure("CareDuration", misfit, "Durée incohérente") : null;
}

/** A duration in acts must end with a whole passage. Increases don't count as acts. */
function describeMisfit(duration: number, cares: TreatmentCare[], context: TreatmentEditingContext): string | null {
  const acts = AllowanceHelper.getSupportTreatmentCares(context, cares);
  const daily = acts.length;
  // Without countable acts there is nothing to compare, and the remainder below would be NaN,
  // which would pass for a misfit.
  if (daily === 0) return null;
  // For 3 acts and a duration of 2, the message proposes 3 acts or removing 1.
  if (duration < daily) {
    return `La durée indiquée est inférieure au nombre d'actes saisis.\n\nVeuillez indiquer une durée de ${daily} actes ou enlever ${counted(daily - duration, "acte")}.`;
  }
  if (duration % daily === 0) return null;
  // The hours are compared over all lines, increases included, while the counts use the acts
  // alone.
  if (distinct(cares, hourText).length > 1) return describeCutPassage(duration, acts);
  // For 3 acts and a duration of 7 this gives 2 passages, so the message proposes 6 or 9 acts for
  // 2 or 3 passages.
  const passages = Math.floor(duration / daily);
  return (
    `La durée indiquée de ${duration} actes ne permet pas de créer les ${daily} actes saisis par passage (rendez-vous).\n\n` +
    `Veuillez indiquer une durée qui est un multiple du nombre d'actes, par exemple ${passages * daily} ou ${(passages + 1) * daily} actes pour générer ${passages} ou ${passages + 1} passages (rendez-vous).`
  );
}

/** The last day may end after any of its passages, which are created in the order of their lines. */
function describeCutPassage(duration: number, acts: readonly TreatmentCare[]): string | null {
  // Take 2 acts at 8:00 and 3 at 18:00. A duration of 8 leaves 5 acts on full days, the first
  // passage brings the total to 7 and the second to 10, so only 1 of the 3 acts at 18:00 would fit
  // and 10 is proposed. A duration of 7 ends exactly after the first passage and is accepted.
  const onFullDays = duration - (duration % acts.length);
  const withLastDay = onFullDays + acts.length;
  let total = onFullDays;
  for (const { items } of groupByPassage(acts)) {
    // Taken before the total grows: it is what remains of the duration when this passage starts.
    const left = duration - total;
    total += items.length;
    if (total === duration) break;
    if (total < duration) continue;
    const hour = hourText(first(items));
    // Offered only when the cut passage isn't the last of the day. With a duration of 6 in the
    // example above, 7 completes the morning and 10 the whole day.
    const wholeDay = `\nSi vous souhaitez que tous les actes de la journée soient créés, indiquez une durée de ${withLastDay} actes.`;
    return (
      `La durée indiquée de ${duration} actes ne permet de créer que ${counted(left, "acte")} sur les ${items.length} saisis à ${hour}.\n\n` +
      `Veuillez indiquer une durée de ${total} actes pour que les ${items.length} actes à ${hour} puissent être créés.` +
      (total < withLastDay ? wholeDay : "")
    );
  }
  return null;
}
