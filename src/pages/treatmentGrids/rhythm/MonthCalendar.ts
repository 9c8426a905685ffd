/*
 * Draws one month as an HTML table and reports the day that is clicked. Two values drive it, the
 * month on show and the chosen day, and each change of either redraws the whole table. Clicks are
 * caught on the surrounding element and read from the data attributes of the buttons.
 */
import { addDays, addMonths, daysInMonth, equalsDatePart } from "../../../foundation/dates/arithmetic.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { dateNow } from "../../../foundation/objects/Values.js";
import type { HtmlElement } from "../../../platform/elements.js";
import { onClickWithin } from "../../../platform/elements.js";

const header = ["L", "M", "M", "J", "V", "S", "D"].map((initial) => `<th>${initial}</th>`).join("");

/** Shows one month, whose days can be picked. It has no footer. */
export class MonthCalendar {
  private day: Date | null = null;
  /** The first of the month on show. */
  private month = firstOfMonth(dateNow());

  constructor(
    private readonly element: HtmlElement,
    onPicked: (day: Date) => void,
  ) {
    // The listeners sit on the container because each redraw replaces the buttons. The attribute
    // holds -1 or 1, the number of months to move.
    onClickWithin(element, "[data-months]", ({ dataset }) => this.show(addMonths(this.month, Number(dataset.months))));
    onClickWithin(element, "[data-day]", ({ dataset }) => {
      // The month starts on its first day, so the 14th is 13 days further on.
      const day = addDays(this.month, Number(dataset.day) - 1);
      // Set before the callback, so that the callback already finds the new value and may still
      // change it.
      this.value = day;
      onPicked(day);
    });
    this.show(this.month);
  }

  get value(): Date | null {
    return this.day;
  }

  /** Turns to the day's month, and counts as no pick. */
  set value(day: Date | null) {
    this.day = day;
    // Without a day the month on show stays.
    this.show(day ? firstOfMonth(day) : this.month);
  }

  private show(month: Date): void {
    this.month = month;
    const days = Array.from({ length: daysInMonth(month.getFullYear(), month.getMonth()) }, (_, i) =>
      addDays(month, i),
    );
    // getDay counts from Sunday as 0, while the table starts on Monday. March 2024 begins on a
    // Friday: (5 + 6) % 7 gives 4 empty cells before the 1st.
    const daysSinceMonday = (month.getDay() + 6) % 7;
    const cells = [...Array(daysSinceMonday).fill("<td></td>"), ...days.map((day) => this.cellOf(day))];
    // Those 4 empty cells and 31 days fill 5 rows. In other months the last row may be shorter
    // than 7 cells.
    const weeks = Array.from({ length: Math.ceil(cells.length / 7) }, (_, i) => cells.slice(7 * i, 7 * i + 7).join(""));
    const title = `${Dates.getMonthNameByNumber(month.getMonth() + 1)} ${month.getFullYear()}`;
    this.element.innerHTML =
      `<table><caption><button type="button" data-months="-1">‹</button> ${title} <button type="button" data-months="1">›</button></caption>` +
      `<tr>${[header, ...weeks].join("</tr><tr>")}</tr></table>`;
  }

  private cellOf(day: Date): string {
    // Compares with the chosen day, so that day has to be set before the table is drawn.
    const isCurrent = equalsDatePart(day, this.day);
    return `<td><button type="button" data-day="${day.getDate()}" aria-pressed="${isCurrent}">${day.getDate()}</button></td>`;
  }
}

/**
 * Local midnight, so days counted from it carry no time of day.
 */
const firstOfMonth = (day: Date) => new Date(day.getFullYear(), day.getMonth(), 1);
