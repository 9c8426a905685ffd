/*
 * Translates between the day numbers of a weekly rhythm and one flag per day that a screen can
 * bind to. The constructor sets the flags from the numbers, and the getters read them again at
 * each call, so later changes by a screen count. Numbers and names both come out in the order of
 * the table, from Monday to Sunday.
 */
import { NotImplementedException } from "../../../foundation/exceptions/NotImplementedException.js";

/** From Monday on, as users read a week; Sunday has the number 0. */
const week = [
  { day: 1, field: "monday", name: "lundis" },
  { day: 2, field: "thuesday", name: "mardis" },
  { day: 3, field: "wednesday", name: "mercredis" },
  { day: 4, field: "thursday", name: "jeudis" },
  { day: 5, field: "friday", name: "vendredis" },
  { day: 6, field: "saturday", name: "samedis" },
  { day: 0, field: "sunday", name: "dimanches" },
] as const;

/** The days of a weekly rhythm. */
export class TreatmentIntervalConfigCheckedDays {
  monday = false;
  /** Screens bind to this spelling. */
  thuesday = false;
  wednesday = false;
  thursday = false;
  friday = false;
  saturday = false;
  sunday = false;

  /**
   * Repeated days set the same flag again. A null or a number outside 0 to 6 is refused.
   */
  constructor(days: readonly (number | null)[] = []) {
    for (const value of days) {
      const field = week.find(({ day }) => day === value)?.field;
      if (!field) throw new NotImplementedException(`La valeur '${value}' ne correspond à aucun jour de la semaine`);
      this[field] = true;
    }
  }

  /**
   * With Sunday, Monday and Wednesday checked this gives 1, 3, 0.
   */
  getCheckedDaysIndex(): number[] {
    return this.checkedDays().map(({ day }) => day);
  }

  /**
   * Short names are the first three letters, such as lun, mer, dim. Without a checked day the text
   * is empty.
   */
  getCheckedDaysString(fullNames = false): string {
    return this.checkedDays()
      .map(({ name }) => (fullNames ? name : name.slice(0, 3)))
      .join(", ");
  }

  private checkedDays() {
    return week.filter(({ field }) => this[field]);
  }
}
