import { addChangeListener } from "../../../platform/changes.js";
import { type HtmlElement, raiseEvent } from "../../../platform/elements.js";
import type { PageElement } from "../../../platform/page.js";
import { assignMember, readPath, writePath } from "../../../platform/paths.js";
import { DISABLED_CLASS, setEnabled } from "../fieldBehaviours.js";
import { attachWidget, getWidget } from "../getWidget.js";

/** What a binding showed in an element before that had its widget. */
const earlyValues = new WeakMap<object, unknown>();

/** What all inputs have in common: a typed value over a native field. Assigning the value raises no change. */
export abstract class InputWidget<Value = unknown> {
  /** `element` carries the bindings and the change event; `field` is what the user works with, mostly the same. */
  constructor(
    readonly element: HtmlElement,
    readonly field: HtmlElement = element,
  ) {
    attachWidget(element, this);
  }

  /** Shows a model's value in an element's widget. Without one it answers false, and a later widget gets the value. */
  static showIn(element: object, value: unknown): boolean {
    const widget = getWidget(element, InputWidget);
    if (widget) widget.show(value);
    else earlyValues.set(element, value);
    return widget !== null;
  }

  abstract get value(): Value | null;
  abstract set value(value: Value | null | undefined);

  enable(isEnabled = true): void {
    if (!this.element.classList.contains(DISABLED_CLASS)) setEnabled(this.field, isEnabled);
  }

  focus(): void {
    this.field.focus();
  }

  onChange(listener: (value: Value | null) => void): this {
    this.element.addEventListener("change", () => listener(this.value));
    return this;
  }

  raiseChange(): void {
    raiseEvent(this.element, "change");
  }

  /** Edits a member of a record for as long as the field is in the page, such as in a grid's cell. */
  bindTo(record: object, path: string): this {
    const show = () => this.show(readPath(record, path) as Value | null);
    show();
    const stop = addChangeListener(record, ({ field }) => {
      if (!this.element.isConnected) stop();
      else if (field === path) show();
    });
    return this.onChange((value) => writePath(record, path, (holder, name) => assignMember(holder, name, value)));
  }

  /** Takes a value from the model. */
  protected show(value: Value | null | undefined): void {
    this.value = value;
  }

  /** The last step of a constructor. */
  protected takeBoundValue(): void {
    if (earlyValues.has(this.element)) this.value = earlyValues.get(this.element) as Value | null;
    earlyValues.delete(this.element);
  }
}

/** What the user sees of an element: a list may stand in for an input. */
export const fieldOf = (element: PageElement): HtmlElement =>
  getWidget(element, InputWidget)?.field ?? (element as HtmlElement);
