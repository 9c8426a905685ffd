import { MedicalObject } from "../../core/MedicalObject.js";

/** The synthesis of a physiotherapy assessment. Its fields come from the server and from its editor. */
export class BdkSynth extends MedicalObject {}
