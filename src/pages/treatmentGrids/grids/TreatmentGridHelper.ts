/*
 * Describes, as data, the grid that lists a prescription's treatments: for each column a title, a
 * width, an alignment and a template that turns a treatment into HTML. The profession decides once
 * per call which columns exist and when an end is shown. The tables passed in serve only to
 * describe the acts.
 */
import { eSpecialityCodeHelper } from "../../../codes/people/professionals/eSpecialityCodeHelper.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import type { AgeTables } from "../../../records/acts/increases/CareSessionIncreaseManager.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import type { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";
import type { GridColumn, GridOptions } from "../../../services/widgets/grids/GridOptions.js";
import { globals } from "../../../shared.js";

/**
 * The header shares the cells' alignment. A template returns HTML, so plain text must be escaped
 * before it gets here.
 */
function column(
  title: string,
  width: number | undefined,
  align: string,
  template: (treatment: Treatment) => string,
): GridColumn<Treatment> {
  const attributes = { style: `text-align: ${align};` };
  return { title, width, attributes, headerAttributes: attributes, template };
}

/**
 * A treatment without a zone gives an empty cell.
 */
const getZoneInfoText = ({ Zone }: Treatment): string => Zone?.getNameAndPriorityLevelText(true) ?? "";

/** Describes the grid that lists the treatments of a prescription. */
export class TreatmentGridHelper {
  /**
   * The profession's name is read when the helper is created, so the configuration must be in
   * place by then.
   */
  readonly headerColumnText = {
    professional: globals.KelmConfig.getProfessionName(true, false),
    zone: "Tournée",
    begin: "Début",
    end: "Fin",
    rhythm: "Répétition",
    holiday: "j. férié",
    acts: "Actes",
  };

  getTreatmentsGridOptions(prescription: Prescription, ...tables: AgeTables): GridOptions<Treatment> {
    const titles = this.headerColumnText;
    // Physiotherapists make no tours, and only set an end where the number of sessions has none.
    const isLikeKine = eSpecialityCodeHelper.isLikeKine();
    // For a physiotherapist, a treatment with a limited number of sessions gets an empty text,
    // while other professions always see the end date.
    const endText = (treatment: Treatment) =>
      !isLikeKine || treatment.isUnLimitedDurationCare() ? treatment.getGridCareEndDateText() : "";
    // The box only displays the value: it is disabled, and no handler belongs to it.
    const holidayBox = ({ CareOnPublicHoliday }: Treatment) =>
      `<input type="checkbox" disabled${CareOnPublicHoliday ? " checked" : ""}>`;
    // The inner element lets long descriptions wrap, even where the grid's cells keep to one line.
    const actsText = (treatment: Treatment) =>
      `<div style="white-space: normal;">${treatment.getActesDescriptions(prescription, ...tables)}</div>`;
    // The tour column is left out of the array, not hidden, so the later columns move up by one.
    // The initials are escaped here because they come as plain text.
    const columns = [
      column(titles.professional, 120, "left", (treatment) => escapeText(treatment.getCareBeginHpInitials())),
      ...(isLikeKine ? [] : [column(titles.zone, 90, "center", getZoneInfoText)]),
      column(titles.begin, 70, "center", (treatment) => treatment.getGridCareBeginDateText()),
      column(titles.end, 70, "center", endText),
      column(titles.rhythm, 140, "left", (treatment) => treatment.getRythmeDescription(prescription)),
      column(titles.holiday, 55, "center", holidayBox),
      column(titles.acts, undefined, "left", actsText),
    ];
    return { selectable: true, resizable: true, columns };
  }
}
