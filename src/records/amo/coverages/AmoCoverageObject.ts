import { MedicalObject } from "../../core/MedicalObject.js";

/** A row of one of the coverage tables. */
export class AmoCoverageObject extends MedicalObject {
  /** As on a Vitale card: the ALD digit, the regime on two digits, then the situation within it on two. */
  CoverageCode = 0;
}
