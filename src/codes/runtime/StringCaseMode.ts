/*
 * Applies a configured letter case to a text through a table of one conversion per mode.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { toProperCase } from "../../foundation/texts/casing.js";

export enum StringCaseMode {
  Lower = 0,
  Upper = 1,
  /** Each word capitalised. */
  Proper = 2,
  None = 3,
}

const convert = chooseBy<StringCaseMode, string, [text: string]>("KelmEnums.StringCaseMode", {
  [StringCaseMode.Lower]: (text) => text.toLowerCase(),
  [StringCaseMode.Upper]: (text) => text.toUpperCase(),
  [StringCaseMode.Proper]: toProperCase,
  [StringCaseMode.None]: (text) => text,
});

/**
 * Null and undefined give an empty text before the mode is looked at; an empty text still goes
 * through `convert`.
 */
export const StringCaseModeHelper = {
  applyCaseMode: (text: string | null | undefined, mode: StringCaseMode): string =>
    text == null ? "" : convert(mode, text),
};
