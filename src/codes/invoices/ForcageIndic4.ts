import { chooseBy } from "../../foundation/enums/chooseBy.js";

const codes = {
  None: "",
  F1: "1",
  /** Returned by the pricing service (STS). */
  F: "F",
} as const;

/** What was forced in the complementary part of an act. */
export type ForcageIndic4 = (typeof codes)[keyof typeof codes];

export const ForcageIndic4 = {
  ...codes,

  toText: chooseBy<string, string>("svEnums.ForcageIndic4", {
    [codes.None]: "",
    [codes.F1]: "AMC : Code 1 = Part AMC",
    [codes.F]: "AMC : Code F = Part AMC",
  }),
};
