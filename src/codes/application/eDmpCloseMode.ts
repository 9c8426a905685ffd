/*
 * Pairs each reason for closing a record with a French text for the screen and a separate, fixed
 * code.
 */
import { chooseBy } from "../../foundation/classes/chooseBy.js";
import { enumHelper } from "../../foundation/classes/enumHelper.js";

/** Why a patient's shared medical record (DMP) is closed. */
export enum eDmpCloseMode {
  CloseAskedByPatient = 0,
}

/**
 * A new reason needs an entry in both tables.
 */
export const eDmpCloseModeHelper = {
  ...enumHelper(
    eDmpCloseMode,
    chooseBy("KelmEnums.eDmpCloseMode", {
      [eDmpCloseMode.CloseAskedByPatient]: "Fermeture demandé par le patient",
    }),
  ),

  toCode: chooseBy("KelmEnums.eDmpCloseMode", {
    [eDmpCloseMode.CloseAskedByPatient]: "FERMETURE_DEMANDE_PATIENT",
  }),
};
