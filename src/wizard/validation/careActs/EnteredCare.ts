import * as Dates from "../../../foundation/dates/Dates.js";
import { formatDate } from "../../../foundation/dates/formatDate.js";
import { defaultHourFormat } from "../../../foundation/objects/Values.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import type { TreatmentEditingContext } from "../../../invoicing/referenceData/TreatmentEditingContext.js";
import type { TreatmentCare } from "../../../records/prescriptions/cares/TreatmentCare.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import type { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";

/** A care act, with all that its checks read. */
export interface EnteredCare {
  readonly care: TreatmentCare;
  readonly treatment: Treatment;
  readonly prescription: Prescription;
  readonly context: TreatmentEditingContext;
  /** The day at which the act's NGAP rule is read. */
  readonly date: Date;
}

/** "08:30"; empty for an act without an hour. */
export const hourText = ({ Hour }: TreatmentCare): string =>
  Dates.isNullOrEmpty(Hour) ? "" : formatDate(Hour, defaultHourFormat);

/** " saisi à 08:30", which tells two like acts apart. Nothing for an act without an hour. */
export const enteredAt = (care: TreatmentCare, words = "saisi"): string =>
  hourText(care) && ` ${words} à ${hourText(care)}`;

export const enteredAtInBold = (care: TreatmentCare): string =>
  hourText(care) && ` saisi à <strong>${hourText(care)}</strong>`;

export const cotationOf = ({ care, date }: EnteredCare): string => escapeText(care.toCotationName(date));

export const coefficientOf = ({ care, date }: EnteredCare): number => care.getCareInfo(date).Coefficient ?? 0;
