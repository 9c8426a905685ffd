import type { TreatmentCare } from "./TreatmentCare.js";

/** Whether the act names an NGAP act or a code of its own. */
export const isQuoted = (care: TreatmentCare): boolean => Boolean(care.ngap || care.AllowanceCode);
