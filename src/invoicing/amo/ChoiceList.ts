import type { ValueTextTuple } from "../../foundation/objects/ValueTextTuple.js";
import type { HtmlElement } from "../../platform/elements.js";

/** A page's select element over values of any type. The texts of the choices are markup. */
export class ChoiceList<Value> {
  private choices: readonly ValueTextTuple<Value>[] = [];

  constructor(
    private readonly element: HtmlElement | null,
    onChosen: (value: Value) => void,
  ) {
    element?.addEventListener("change", () => {
      const choice = this.choices[Number.parseInt(element.value, 10)];
      if (choice) onChosen(choice.value);
    });
  }

  offer(choices: readonly ValueTextTuple<Value>[]): void {
    this.choices = choices;
    if (!this.element) return;
    this.element.innerHTML = choices.map(({ text }, index) => `<option value="${index}">${text}</option>`).join("");
  }

  /** A value that isn't offered shows as no choice. */
  show(value: Value | null | undefined): void {
    if (this.element) this.element.value = String(this.choices.findIndex((choice) => choice.value === value));
  }

  textOf(value: Value | null | undefined): string | undefined {
    return this.choices.find((choice) => choice.value === value)?.text;
  }
}
