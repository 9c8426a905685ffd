import { escapeText } from "../../../foundation/texts/escapeText.js";

/** The markup of a text, underlined wherever it differs from the reference; what it lacks shows as blanks. */
export function underlineDifferences(text: string, reference: string): string {
  const [given, expected] = [[...text], [...reference]];
  const marked = given.map((character, index) =>
    character === expected[index] ? escapeText(character) : `<u>${escapeText(character)}</u>`,
  );
  return marked.join("") + "<u> </u>".repeat(Math.max(0, expected.length - given.length));
}
