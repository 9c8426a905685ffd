/*
 * Defines whether the unpaid list covers all patients or just those seen today, with the French
 * text of each choice.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { enumHelper } from "../../foundation/enums/enumHelper.js";

export enum eUnpaidPatient {
  AllPatients = 0,
  PatientsSeenToday = 1,
}

export const eUnpaidPatientHelper = enumHelper(
  eUnpaidPatient,
  chooseBy("eUnpaidPatient", {
    [eUnpaidPatient.AllPatients]: "Tous les patients",
    [eUnpaidPatient.PatientsSeenToday]: "Patients vus aujourd'hui",
  }),
);
