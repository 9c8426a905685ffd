/*
 * Gives the texts that name a care and a prescriber; the cotation name stands in when there is no
 * NGAP name, and a missing prescriber gives null.
 */
import { getCotationName } from "../../../records/acts/CotationHelper.js";
import type { Prescriber } from "../../../records/people/prescribers/Prescriber.js";
import type { TreatmentCare } from "../../../records/prescriptions/cares/TreatmentCare.js";

export const getTreatmentCareDescription = (care: TreatmentCare, date: Date): string =>
  care.ngap?.getNgapName() ?? getCotationName(care, date);

export const getPrescriberDescription = (prescriber: Prescriber | null | undefined): string | null =>
  prescriber?.getFullName() ?? null;
