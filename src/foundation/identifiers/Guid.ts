import * as Strings from "../texts/Strings.js";

export const empty = (): string => "00000000-0000-0000-0000-000000000000";

export const isEmpty = (guid: string | null | undefined): boolean => guid === empty();

export const isNullOrEmpty = (guid: string | null | undefined): guid is Strings.BlankText | null | undefined =>
  Strings.isNullOrWhiteSpace(guid) || isEmpty(guid);

/** A new identifier in the server's form: 32 random upper-case digits in groups of 8, 4, 4, 4 and 12. */
export function newGuid(): string {
  const bytes = crypto.getRandomValues(new Uint8Array(16));
  const digits = Array.from(bytes, (byte) => byte.toString(16).padStart(2, "0"))
    .join("")
    .toUpperCase();
  return digits.replace(/^(.{8})(.{4})(.{4})(.{4})/, "$1-$2-$3-$4-");
}

/** Whether an identifier stands anywhere in the text. */
export const isValidGuid = (text: string | null | undefined): boolean =>
  /[\da-f]{8}(?:-[\da-f]{4}){3}-[\da-f]{12}/i.test(text ?? "");
