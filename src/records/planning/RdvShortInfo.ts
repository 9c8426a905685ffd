import { MedicalObject } from "../core/MedicalObject.js";

/** One of a patient's next appointments, with the members that the server gives it. */
export class RdvShortInfo extends MedicalObject {}
