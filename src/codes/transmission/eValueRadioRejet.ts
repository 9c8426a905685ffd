import { isOneOf } from "../../foundation/enums/isOneOf.js";

/** What the user does about a rejected FSE or DRE. */
export enum eValueRadioRejet {
  Patient = 0,
  Nothing = 1,
  Manual = 2,
}

export const ValueRadioRejetHelper = {
  isValid: isOneOf(eValueRadioRejet.Patient, eValueRadioRejet.Nothing, eValueRadioRejet.Manual),
};
