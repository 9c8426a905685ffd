import { escapeText } from "../../../foundation/texts/escapeText.js";

/** A name or a number from the user or the reader, stressed in a message. */
export const strong = (text: string | null | undefined): string => `<strong>${escapeText(text)}</strong>`;
