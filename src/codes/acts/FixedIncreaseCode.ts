import { chooseBy } from "../../foundation/enums/chooseBy.js";

const codes = {
  None: "",
  /** Sundays too. */
  PublicHoliday: "F",
  Night: "N",
} as const;

/** The increase that an act carries for the time when it was given. */
export type FixedIncreaseCode = (typeof codes)[keyof typeof codes];

export const FixedIncreaseCode = {
  ...codes,

  toText: chooseBy<string, string>("svEnums.FixedIncreaseCode", {
    [codes.None]: "Aucune",
    [codes.PublicHoliday]: "Dimanche et jours fériés",
    [codes.Night]: "Nuit",
  }),
};
