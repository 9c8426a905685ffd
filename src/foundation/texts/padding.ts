/** Centres a text in a line of repeated fill characters; an odd rest goes to the left. */
export function padCenter(text: string, width: number, fill = " "): string {
  const line = "".padEnd(width, fill);
  const start = Math.max(0, Math.ceil((width - text.length) / 2));
  return line.slice(0, start) + text + line.slice(start + text.length);
}

/**
 * Groups the characters of a number as the mask does: "99 99 99 99 99" for a phone number. What goes beyond
 * the mask is dropped, and a text that ends early keeps the separators of the groups that it lacks.
 */
export function insertSeparator(text: string, separator: string, mask: string): string {
  let position = 0;
  return mask.split(separator).reduce((result, { length }) => {
    const part = text.slice(position, position + length);
    position += length;
    return result ? result + separator + part : part;
  }, "");
}

export const twoDigits = (value: number | string): string => String(value).padStart(2, "0");
