import { formatDate } from "../../../foundation/dates/formatDate.js";
import { defaultHourFormat } from "../../../foundation/objects/Values.js";
import type { HtmlElement } from "../../../platform/elements.js";
import { ParsingInput } from "./ParsingInput.js";
import { parseDate } from "./parseDate.js";

/** A typed time is one of today. */
export class TimePicker extends ParsingInput<Date> {
  constructor(element: HtmlElement) {
    super(element);
    element.type = "text";
    this.takeBoundValue();
  }

  protected parse(text: string): Date | null {
    return parseDate(text, [defaultHourFormat]);
  }

  protected format(time: Date): string {
    return formatDate(time, defaultHourFormat);
  }
}
