import { SelectPatientForDegradedOrPaperMocker } from "./SelectPatientForDegradedOrPaperMocker.js";
import type { SelectPatientOptions } from "./SelectPatientMockerBase.js";

/** Selects a patient who has nothing but a name. */
export class SelectPatientMocker extends SelectPatientForDegradedOrPaperMocker {
  constructor({ regimeCode }: SelectPatientOptions) {
    super({ regimeCode, lastName: "MOREAU", firstName: "LOUIS" });
  }
}
