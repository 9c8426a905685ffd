import { createElement, type HtmlElement, queryAll, setAttributes } from "../../../platform/elements.js";
import { getWidget } from "../getWidget.js";
import { InputWidget } from "./InputWidget.js";

/** The text is no markup. */
export interface Choice<Value> {
  readonly value: Value;
  readonly text: string;
}

/** A select element over values of any type. Built on an input, it takes that one's place in the page. */
export class DropDownList<Value = unknown> extends InputWidget<Value> {
  private choices: readonly Choice<Value>[] = [];
  /** Kept while no choice has it, since the choices may arrive later. */
  private wanted: Value | null = null;

  constructor(element: HtmlElement, choices: readonly Choice<Value>[] = []) {
    super(element, element.tagName === "SELECT" ? element : replaceBySelect(element));
    const keepChoice = () => {
      this.wanted = this.value;
    };
    this.field.addEventListener("change", keepChoice, { capture: true });
    if (this.field !== element) this.standIn();
    this.setItems(choices);
    this.takeBoundValue();
  }

  /** The element's list, which is built if the markup hasn't declared it. */
  static of(element: HtmlElement): DropDownList {
    return getWidget(element, DropDownList) ?? new DropDownList(element);
  }

  /** A list of the texts that the element's own options stand for. */
  static fromMarkup(element: HtmlElement): DropDownList<string> {
    const choices = queryAll("option", element).map(({ value, textContent }) => ({ value, text: textContent ?? "" }));
    const { value } = element;
    const list = new DropDownList(element, choices);
    list.value = list.wanted ?? value;
    return list;
  }

  /** The input still holds the choice as a text, for its form and for whoever reads it. */
  private standIn(): void {
    this.wanted = (this.element.value || null) as Value | null;
    this.field.addEventListener("change", () => {
      this.element.value = this.field.value;
      this.raiseChange();
    });
  }

  get items(): readonly Choice<Value>[] {
    return this.choices;
  }

  setItems(choices: readonly Choice<Value>[]): void {
    this.choices = choices;
    const toOption = ({ value, text }: Choice<Value>) =>
      createElement("option", { value: value instanceof Object ? text : String(value ?? ""), textContent: text });
    this.field.replaceChildren(...choices.map(toOption));
    this.value = this.wanted;
  }

  get value(): Value | null {
    return this.choices[this.field.selectedIndex ?? -1]?.value ?? null;
  }

  /** A value that isn't offered shows as no choice. Markup holds only texts, so 1 also finds "1". */
  set value(value: Value | null | undefined) {
    this.wanted = value ?? null;
    const indexOf = (sought: unknown) => this.choices.findIndex((choice) => choice.value === sought);
    const index = indexOf(this.wanted);
    this.field.selectedIndex = index < 0 ? indexOf(String(value ?? "")) : index;
  }
}

function replaceBySelect(input: HtmlElement): HtmlElement {
  const { className, disabled, required } = input;
  const select = setAttributes(createElement("select", { className, disabled, required }), {
    style: input.getAttribute("style") ?? undefined,
    "data-required-msg": input.dataset.requiredMsg,
  });
  input.type = "hidden";
  input.after(select);
  return select;
}
