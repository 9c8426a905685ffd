import { fsvDateToDate } from "../formats/fsvFields.js";
import { HttpResult } from "../results/HttpResult.js";

/** The date and time of a reader's clock. */
export class LireDateLecteurResult extends HttpResult<Date> {
  finalizeCtorMappings(): void {
    const received: unknown = this.Data;
    if (typeof received === "string") this.Data = fsvDateToDate(received);
  }
}
