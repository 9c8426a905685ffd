import { encodeBase64 } from "../../platform/base64.js";

/**
 * The text of a request: every object is written once, at its first place, so that cycles are harmless.
 * With `replace`, an object that has a view of itself for the server (`jsonReplacer`) is written as that view.
 */
export function buildParamJSon(value: unknown, replace = true): string {
  const written = new Set<object>();
  return JSON.stringify(value, (_name, member: unknown) => {
    if (typeof member !== "object" || member === null) return member;
    if (written.has(member)) return undefined;
    written.add(member);
    return replace ? toSentView(member) : member;
  });
}

export const toSentView = (object: object): object =>
  "jsonReplacer" in object && typeof object.jsonReplacer === "function" ? object.jsonReplacer() : object;

/**
 * The Base64 form of data that the card services and the server keep. They read one byte a character, so
 * characters above 255, such as "œ" and "€", become JSON escapes.
 */
export function buildBase64(value: unknown): string {
  const text = buildParamJSon(value).replaceAll("’", "'");
  const toEscape = (character: string) => `\\u${character.charCodeAt(0).toString(16).padStart(4, "0")}`;
  return encodeBase64(text.replace(/[\u0100-\uffff]/g, toEscape));
}
