import { isEmptyDate } from "../../foundation/dates/arithmetic.js";
import { formatDate } from "../../foundation/dates/formatDate.js";
import { toSentView } from "../../foundation/objects/Json.js";

/**
 * An answer as a server writes it, which is not how a request is written: dates are wall time, and an object that
 * is met twice stands at both places. Only a link back to one of its own holders is left out.
 */
export const toServerJson = (answer: unknown): string => JSON.stringify(toPlain(answer, "", []) ?? null);

function toPlain(value: unknown, name: string, holders: readonly object[]): unknown {
  if (value instanceof Date) return dateText(value, name);
  if (typeof value !== "object" || value === null) return value;
  if (holders.includes(value)) return undefined;
  const within = [...holders, value];
  if (Array.isArray(value)) return Array.from(value, (item) => toPlain(item, name, within));
  const members = Object.entries(toSentView(value));
  return Object.fromEntries(members.map(([key, member]) => [key, toPlain(member, key, within)]));
}

/** The wall time of a card read would be taken for that of Paris, wherever the device is. */
function dateText(date: Date, name: string): string {
  if (name === "VitaleReadDate") return `/Date(${date.getTime()})/`;
  // The masks show the empty date as blanks, which no reader takes for a date.
  if (isEmptyDate(date)) return "1899-12-31T00:00:00.000";
  const milliseconds = String(date.getMilliseconds()).padStart(3, "0");
  return `${formatDate(date, "yyyy-MM-dd")}T${formatDate(date, "HH:mm:ss")}.${milliseconds}`;
}
