import { ArgumentTypeException } from "../../../foundation/exceptions/ArgumentTypeException.js";

/** In a code of the normed files, it stands for any one character. */
export const wildcard = "?";

/** A code with a wildcard may match anywhere inside the value; any other must equal it. */
export function matchesCode(code: string, value: string): boolean {
  if (!code.includes(wildcard)) return code === value;
  for (let start = 0; start + code.length <= value.length; start++) {
    if (matchesAt(code, value, start)) return true;
  }
  return false;
}

function matchesAt(code: string, value: string, start: number): boolean {
  for (let index = 0; index < code.length; index++) {
    if (code[index] !== wildcard && code[index] !== value[start + index]) return false;
  }
  return true;
}

/** Nothing but zeros, wildcards and blanks: such a code identifies nobody. An empty code is merely missing. */
export const isOnlyZeros = (code: string | null): boolean => /^[0?\s]+$/.test(code ?? "");

/** The codes that every search reads come from the server and from pages, which may send anything. */
export function requireText(value: unknown): string | null {
  if (value == null || typeof value === "string") return value ?? null;
  throw new ArgumentTypeException("String", value.constructor.name, "value");
}
