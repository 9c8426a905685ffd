import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { enumHelper } from "../../../foundation/enums/enumHelper.js";

export enum Gender {
  Unknown = 0,
  Male = 1,
  Female = 2,
}

export const GenderHelper = enumHelper(
  Gender,
  chooseBy<Gender, string>(
    "KelmEnums.Gender",
    {
      [Gender.Male]: "Masculin",
      [Gender.Female]: "Féminin",
    },
    "Inconnu",
  ),
  () => [Gender.Male, Gender.Female, Gender.Unknown],
);
