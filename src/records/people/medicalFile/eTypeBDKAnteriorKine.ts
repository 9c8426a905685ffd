/*
 * Gives the answers to one question of the synthesis their French labels, a list of choices, and a
 * way back from a plain number.
 */
import { chooseBy, refuse } from "../../../foundation/enums/chooseBy.js";
import { toChoices } from "../../../foundation/enums/enumHelper.js";
import { InvalidTypeException } from "../../../foundation/exceptions/InvalidTypeException.js";

/** In the synthesis of an assessment: whether the patient has had physiotherapy before. */
export enum eTypeBDKAnteriorKine {
  Oui = 0,
  Non = 1,
  NeSaitPas = 2,
}

const { Oui, Non, NeSaitPas } = eTypeBDKAnteriorKine;
/**
 * Also sets the order in which the choices are offered.
 */
const answers = [Oui, Non, NeSaitPas];

const getNameTypeBDKAnteriorKine = chooseBy<eTypeBDKAnteriorKine, string>(
  "eTypeBDKAnteriorKine",
  { [Oui]: "Oui", [Non]: "Non", [NeSaitPas]: "Ne sait pas" },
  refuse("Le type AnteriorKine n'éxiste pas", InvalidTypeException),
);

export const eTypeBDKSynthHelper = {
  getNameTypeBDKAnteriorKine,
  TypeBDKAnteriorKineDataSource: () => toChoices(answers, getNameTypeBDKAnteriorKine),
  // An unknown number such as 7 gives null. Oui is 0, so test the result against null, not for
  // truthiness.
  getTypeBDKAnteriorKineFromNumber: (value: number): eTypeBDKAnteriorKine | null =>
    answers.find((answer) => answer === value) ?? null,
};
