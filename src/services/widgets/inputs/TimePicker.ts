import { datePart, isEmptyDate } from "../../../foundation/dates/arithmetic.js";
import { formatDate } from "../../../foundation/dates/formatDate.js";
import { defaultHourFormat } from "../../../foundation/objects/Values.js";
import type { HtmlElement } from "../../../platform/elements.js";
import { ParsingInput } from "./ParsingInput.js";
import { parseDate } from "./parseDate.js";

/** A typed time is one of the day that the field has, or else of today. */
export class TimePicker extends ParsingInput<Date> {
  constructor(element: HtmlElement) {
    super(element);
    element.type = "text";
    this.takeBoundValue();
  }

  protected parse(text: string): Date | null {
    return this.onItsDay(parseDate(text, [defaultHourFormat]));
  }

  /** An appointment's field shows its hour alone. A time without a day comes on that of the empty date. */
  onItsDay(time: Date | null): Date | null {
    const day = this.written?.value;
    if (day && !isEmptyDate(datePart(day))) time?.setFullYear(day.getFullYear(), day.getMonth(), day.getDate());
    return time;
  }

  protected format(time: Date): string {
    return formatDate(time, defaultHourFormat);
  }
}
