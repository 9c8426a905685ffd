import { engine } from "../../../shared.js";

interface Queried {
  readonly ADRiQueryDate?: Date | null;
}

/** The day from which the answer no longer holds; null without a query. */
export function getADRiQueryDatasObsoleteDate(this: Queried): Date | null {
  return engine.AdrHelper.getDatasObsoleteDate(this.ADRiQueryDate);
}

export function isADRiQueryDatasObsolete(this: Queried): boolean {
  return engine.AdrHelper.isDatasObsolete(this.ADRiQueryDate);
}

export function getADRiQueryDatasObsoleteShortTextHtml(this: Queried): string {
  return engine.AdrHelper.getDatasObsoleteShortTextHtml(this.ADRiQueryDate);
}

export function getPrescriptionEditingWithADRiQueryDatasHtmlNoteLines(this: Queried): string[] {
  return engine.AdrHelper.getPrescriptionEditingWithADRiQueryDatasHtmlNoteLines(this.ADRiQueryDate);
}

/** The block of notes made of the given lines, or else of those about the record's own query. */
export function addPrescriptionEditingWithADRiQueryDatasNotesHtml(this: Queried, noteLines?: string[]): string {
  return engine.AdrHelper.addPrescriptionEditingWithADRiQueryDatasNotesHtml(noteLines ?? this.ADRiQueryDate);
}
