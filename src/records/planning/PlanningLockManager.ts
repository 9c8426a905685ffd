import { addDays } from "../../foundation/dates/arithmetic.js";
import { globals } from "../../shared.js";

/** A user who may only read can't change who worked on the days that are invoiced. */
export class PlanningLockManager {
  constructor(public lastInvoicedDay: Date | null) {}

  isDayLocked(date: Date): boolean {
    return (
      this.lastInvoicedDay != null && globals.KelmConfig.isModeReadOnly() && date < addDays(this.lastInvoicedDay, 1)
    );
  }

  /** A slot that nobody was given can still be filled. */
  isPartOfDayLocked(isSlotStored: boolean, date: Date): boolean {
    return isSlotStored && this.isDayLocked(date);
  }

  getLockIcon(date: Date): string {
    return this.isDayLocked(date) ? "<i class='help-bt qfx qfx-lock' title='Verrouillé'></i>" : "";
  }
}
