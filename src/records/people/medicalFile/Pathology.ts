import { MedicalObject } from "../../core/MedicalObject.js";

/** An illness in the server's list; the engine reads none of its fields. */
export class Pathology extends MedicalObject {}
