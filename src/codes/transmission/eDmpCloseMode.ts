/*
 * Pairs the reason for closing a DMP with two strings: a French text to show and a fixed code.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { enumHelper } from "../../foundation/enums/enumHelper.js";

/** Why a patient's shared medical record (DMP) is closed. */
export enum eDmpCloseMode {
  CloseAskedByPatient = 0,
}

const enumName = "KelmEnums.eDmpCloseMode";

/**
 * toCode follows the spread, so it would replace a member of the same name from enumHelper.
 */
export const eDmpCloseModeHelper = {
  ...enumHelper(
    eDmpCloseMode,
    chooseBy(enumName, {
      [eDmpCloseMode.CloseAskedByPatient]: "Fermeture demandé par le patient",
    }),
  ),

  toCode: chooseBy(enumName, {
    [eDmpCloseMode.CloseAskedByPatient]: "FERMETURE_DEMANDE_PATIENT",
  }),
};
