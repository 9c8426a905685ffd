/*
 * Defines a filter on ignored items with its French texts. `Default` and `All` both read "Toutes",
 * so only the number distinguishes them.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { enumHelper } from "../../foundation/enums/enumHelper.js";

export enum eIgnoredType {
  Default = 0,
  Ignored = 1,
  All = 2,
}

export const eIgnoredTypeHelper = enumHelper(
  eIgnoredType,
  chooseBy("KelmEnums.eIgnoredType", {
    [eIgnoredType.Default]: "Toutes",
    [eIgnoredType.Ignored]: "Ignorées",
    [eIgnoredType.All]: "Toutes",
  }),
);
