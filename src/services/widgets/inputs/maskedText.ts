import { type HtmlElement, queryAll, type Searchable } from "../../../platform/elements.js";
import { getWidget } from "../getWidget.js";
import { TextBox } from "./TextBox.js";

/** What each character of a mask accepts. Any other stands for itself. */
const rules: Readonly<Record<string, RegExp>> = {
  "0": /\d/,
  "9": /\d/,
  L: /\p{L}/u,
  A: /[\p{L}\d]/u,
  "~": /[+0]/,
  ç: /\+/,
};

/** Writes a text into a mask as far as it reaches, without the characters that don't fit. */
export function applyMask(text: string, mask: string): string {
  let rest = [...text];
  let written = "";
  let literals = "";
  for (const symbol of mask) {
    const rule = rules[symbol];
    if (!rule) {
      literals += symbol;
      if (rest[0] === symbol) rest.shift();
      continue;
    }
    const position = rest.findIndex((character) => rule.test(character));
    if (position < 0) break;
    written += literals + rest[position];
    literals = "";
    rest = rest.slice(position + 1);
  }
  return written;
}

/** Keeps what is typed or pasted into a field in its mask, which may depend on the text. */
export class MaskedTextBox extends TextBox {
  chooseMask: (text: string) => string = () => "";

  constructor(input: HtmlElement) {
    super(input);
    input.addEventListener("input", () => reformat(input, this.chooseMask(input.value)), { capture: true });
  }
}

/** A later call replaces the mask. */
export function maskInput(
  input: HtmlElement,
  chooseMask: (text: string) => string,
  promptCharacter = "_",
): MaskedTextBox {
  const box = getWidget(input, MaskedTextBox) ?? new MaskedTextBox(input);
  box.chooseMask = chooseMask;
  const prompt = [...chooseMask("")].map((symbol) => (rules[symbol] ? promptCharacter : symbol)).join("");
  if (!input.getAttribute("placeholder")) input.setAttribute("placeholder", prompt);
  return box;
}

function reformat(input: HtmlElement, mask: string): void {
  const text = input.value;
  const caret = applyMask(text.slice(0, input.selectionStart ?? text.length), mask).length;
  input.value = applyMask(text, mask);
  input.setSelectionRange?.(caret, caret);
}

/** Masks the fields of a section whose markup asks for it. */
export function buildMaskedTextBoxes(section: Searchable): void {
  for (const input of queryAll("input[data-role=maskedtextbox]", section)) maskAsDeclared(input);
}

export function maskAsDeclared(input: HtmlElement): void {
  const { kmask, kpromptchar } = input.dataset;
  if (kmask) maskInput(input, () => kmask, kpromptchar);
}
