import { createElement, type HtmlElement, type PageEvent } from "../../../platform/elements.js";
import { applyMask, MaskedTextBox } from "./maskedText.js";

export interface PhoneInputOptions {
  /** Adds an icon that lists the accepted formats. */
  withHelp?: boolean;
}

const help = [
  "Format supporté pour les numéro en Métropole :",
  "06 XX XX XX XX ou 07 XX XX XX XX",
  "+33 6 XX XX XX XX ou +33 7 XX XX XX XX",
  "0033 6 XX XX XX XX ou 0033 7 XX XX XX XX",
  "",
  "Format supporté pour la Guadeloupe :",
  "+ 590 6 XX XX XX XX ou + 590 7 XX XX XX XX",
  "00590 6 XX XX XX XX ou 00590 7 XX XX XX XX",
  "Format supporté pour la Réunion : ",
  "+ 262 6 XX XX XX XX ou + 262 7 XX XX XX XX",
  "00262 6 XX XX XX XX ou 00262 7 XX XX XX XX",
].join("\n");

const withoutBlanks = (text: string) => text.replace(/\s/g, "");

/** The overseas country codes, which begin with 5 or 2, have three digits. */
export function getPhoneMask(text: string | null | undefined): { mask: string } {
  const phone = withoutBlanks(text ?? "");
  if (!phone) return { mask: "~0 00 00 00 00" };
  const [, prefix, overseas] = /^(\+|00)([52])?/.exec(phone) ?? [];
  if (!prefix) return { mask: "00 00 00 00 00" };
  return { mask: `${prefix === "+" ? "ç" : "00"}${overseas ? "000" : "00"} 0 00 00 00 00` };
}

/** A stored number as a field shows it. One that its mask would cut stays as it is. */
export function toPhoneText(phone: string): string {
  const masked = applyMask(phone, getPhoneMask(phone).mask);
  return withoutBlanks(masked) === withoutBlanks(phone) ? masked : phone;
}

function emptyField({ target }: PageEvent): void {
  target.value = "";
}

/** Gives a field the mask of the number that is typed into it. */
export function phoneNumberInternational(input: HtmlElement, options?: PhoneInputOptions | null): MaskedTextBox {
  // A popup is bound again whenever one above it has closed.
  if (options?.withHelp && !input.nextElementSibling?.matches(".help-bt")) {
    const icon = createElement("i", { className: "help-bt qfx qfx-question-circle", title: help });
    Object.assign(icon.style, { marginLeft: "4px", verticalAlign: "middle" });
    input.after(icon);
  }
  const box = MaskedTextBox.of(input);
  box.setMask((text) => getPhoneMask(text).mask);
  box.value = toPhoneText(box.value);
  // A pasted number is a whole one, with a mask of its own.
  input.addEventListener("paste", emptyField);
  return box;
}
