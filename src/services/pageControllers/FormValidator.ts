import { escapeText } from "../../foundation/texts/escapeText.js";
import { createElement, type HtmlElement, queryAll } from "../../platform/elements.js";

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
    const message = createElement("span", { className: "invalid-msg", innerHTML });
    field.after(message);
    this.messages.set(field, message);
  }
}
