import { isSameValue } from "../../../foundation/objects/comparer.js";
import type { HtmlElement } from "../../../platform/elements.js";
import { InputWidget } from "./InputWidget.js";

/** A text field that stands for a value. A text that is none stays in the field, so that a check can report it. */
export abstract class ParsingInput<Value> extends InputWidget<Value> {
  /** The text may tell less than the value: a date's time of day, a time's day. */
  protected written: { text: string; value: Value } | null = null;

  constructor(element: HtmlElement) {
    super(element);
    element.addEventListener("blur", () => {
      const { value } = this;
      if (value !== null) this.value = value;
    });
  }

  get value(): Value | null {
    const text = this.field.value.trim();
    const value = text === this.written?.text ? this.written.value : this.parse(text);
    return value === null ? null : this.limit(value);
  }

  set value(value: Value | null | undefined) {
    const text = value == null ? "" : this.format(value);
    this.written = value != null && text ? { text, value } : null;
    this.field.value = text;
  }

  hasInvalidText(): boolean {
    return this.value === null && this.field.value !== "";
  }

  /** A model that only repeats the entry must not wipe a text that is half typed, or wrong and yet to be reported. */
  protected override show(value: Value | null | undefined): void {
    if (!isSameValue(this.value, value)) this.value = value;
  }

  protected abstract parse(text: string): Value | null;
  protected abstract format(value: Value): string;

  /** What becomes of a value beyond the bounds. */
  protected limit(value: Value): Value | null {
    return value;
  }
}
