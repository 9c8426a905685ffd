import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { enumHelper } from "../../../foundation/enums/enumHelper.js";
import { Gender } from "./Gender.js";

/** The civility of a person. */
export enum KindType {
  None = 0,
  Mr = 1,
  Mrs = 2,
  Miss = 3,
  Child = 4,
}

const { None, Mr, Mrs, Miss, Child } = KindType;
const enumName = "KelmEnums.KindType";

const genderOf = chooseBy<KindType, Gender>(enumName, {
  [None]: Gender.Unknown,
  [Mr]: Gender.Male,
  [Mrs]: Gender.Female,
  [Miss]: Gender.Female,
  [Child]: Gender.Unknown,
});

export const KindTypeHelper = {
  ...enumHelper(
    KindType,
    chooseBy<KindType, string>(
      enumName,
      {
        [Mr]: "Monsieur",
        [Mrs]: "Madame",
        [Miss]: "Mademoiselle",
        [Child]: "Enfant",
      },
      "Inconnue",
    ),
  ),

  toTinyText: chooseBy<KindType, string>(
    enumName,
    {
      [Mr]: "M.",
      [Mrs]: "Mme",
      [Miss]: "Mlle",
      [Child]: "Enf.",
    },
    "Inconnue",
  ),

  toGender: (kind: KindType | null | undefined): Gender => genderOf(kind ?? None),
};
