import type { HtmlElement } from "../../../platform/elements.js";

/**
 * Selects what a field holds, so that typing replaces it. The click that opens the field, or its editor, may undo that:
 * so it is done again after a moment, unless the user has begun to type.
 */
export function selectText(input: HtmlElement, milliseconds = 0): void {
  let isTyping = false;
  const onTyped = () => {
    isTyping = true;
  };
  input.addEventListener("input", onTyped, { once: true });
  input.select?.();
  setTimeout(() => {
    if (!isTyping && input.matches(":focus")) input.select?.();
  }, milliseconds);
}
