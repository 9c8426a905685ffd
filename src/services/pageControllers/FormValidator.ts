import { escapeText } from "../../foundation/texts/escapeText.js";
import { createElement, type HtmlElement, queryAll } from "../../platform/elements.js";
import { rectangleOf, scrollParentOf } from "../../platform/measures.js";

interface ValidatorOptions {
  validateOnBlur: boolean;
  /** Markup, in which "{0}" stands for the message. */
  errorTemplate: string;
}

const validators = new WeakMap<HtmlElement, FormValidator>();

/** Marks the fields of a form that break the rules of their own markup, such as `required`. */
export class FormValidator {
  private readonly messages = new Map<HtmlElement, HtmlElement>();

  /** Several controllers may share a form; the options of the first hold. */
  static of(form: HtmlElement, options: ValidatorOptions): FormValidator {
    const validator = validators.get(form) ?? new FormValidator(form, options);
    validators.set(form, validator);
    return validator;
  }

  private constructor(
    private readonly form: HtmlElement,
    private readonly options: ValidatorOptions,
  ) {
    if (options.validateOnBlur) form.addEventListener("focusout", ({ target }) => this.validateField(target));
  }

  /** Gives the invalid fields, in the order of the page. */
  validate(): HtmlElement[] {
    return queryAll("input, select, textarea", this.form).filter((field) => !this.validateField(field));
  }

  private validateField(field: HtmlElement): boolean {
    const isValid = !field.willValidate || field.validity?.valid === true;
    this.messages.get(field)?.remove();
    this.messages.delete(field);
    field.classList.toggle("invalid", !isValid);
    if (!isValid) this.showMessage(field);
    return isValid;
  }

  private showMessage(field: HtmlElement): void {
    const text = (field.validity?.valueMissing && field.dataset.requiredMsg) || field.validationMessage;
    const innerHTML = this.options.errorTemplate.replace("{0}", () => escapeText(text));
    const message = createElement("span", { className: "invalid-msg widget-tooltip", innerHTML });
    // If it took room, or caught the mouse, the click that has just left the field would miss its target.
    Object.assign(message.style, { position: "absolute", pointerEvents: "none", width: "max-content" });
    field.after(message);
    this.messages.set(field, message);
    placeBeside(field, message, this.form);
    // What floats doesn't always scroll along. The same listener is only added once.
    scrollParentOf(field)?.addEventListener("scroll", this.placeMessages);
  }

  private readonly placeMessages = () => {
    for (const [field, message] of this.messages) placeBeside(field, message, this.form);
  };
}

/** Beside the field, or below it where the form ends. The shift stays right when the page above changes. */
function placeBeside(field: HtmlElement, message: HtmlElement, form: HtmlElement): void {
  message.style.transform = "none";
  const [own, { left, top, width, height }, room] = [rectangleOf(message), rectangleOf(field), rectangleOf(form)];
  const isBelow = left + width + own.width > room.left + room.width;
  const [x, y] = isBelow ? [left, top + height] : [left + width, top];
  message.style.transform = `translate(${x - own.left}px, ${y - own.top}px)`;
}
