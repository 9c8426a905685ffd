import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { enumHelper } from "../../../foundation/enums/enumHelper.js";

/** Why a patient is absent. Only `Other` asks for a text. */
export enum eAbsenceReason {
  Unknown = 0,
  Hospital = 1,
  Vacation = 2,
  Other = 3,
}

export const eAbsenceReasonHelper = enumHelper(
  eAbsenceReason,
  chooseBy("eAbsenceReason", {
    [eAbsenceReason.Unknown]: "Inconnu",
    [eAbsenceReason.Hospital]: "Hospitalisation",
    [eAbsenceReason.Vacation]: "Congés",
    [eAbsenceReason.Other]: "Autre",
  }),
);
