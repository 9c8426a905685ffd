import { chooseBy } from "../../../foundation/enums/chooseBy.js";

/** The result of the check of a patient's birthday. */
export enum ePatientBirthDayValidation {
  Success = 0,
  /** After today. */
  PostCurrentDate = 1,
  /** Before 1800, or with a month or a day that doesn't exist. */
  Suspect = 2,
  ContainsZeros = 3,
  Invalid = 4,
}

export const ePatientBirthDayValidationHelper = {
  toText: chooseBy<ePatientBirthDayValidation, string>(
    "kelm.enums.ePatientBirthDayValidation",
    {
      [ePatientBirthDayValidation.Success]: "La date est valide",
      [ePatientBirthDayValidation.PostCurrentDate]: "La date est postérieure à la date du jour",
      [ePatientBirthDayValidation.Suspect]: "La date est suspecte",
      [ePatientBirthDayValidation.ContainsZeros]: "Le jour, le mois ou l'année contient que des zéros",
      [ePatientBirthDayValidation.Invalid]: "La date est invalide",
    },
    "",
  ),
};
