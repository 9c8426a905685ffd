/*
 * Offers a list of period kinds and up to two date fields, and keeps the fields in step with the
 * choice. The table of modes drives this: a bound that has a label in the chosen mode is shown and
 * can be read, while one without is hidden, emptied and read as null. A choice in the list and a
 * call of `mode` with a value both end in `showDates`. Whether the period is valid or complete is
 * left to the imported helpers, which get the mode and both dates.
 */
import { PeriodPickerMode } from "../../../codes/dialogs/PeriodPickerMode.js";
import { ValueTextTuple } from "../../../foundation/objects/ValueTextTuple.js";
import { appendElement, type HtmlElement } from "../../../platform/elements.js";
import { attachWidget } from "../getWidget.js";
import { isPeriodSelected, isPeriodValid, type PeriodPickerOptions } from "../PeriodPickerModeHelper.js";
import { DatePicker } from "./DatePicker.js";
import { DropDownList } from "./DropDownList.js";

const { None, Always, From, FromTo, To } = PeriodPickerMode;

/** A mode uses the dates that it has a label for. */
const modes: readonly { mode: PeriodPickerMode; text: string; start?: string; end?: string }[] = [
  { mode: None, text: "Sélectionnez un type de période..." },
  { mode: Always, text: "Non limité dans le temps" },
  { mode: From, text: "A partir du ...", start: "A partir du : " },
  { mode: FromTo, text: "Du ... au ...", start: "Du : ", end: "au : " },
  { mode: To, text: "Jusqu'au ...", end: "Jusqu'au : " },
];

/**
 * The order decides which field gets the focus: in FromTo, the start.
 */
const bounds = ["start", "end"] as const;
type Bound = (typeof bounds)[number];

interface DateField {
  readonly label: HtmlElement;
  readonly picker: DatePicker;
}

/** Lets the user choose a kind of period, and the dates that it needs. */
export class KelmPeriodPicker {
  private readonly list: DropDownList<PeriodPickerMode>;
  private readonly fields: Readonly<Record<Bound, DateField>>;

  constructor(element: HtmlElement, options: Partial<PeriodPickerOptions> = {}) {
    const { mode = None, startDate = new Date(0), endDate = new Date(0), width = 300 } = options;
    attachWidget(element, this);
    this.list = new DropDownList(appendElement(element, "select"), this.dataSource());
    this.list.field.style.width = `${width}px`;
    this.list.onChange(() => this.showDates());
    const line = appendElement(element, "div");
    this.fields = { start: addDateField(line), end: addDateField(line) };
    // The dates go in before the mode, whose `showDates` then empties those it has no use for:
    // with From, a given end date is dropped. In the reverse order it would linger in a hidden
    // field.
    this.startDate(startDate);
    this.endDate(endDate);
    this.mode(mode);
  }

  dataSource(): ValueTextTuple<PeriodPickerMode>[] {
    return modes.map(({ mode, text }) => new ValueTextTuple(mode, text));
  }

  /** The chosen mode, after choosing the one that is given. */
  mode(mode?: PeriodPickerMode): PeriodPickerMode {
    if (mode !== undefined) {
      this.list.value = mode;
      // Assigning the list's value raises no change, so the constructor's listener doesn't run
      // here.
      this.showDates();
    }
    return this.list.value ?? None;
  }

  /** Null in a mode without a start. A given date is put into the picker first. */
  startDate(date?: Date | null): Date | null {
    return this.dateOf("start", date);
  }

  endDate(date?: Date | null): Date | null {
    return this.dateOf("end", date);
  }

  isPeriodValid(): boolean {
    return isPeriodValid(this.mode(), this.startDate(), this.endDate());
  }

  isPeriodTypeSelected(): boolean {
    return this.mode() !== None;
  }

  isPeriodSelected(): boolean {
    return isPeriodSelected(this.mode(), this.startDate(), this.endDate()).success;
  }

  reset(): void {
    // None has no labels, so this empties both dates too.
    this.mode(None);
  }

  enable(isEnabled: boolean): void {
    for (const input of [this.fields.end.picker, this.fields.start.picker, this.list]) input.enable(isEnabled);
  }

  listBoxFocus(): void {
    this.list.focus();
  }

  getStartDatePicker(): DatePicker {
    return this.fields.start.picker;
  }

  getEndDatePicker(): DatePicker {
    return this.fields.end.picker;
  }

  private labelOf(bound: Bound): string | undefined {
    return modes.find(({ mode }) => mode === this.mode())?.[bound];
  }

  private dateOf(bound: Bound, date: Date | null | undefined): Date | null {
    const { picker } = this.fields[bound];
    // Undefined only reads, while null empties the picker. A date for a bound that the mode lacks
    // is stored but answered with null; it stays if the next mode uses it.
    if (date !== undefined) picker.value = date;
    return this.labelOf(bound) ? picker.value : null;
  }

  /** Clears the dates that the mode doesn't use, and leads to the first that it does. */
  private showDates(): void {
    for (const bound of bounds) {
      const { label, picker } = this.fields[bound];
      const text = this.labelOf(bound);
      label.textContent = text ?? "";
      label.hidden = !text;
      picker.field.hidden = !text;
      // A bound that both modes use keeps its date: from FromTo to To, the end stays and the start
      // is lost.
      if (!text) picker.value = null;
    }
    const first = bounds.find((bound) => this.labelOf(bound));
    if (first) this.fields[first].picker.focus();
  }
}

const addDateField = (line: HtmlElement): DateField => ({
  label: appendElement(line, "label"),
  picker: new DatePicker(appendElement(line, "input")),
});
