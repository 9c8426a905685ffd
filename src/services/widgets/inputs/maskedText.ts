import { type HtmlElement, queryAll, type Searchable } from "../../../platform/elements.js";
import { getWidget } from "../getWidget.js";
import { TextBox } from "./TextBox.js";

/** What each character of a mask accepts. Any other stands for itself. */
const rules: Readonly<Record<string, RegExp>> = {
  "0": /\d/,
  "9": /\d/,
  L: /\p{L}/u,
  A: /[\p{L}\d]/u,
  C: /./,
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
  promptCharacter = "_";
  private chooseMask: (text: string) => string | null = () => null;
  private readonly hasOwnPlaceholder: boolean;

  /** A field has one box, whoever masks it. */
  static of(input: HtmlElement): MaskedTextBox {
    return getWidget(input, MaskedTextBox) ?? new MaskedTextBox(input);
  }

  constructor(input: HtmlElement) {
    super(input);
    this.hasOwnPlaceholder = Boolean(input.getAttribute("placeholder"));
    const keepInMask = () => {
      const mask = this.chooseMask(input.value);
      if (mask) reformat(input, mask);
    };
    input.addEventListener("input", keepInMask, { capture: true });
  }

  /** Without a mask the field takes any text. */
  setMask(mask: string | null | ((text: string) => string)): void {
    this.chooseMask = typeof mask === "function" ? mask : () => mask;
    const prompt = [...(this.chooseMask("") ?? "")].map((symbol) => (rules[symbol] ? this.promptCharacter : symbol));
    if (!this.hasOwnPlaceholder) this.field.setAttribute("placeholder", prompt.join(""));
  }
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
  if (!kmask) return;
  const box = MaskedTextBox.of(input);
  box.promptCharacter = kpromptchar ?? box.promptCharacter;
  box.setMask(kmask);
}
