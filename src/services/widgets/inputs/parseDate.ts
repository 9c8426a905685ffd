import { dateNow } from "../../../foundation/objects/Values.js";
import * as Strings from "../../../foundation/texts/Strings.js";

/** Reads a text by the first format that fits, made of dd, MM, yy, yyyy, HH and mm. What a format lacks is today's. */
export function parseDate(text: string, formats: readonly string[]): Date | null {
  for (const format of formats) {
    const fields = patternOf(format).exec(text)?.groups;
    const date = fields && toDate(fields);
    if (date) return date;
  }
  return null;
}

/** Only separators tell where a number without its leading zero ends. */
function patternOf(format: string): RegExp {
  const digits = /^[a-z]+$/i.test(format) ? "\\d\\d" : "\\d\\d?";
  const source = Strings.escapeForRegex(format).replace(/yyyy|yy|dd|MM|HH|mm/g, (token) =>
    token.startsWith("y") ? `(?<year>\\d{${token.length}})` : `(?<${token}>${digits})`,
  );
  return new RegExp(`^${source}$`);
}

function toDate(fields: Record<string, string | undefined>): Date | null {
  const today = dateNow();
  const { dd = today.getDate(), MM = today.getMonth() + 1, year = today.getFullYear(), HH = 0, mm = 0 } = fields;
  const day = `${dd}/${MM}/${year}`;
  if (!Strings.isValidDate(day) || Number(HH) > 23 || Number(mm) > 59) return null;
  const date = Strings.toDate(day);
  date.setHours(Number(HH), Number(mm));
  return date;
}
