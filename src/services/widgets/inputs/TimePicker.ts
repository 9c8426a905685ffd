import { datePart, isEmptyDate } from "../../../foundation/dates/arithmetic.js";
import { formatDate } from "../../../foundation/dates/formatDate.js";
import { defaultHourFormat } from "../../../foundation/objects/Values.js";
import type { HtmlElement } from "../../../platform/elements.js";
import type { DatePicker } from "./DatePicker.js";
import { ParsingInput } from "./ParsingInput.js";
import { parseDate } from "./parseDate.js";

/** A typed time is one of the day that the field has, or else of today. */
export class TimePicker extends ParsingInput<Date> {
  /** The field that shows the day of the same date. */
  dayBeside: DatePicker | null = null;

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

  /**
   * Whether the record can't have the entry yet. A mistyped hour would take the day with it. Beside a mistyped day, an
   * hour is one of today, which mustn't replace a text that is yet to be reported.
   */
  isPending(): boolean {
    const { dayBeside, value } = this;
    if (!dayBeside) return false;
    return value ? dayBeside.keepForRightDay(value) : this.hasInvalidText();
  }

  /** Another day beside doesn't hide a mistyped hour, which is yet to be reported. */
  protected override show(time: Date | null | undefined): void {
    if (time && this.dayBeside && this.hasInvalidText()) this.written = { text: this.format(time), value: time };
    else super.show(time);
  }

  protected format(time: Date): string {
    return formatDate(time, defaultHourFormat);
  }
}
