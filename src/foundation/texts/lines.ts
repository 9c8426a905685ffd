export const toHtmlBr = (text: string): string => text.replaceAll("\n", "<br />");

export const removeBlankLines = (text: string): string =>
  text
    .split("\n")
    .filter((line) => line)
    .join("\n");

/** The texts that say something, with an empty line between them. */
export const joinParagraphs = (...texts: (string | false | null | undefined)[]): string =>
  texts.filter(Boolean).join("\n\n");
