/*
 * Tells SV messages from SCOR ones, with a text for each and for the unknown nature.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";

export enum eMessageNature {
  Unknown = 0,
  SV = 1,
  SCOR = 2,
}

export const eMessageNatureHelper = {
  toText: chooseBy("eMessageNature", {
    [eMessageNature.Unknown]: "Inconnue",
    [eMessageNature.SV]: "SV",
    [eMessageNature.SCOR]: "SCOR",
  }),
};
