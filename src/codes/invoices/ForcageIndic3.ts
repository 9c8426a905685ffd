import { chooseBy } from "../../foundation/enums/chooseBy.js";

const codes = {
  None: "",
  /** The act is missing in the tables. */
  A: "A",
  C: "C",
  F5: "5",
} as const;

/** What was forced in the mandatory part of an act. */
export type ForcageIndic3 = (typeof codes)[keyof typeof codes];

const toName = chooseBy<string, string>("svEnums.ForcageIndic3", {
  [codes.None]: "",
  [codes.A]: "Nouvelle prestation",
  [codes.C]: "Attributs de la prestation",
  [codes.F5]: "Part AMO",
});

export const ForcageIndic3 = {
  ...codes,
  toName,
  toText: (code: string | null | undefined): string => toName(code) && `AMO : Code ${code} = ${toName(code)}`,
};
