/*
 * Defines the one-letter codes for a convention's third-paying mode and their French texts, under
 * one name that serves as both type and value; the empty code has a text too.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";

const codes = {
  None: "",
  OffThirdPaying: "H",
  ThirdPaying: "T",
} as const;

/** Whether an AMC convention is for third-paying. */
export type AmcNormedTableAgreementType = (typeof codes)[keyof typeof codes];

export const AmcNormedTableAgreementType = {
  ...codes,

  toText: chooseBy("svEnums.AmcNormedTableAgreementType", {
    [codes.None]: "ni Tiers-payant, ni Hors Tiers-Payant",
    [codes.OffThirdPaying]: "Hors Tiers-Payant",
    [codes.ThirdPaying]: "Tiers-payant",
  }),
};
