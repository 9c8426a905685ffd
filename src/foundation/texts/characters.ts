/** Replaces each old character by the new one at the same place; one without a counterpart is removed. */
export function chrTran(text: string, oldChars: string, newChars: string): string {
  const translate = (character: string) => {
    const position = oldChars.indexOf(character);
    return position < 0 ? character : newChars.charAt(position);
  };
  return Array.from(text, translate).join("");
}

/** The last characters of a text. (`slice` with a count of 0 would give them all.) */
export const right = (text: string, count: number): string => text.substring(text.length - count);

/** Removes a character from the beginning, as many times as it stands there. */
export function lTrim(text: string, character = " "): string {
  let start = 0;
  while (text[start] === character) start++;
  return text.slice(start);
}

/** Removes a character from the end, as many times as it stands there. */
export function rTrim(text: string, character = " "): string {
  let end = text.length;
  while (text[end - 1] === character) end--;
  return text.slice(0, end);
}
