import { TreatmentItem } from "./TreatmentItem.js";

/** A treatment's summary with the further members that the server gives it. */
export class TreatmentDetail extends TreatmentItem {}
