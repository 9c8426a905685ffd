/*
 * A plain field whose value is its text, untrimmed; null shows as empty.
 */
import { InputWidget } from "./InputWidget.js";

export class TextBox extends InputWidget<string> {
  get value(): string {
    return this.field.value;
  }

  set value(text: string | null | undefined) {
    this.field.value = text ?? "";
  }
}
