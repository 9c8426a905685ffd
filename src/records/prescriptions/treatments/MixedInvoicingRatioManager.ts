import { toTime } from "../../../foundation/dates/arithmetic.js";
import { remove } from "../../../foundation/lists/editing.js";
import { contains } from "../../../foundation/lists/querying.js";

type Hour = Date | null | undefined;

/** The hours at which the user has accepted that automatic and forced invoicing ratios are mixed. */
export class MixedInvoicingRatioManager {
  /** Times of day; null stands for the acts without an hour. */
  acceptedHours: (Date | null)[] = [];

  /** Without an argument, whether any hour is accepted. */
  isAccepted(...hour: [] | [hour: Hour]): boolean {
    return hour.length === 0 ? this.acceptedHours.length > 0 : contains(this.acceptedHours, timeOf(hour[0]));
  }

  setAccepted(hour: Hour): void {
    if (!this.isAccepted(hour)) this.acceptedHours.push(timeOf(hour));
  }

  resetAccepted(hour: Hour): void {
    remove(this.acceptedHours, timeOf(hour));
  }
}

const timeOf = (hour: Hour) => (hour ? toTime(hour) : null);
