import { Treatment } from "../treatments/Treatment.js";

/** A row of the list of treatments to stop. */
export class TreatmentToStopItem extends Treatment {
  isCheckable = true;
  isChecked = true;

  constructor(treatment: Treatment) {
    super();
    this.Id = treatment.Id;
    this.TreatmentCares = treatment.TreatmentCares;
    this.TreatmentIntervals = treatment.TreatmentIntervals;
    this.CareBeginDate = treatment.CareBeginDate;
    this.CareEndDate = treatment.CareEndDate;
    this.CareBeginHp = treatment.CareBeginHp;
    this.CareOnPublicHoliday = treatment.CareOnPublicHoliday;
    this.Zone = treatment.Zone;
    this.CareDuration = treatment.CareDuration;
    this.CareDurationType = treatment.CareDurationType;
    this.splitCares();
  }

  /** Grids know a row by this name. */
  get id(): string | null {
    return this.Id;
  }
}
