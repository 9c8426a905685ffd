/*
 * Names the two punctual operations and offers them as value and text pairs for a list.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";

/** The punctual operations of an insurer's return. */
export enum eReturnType {
  PonctualPayement = 0,
  Deduction = 1,
}

const { PonctualPayement, Deduction } = eReturnType;

/**
 * The last argument, an empty text, serves values without an entry.
 */
const toPunctualOperationText = chooseBy(
  "svEnums.eReturnType",
  { [PonctualPayement]: "Paiements", [Deduction]: "Retenues" },
  "",
);

export const eReturnTypeHelper = {
  toPunctualOperationText,

  // Builds a new array on each call, payments first.
  punctualsOperationsdataSource: (): { value: eReturnType; text: string }[] =>
    [PonctualPayement, Deduction].map((value) => ({ value, text: toPunctualOperationText(value) })),
};
