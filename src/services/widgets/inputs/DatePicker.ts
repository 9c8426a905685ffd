import { datePart, setNewTime } from "../../../foundation/dates/arithmetic.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { formatDate } from "../../../foundation/dates/formatDate.js";
import { defaultDateFormat, defaultHourFormat } from "../../../foundation/objects/Values.js";
import type { HtmlElement } from "../../../platform/elements.js";
import { ParsingInput } from "./ParsingInput.js";
import { parseDate } from "./parseDate.js";

export interface DatePickerOptions {
  /** Also asks for a time of day. */
  withTime?: boolean;
  /** The forms in which a date may be typed, in the order of trial. */
  parseFormats?: readonly string[];
  min?: Date | null;
  max?: Date | null;
}

export const dateFormats: readonly string[] = ["dd/MM/yyyy", "ddMMyyyy", "dd/MM/yy", "ddMMyy", "dd/MM", "ddMM"];

const dateTimeFormats = [...dateFormats.map((format) => `${format} ${defaultHourFormat}`), ...dateFormats];

/** A date beyond the bounds counts as no date. */
export class DatePicker extends ParsingInput<Date> {
  readonly withTime: boolean;
  /** Another field shows the hour of the same date, which a typed day must then keep. */
  hasHourBeside = false;
  private readonly parseFormats: readonly string[];
  private readonly bounds: { min: Date | null; max: Date | null };

  constructor(element: HtmlElement, { withTime = false, parseFormats, min, max }: DatePickerOptions = {}) {
    super(element);
    // A native date field would hide a wrong text.
    element.type = "text";
    this.withTime = withTime;
    this.parseFormats = parseFormats ?? (withTime ? dateTimeFormats : dateFormats);
    this.bounds = { min: min ?? new Date(1900, 0, 1), max: max ?? new Date(2099, 11, 31) };
    this.takeBoundValue();
  }

  get min(): Date | null {
    return this.bounds.min;
  }

  set min(date: Date | null) {
    this.setBound("min", date);
  }

  get max(): Date | null {
    return this.bounds.max;
  }

  set max(date: Date | null) {
    this.setBound("max", date);
  }

  /** A date that the former bound refused has not reached the model yet. */
  private setBound(bound: "min" | "max", date: Date | null): void {
    const wasRefused = this.hasInvalidText();
    this.bounds[bound] = date;
    if (wasRefused && !this.hasInvalidText()) this.raiseChange();
  }

  /** Whether the day is wrong. Its correction then takes the hour. */
  keepForRightDay(hour: Date): boolean {
    const isWrong = this.hasInvalidText();
    if (isWrong) this.written = { text: this.format(hour), value: hour };
    return isWrong;
  }

  protected parse(text: string): Date | null {
    const date = parseDate(text, this.parseFormats);
    if (date && this.written && this.hasHourBeside && !this.withTime) setNewTime(date, this.written.value);
    return date;
  }

  protected format(date: Date): string {
    const mask = this.withTime ? `${defaultDateFormat} ${defaultHourFormat}` : defaultDateFormat;
    return Dates.isNullOrEmpty(date) ? "" : formatDate(date, mask);
  }

  protected override limit(date: Date): Date | null {
    const { min, max } = this.bounds;
    const rounded = (instant: Date) => (this.withTime ? instant : datePart(instant));
    const isEarly = !Dates.isNullOrEmpty(min) && rounded(date) < rounded(min);
    const isLate = !Dates.isNullOrEmpty(max) && rounded(date) > rounded(max);
    return isEarly || isLate ? null : date;
  }
}
