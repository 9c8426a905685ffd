/*
 * Gives the French text for the functional group of an allowance, through a chooser keyed by the
 * enum's number. The text for None comes from the shared constant for combo boxes, so a change to
 * that constant shows here too.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { comboBoxDefaultEmptyValueText } from "../../foundation/objects/Values.js";

export enum AllowanceFunctionalGroup {
  /**
   * No group chosen, as opposed to NotApplicable, which is a choice with its own text "Sans
   * objet".
   */
  None = 0,
  NotApplicable = 1,
  SD_SMG = 2,
  Travel = 3,
  Dental = 4,
  Permanence = 5,
  Drug = 6,
  Optical = 7,
  RemoteMedicineAccompaniment = 8,
}

export const AllowanceFunctionalGroupHelper = {
  toText: chooseBy<AllowanceFunctionalGroup, string>("svEnums.AllowanceFunctionalGroup", {
    [AllowanceFunctionalGroup.None]: comboBoxDefaultEmptyValueText,
    [AllowanceFunctionalGroup.NotApplicable]: "Sans objet",
    [AllowanceFunctionalGroup.SD_SMG]: "Supplément dérogatoire (SMG)",
    [AllowanceFunctionalGroup.Travel]: "Indemnité de déplacement",
    [AllowanceFunctionalGroup.Dental]: "Soins dentaires",
    [AllowanceFunctionalGroup.Permanence]: "Permanence des soins",
    [AllowanceFunctionalGroup.Drug]: "Médicament",
    [AllowanceFunctionalGroup.Optical]: "Optique",
    [AllowanceFunctionalGroup.RemoteMedicineAccompaniment]: "Télémedecine (accompagnement)",
  }),
};
