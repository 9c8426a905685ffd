import * as Dates from "../../../foundation/dates/Dates.js";

type OptionalDate = Date | null | undefined;

/** Times count. A missing date is neither before nor after: that is another rule's concern. */
export const isAfter = (date: OptionalDate, other: OptionalDate): boolean =>
  !Dates.isNullOrEmpty(date) && !Dates.isNullOrEmpty(other) && date > other;
