import { MedicalObject } from "../../core/MedicalObject.js";

/** An author; the engine reads none of its fields. */
export class Auteur extends MedicalObject {}
