import { StringCaseMode, StringCaseModeHelper } from "../../codes/runtime/StringCaseMode.js";
import { toProperCase } from "../../foundation/texts/casing.js";

type Name = string | null | undefined;

export interface Named {
  readonly FirstName?: Name;
  readonly LastName?: Name;
}

/** "M.DU" for Marie Dupont; empty unless both names are known. */
export function computeInitials(...names: [person: Named] | [firstName: Name, lastName: Name]): string {
  const [first, last] = names.length === 1 ? [names[0].FirstName, names[0].LastName] : names;
  return first && last ? `${first.charAt(0)}.${last.slice(0, 2)}`.toUpperCase() : "";
}

export function getFullName(
  lastName: Name,
  firstName: Name,
  lastNameCase?: StringCaseMode | null,
  firstNameCase?: StringCaseMode | null,
): string {
  const write = (name: Name, mode?: StringCaseMode | null) =>
    StringCaseModeHelper.applyCaseMode(name, mode ?? StringCaseMode.None);
  return `${write(lastName, lastNameCase)} ${write(firstName, firstNameCase)}`.trim();
}

/** "DUPONT Marie", as lists and documents write it. */
export const getFormalName = ({ LastName, FirstName }: Named): string =>
  getFullName(LastName, FirstName, StringCaseMode.Upper, StringCaseMode.Proper);

/** "Marie Dupont", as a sentence says it. A structure has only a last name. */
export const getFriendlyName = ({ LastName, FirstName }: Named): string =>
  toProperCase(`${FirstName ?? ""} ${LastName ?? ""}`).trim();
