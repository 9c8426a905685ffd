import * as Strings from "../../../foundation/texts/Strings.js";

/** Whether the value holds the pattern, in which a "?" stands for any character. */
export const isLike = (pattern: string, value: string): boolean =>
  new RegExp(pattern.split("?").map(Strings.escapeForRegex).join(".")).test(value);
