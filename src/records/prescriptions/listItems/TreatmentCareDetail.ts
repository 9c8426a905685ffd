/** An act of a `TreatmentDetail`, with the members that the server gives it. */
export class TreatmentCareDetail {}
