import { chooseBy } from "../../foundation/enums/chooseBy.js";

const codes = {
  None: "",
  /** The rights period. */
  D_3221: "D",
} as const;

/** What was forced in the complementary part of an invoice. */
export type ForcageIndic2 = (typeof codes)[keyof typeof codes];

export const ForcageIndic2 = {
  ...codes,

  toText: chooseBy<string, string>("svEnums.ForcageIndic2", {
    [codes.None]: "",
    [codes.D_3221]: "AMC : Code D = Période de droits AMC",
  }),
};
