import { escapeText } from "../texts/escapeText.js";

interface Thrown {
  readonly name?: string;
  readonly message: string;
  readonly stack?: string;
  readonly isMarkup?: boolean;
}

/** What a caught value tells of itself. A script may throw anything, such as a text or nothing at all. */
export function describeThrown(thrown: unknown): Thrown {
  const { name, message = String(thrown), stack, isMarkup }: Partial<Thrown> = Object(thrown);
  return { name, message, stack, isMarkup };
}

/** The message of a caught value, as a message box takes it. */
export function messageAsMarkup(thrown: unknown): string {
  const { message, isMarkup } = describeThrown(thrown);
  return isMarkup ? message : escapeText(message);
}
