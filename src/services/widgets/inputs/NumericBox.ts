import { round } from "../../../foundation/texts/amounts.js";
import { type HtmlElement, type PageEvent, raiseEvent } from "../../../platform/elements.js";
import { ParsingInput } from "./ParsingInput.js";

export interface NumericBoxOptions {
  min?: number;
  max?: number;
  /** The most that are kept; 2 by default. */
  decimals?: number;
  /** Shown after the number, such as "€". */
  unit?: string;
}

const steps: Readonly<Record<string, number>> = { ArrowUp: 1, ArrowDown: -1 };

/**
 * Takes a decimal comma or point. A number that is typed beyond a bound becomes the bound; the record's own stays, since
 * nothing would tell the record of another. The arrow keys spin it.
 */
export class NumericBox extends ParsingInput<number> {
  private hasSpun = false;

  constructor(
    element: HtmlElement,
    readonly options: NumericBoxOptions = {},
  ) {
    super(element);
    element.type = "text";
    element.setAttribute("inputmode", "decimal");
    element.addEventListener("keydown", (event) => this.spin(event));
    // The browser raises its change only for what was typed.
    element.addEventListener("blur", () => this.hasSpun && this.raiseChange(), { capture: true });
    this.onChange(() => {
      this.hasSpun = false;
    });
    // No check reports a wrong number, which the record doesn't hold.
    element.addEventListener("blur", () => {
      if (this.hasInvalidText()) this.value = null;
    });
    this.takeBoundValue();
  }

  onSpin(listener: () => void): void {
    this.element.addEventListener("spin", listener);
  }

  private spin(event: PageEvent): void {
    const step = steps[event.key ?? ""];
    if (!step) return;
    event.preventDefault();
    this.value = this.keepInBounds(Number(this.value) + step);
    this.hasSpun = true;
    raiseEvent(this.element, "spin");
  }

  protected parse(text: string): number | null {
    const digits = text.replace(this.options.unit ?? "", "").replace(/\s/g, "");
    const isNumber = /^[+-]?(\d+[.,]?\d*|[.,]\d+)$/.test(digits);
    return isNumber ? this.keepInBounds(Number(digits.replace(",", "."))) : null;
  }

  protected format(value: number): string {
    return `${String(value).replace(".", ",")} ${this.options.unit ?? ""}`.trim();
  }

  private keepInBounds(value: number): number {
    const { min = -Infinity, max = Infinity, decimals = 2 } = this.options;
    return round(Math.min(Math.max(value, min), max), decimals);
  }
}
