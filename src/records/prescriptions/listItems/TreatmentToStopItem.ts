import { Treatment } from "../treatments/Treatment.js";

const shownNames = [
  "Id",
  "TreatmentCares",
  "TreatmentIntervals",
  "CareBeginDate",
  "CareEndDate",
  "CareBeginHp",
  "CareOnPublicHoliday",
  "Zone",
  "CareDuration",
  "CareDurationType",
] as const;

/** A row of the list of treatments to stop. */
export class TreatmentToStopItem extends Treatment {
  isCheckable = true;
  isChecked = true;

  constructor(treatment: Treatment) {
    super();
    for (const name of shownNames) Reflect.set(this, name, treatment[name]);
    this.splitCares();
  }

  /** Grids know a row by this name. */
  get id(): string | null {
    return this.Id;
  }
}
