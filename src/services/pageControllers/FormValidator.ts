import { escapeText } from "../../foundation/texts/escapeText.js";
import { createElement, type HtmlElement, queryAll } from "../../platform/elements.js";
import { isDisplayed, rectangleOf, scrollParentOf } from "../../platform/measures.js";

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

/** Beyond the left and the top of a page nothing can be scrolled to. */
const away = -9999;

/**
 * Beside the field, or else below or above it. The message never ends beyond the form: that could bring a scrollbar,
 * which would move the click's target too. The shift stays right when the page above changes.
 */
function placeBeside(field: HtmlElement, message: HtmlElement, form: HtmlElement): void {
  // On a hidden tab there is nothing to measure. The message then stays where the page puts it, behind its field.
  if (!isDisplayed(field)) return;
  message.style.transform = `translate(${away}px, ${away}px)`;
  const [{ left, top, width, height }, room] = [rectangleOf(field), rectangleOf(form)];
  message.style.maxWidth = `${room.width}px`;
  const own = rectangleOf(message);
  const [lastLeft, lastTop] = [room.left + room.width - own.width, room.top + room.height - own.height];
  const isBeside = left + width <= lastLeft && top <= lastTop;
  const x = isBeside ? left + width : Math.min(left, lastLeft);
  const y = isBeside ? top : top + height <= lastTop ? top + height : top - own.height;
  message.style.transform = `translate(${x - own.left + away}px, ${y - own.top + away}px)`;
}
