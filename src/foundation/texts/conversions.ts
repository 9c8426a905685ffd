import { InvalidTypeException } from "../exceptions/InvalidTypeException.js";

const booleans = new Map([
  ["true", true],
  ["false", false],
  ["1", true],
  ["0", false],
]);

/** Reads a flag; "null" is a flag without a value. */
export function toBoolean(text: string): boolean | null {
  if (text === "null") return null;
  const value = booleans.get(text.toLowerCase());
  if (value === undefined) throw new InvalidTypeException("La valeur String ne peut être convertie en Boolean");
  return value;
}

/** The whole number that the text begins with, or 0, also for a field that is missing. */
export const toInteger = (text: string | null | undefined): number => Number.parseInt(text ?? "", 10) || 0;

/** The number that the text begins with, or 0. The decimal sign is a point. */
export function toFloat(text: string): number {
  const value = Number.parseFloat(text);
  return Number.isFinite(value) ? value : 0;
}

/** Digits and nothing else. */
export const isInteger = (text: string): boolean => /^\d+$/.test(text);

/** Whether an e-mail address stands somewhere in the text. */
export const isEmail = (text: string): boolean => /\S@\S+\.\S/.test(text);
