/*
 * Builds the short HTML that sums up a prescription's planning, for a list or a tooltip. It splits
 * the treatments into those counted in sessions and those that recur over a period. The recurring
 * ones become one line with dates; the counted ones become a number of sessions or two progress
 * bars. Data flows one way, from the item through the split to strings.
 */
import { eSpecialityCodeHelper } from "../../../codes/people/professionals/eSpecialityCodeHelper.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { InvalidEnumException } from "../../../foundation/exceptions/InvalidEnumException.js";
import { max, min, sum } from "../../../foundation/lists/ordering.js";
import { sortMax } from "../../../foundation/objects/Values.js";
import * as GenericPortement from "../../../foundation/texts/GenericPortement.js";
import * as Strings from "../../../foundation/texts/Strings.js";
import { PlanificationProgressBarManager } from "../../../records/prescriptions/listItems/PlanificationProgressBarManager.js";
import type { PrescriptionItem } from "../../../records/prescriptions/listItems/PrescriptionItem.js";
import type { TreatmentItem } from "../../../records/prescriptions/listItems/TreatmentItem.js";
import { TreatmentItemCounts } from "../../../records/prescriptions/listItems/TreatmentItemCounts.js";
import { globals } from "../../../shared.js";

const noIcon = '<span style="display: inline-block; width: 22px;"></span>';
const periodIcon = '<i class="qfx qfx-refresh svgb-refresh" title="Prescription saisie avec une période"></i>';
const planningIcon = '<i class="qfx qfx-planning svgb-planning"></i>';

/**
 * The text goes in as markup, which the sign for an unlimited count relies on, so free text must
 * be encoded before it comes here.
 */
const line = (text: string, icon = noIcon) => `<div class="shortLine">${icon}${text}</div>`;

/** The planning summary of a listed prescription, with an empty element for its observation where one is named. */
export function htmlPlanificationCore(
  item: PrescriptionItem,
  isTooltip: boolean,
  observationId: string | null,
): string {
  const observation = observationId
    ? `<div class="planificationTrtObs"><p id="${Strings.htmlEncode(observationId)}"></p></div>`
    : "";
  return `<div class="planification${isTooltip ? " tooltip" : ""}">${observation}<div>${contentOf(item, isTooltip)}</div></div>`;
}

function contentOf(item: PrescriptionItem, isTooltip: boolean): string {
  if (item.isNewPrescription()) return line("Nouvelle prescription");
  const treatments = item.getTreatmentItems();
  if (treatments.length === 0) return line("Pas de traitement");
  const series = treatments.filter((treatment) => treatment.isRdvCareDurationType());
  const recurring = treatments.filter((treatment) => !treatment.isRdvCareDurationType());
  if (series.length === 0) return periodLine(recurring);
  // A tooltip with both kinds shows the bars alone. A list entry with both gets the period line
  // first, then the session count.
  if (isTooltip || recurring.length === 0) return getRdvHtmlPlanificationCore(series);
  return periodLine(recurring) + seriesLine(series);
}

function periodLine(recurring: readonly TreatmentItem[]): string {
  // One treatment with both dates is enough to show a period, and those without are then ignored.
  // With 1 to 5 March and 3 to 20 March, the line runs from 1 to 20 March.
  const planned = recurring.filter(({ MinRdvDateTime, MaxRdvDateTime }) => MinRdvDateTime && MaxRdvDateTime);
  if (planned.length > 0) {
    const first = min(planned, (treatment) => treatment.MinRdvDateTime);
    const last = max(planned, (treatment) => treatment.MaxRdvDateTime);
    return line(Dates.getUnambiguousPeriodText(first, last, " au "), periodIcon);
  }
  const requested = recurring.map((treatment) => treatment.RequestedCareBeginDate);
  // With nothing planned, the earliest requested start is shown instead. Empty dates are dropped
  // first so that they can't take part in the minimum.
  const begin = min(requested.filter((date) => !Dates.isNullOrEmpty(date)));
  return line(begin ? Dates.getDefaultDateText(begin) : "Pas de rendez-vous");
}

function seriesLine(series: readonly TreatmentItem[]): string {
  const count = sum(series, (treatment) => treatment.CareDuration);
  // A sum that reaches sortMax is shown as unlimited, so a single treatment with that duration
  // makes the whole count unlimited.
  return line(`${count >= sortMax ? GenericPortement.htmlStringForInfiniteSpan : count} ${seriesName()}`, planningIcon);
}

/**
 * Only needed for a list entry that mixes both kinds. Any other speciality throws there, while its
 * tooltips and unmixed prescriptions still work.
 */
function seriesName(): string {
  if (eSpecialityCodeHelper.isNurse()) return "rendez-vous ponctuels";
  if (eSpecialityCodeHelper.isLikeKine()) return "séances";
  throw new InvalidEnumException("kelm.enums.eLogicielType", globals.KelmConfig.logicielType);
}

/** The progress bars of treatments that are counted in sessions. Assessments don't count. */
export function getRdvHtmlPlanificationCore(
  series: readonly TreatmentItem[],
  manager = new PlanificationProgressBarManager(),
): string {
  const total = new TreatmentItemCounts();
  for (const treatment of series) total.sum(treatment);
  const { getBarHtml } = PlanificationProgressBarManager;
  // Both bars use totals over all the series. With 4 invoiced acts, 6 not invoiced and a care
  // duration of 20, the first bar gets 10 and 20; the second gets 4 and the number of acts done.
  return manager.getBarsHtml([
    getBarHtml(total.InvoicedRdvActeCount + total.NotInvoicedRdvActeCount, total.CareDuration, true),
    getBarHtml(total.InvoicedRdvActeCount, total.ActeDoneCount, false),
  ]);
}
