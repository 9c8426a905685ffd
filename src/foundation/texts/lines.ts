export const toHtmlBr = (text: string): string => text.replaceAll("\n", "<br />");

export const removeBlankLines = (text: string): string =>
  text
    .split("\n")
    .filter((line) => line)
    .join("\n");
