/*
 * Converts the status of a substitute's card session to a text code and back. Going out, the code
 * depends on the running mode: detailed names in the certification mode, otherwise just Authorized
 * or Forbidden. Coming back, only the detailed names and Null are understood, so the conversion is
 * reversible in the detailed mode alone.
 */
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { enumHelper } from "../../../foundation/enums/enumHelper.js";
import { isCndaMode } from "../../runtime/isCndaMode.js";

/** The status of a substitute's session with their own card. */
export enum eShowSubstituteWithCpsSessionStatus {
  NeverActivated = 0,
  Activated = 1,
  NotActivated = 2,
  Terminated = 3,
}

/**
 * Holds more codes than the enum has members: Null stands for an absent status, while Authorized
 * and Forbidden summarise several or one of them.
 */
export const eShowSubstituteWithCpsSessionStatusText = {
  Null: "Null",
  NeverActivated: "NeverActivated",
  Activated: "Activated",
  NotActivated: "NotActivated",
  Terminated: "Terminated",
  Authorized: "Authorized",
  Forbidden: "Forbidden",
} as const;

export type eShowSubstituteWithCpsSessionStatusText =
  (typeof eShowSubstituteWithCpsSessionStatusText)[keyof typeof eShowSubstituteWithCpsSessionStatusText];

const { NeverActivated, Activated, NotActivated, Terminated } = eShowSubstituteWithCpsSessionStatus;
const codes = eShowSubstituteWithCpsSessionStatusText;

/** Only the test mode of the certification centre tells the open sessions apart. */
const codeOf = chooseBy<
  eShowSubstituteWithCpsSessionStatus,
  eShowSubstituteWithCpsSessionStatusText,
  [isDetailed: boolean]
>("KelmEnums.eShowSubstituteWithCpsSessionStatus", {
  [NeverActivated]: (isDetailed) => (isDetailed ? codes.NeverActivated : codes.Authorized),
  [Activated]: (isDetailed) => (isDetailed ? codes.Activated : codes.Authorized),
  [NotActivated]: (isDetailed) => (isDetailed ? codes.NotActivated : codes.Authorized),
  // The one status that closes access: outside the detailed mode the other three give Authorized.
  [Terminated]: (isDetailed) => (isDetailed ? codes.Terminated : codes.Forbidden),
});

/**
 * Authorized has no entry because three statuses share it, and Forbidden has none either; with no
 * fallback, both are refused.
 */
const memberOf = chooseBy<string, eShowSubstituteWithCpsSessionStatus | null>(
  "KelmEnums.tSubstituteWithCpsSessionStatusText",
  {
    [codes.Null]: null,
    [codes.NeverActivated]: NeverActivated,
    [codes.Activated]: Activated,
    [codes.NotActivated]: NotActivated,
    [codes.Terminated]: Terminated,
  },
);

/**
 * The status is compared with null, not tested for truth, because NeverActivated is 0 and would
 * otherwise come out as "Null".
 */
export const eShowSubstituteWithCpsSessionStatusHelper = {
  ...enumHelper(
    eShowSubstituteWithCpsSessionStatus,
    (status: eShowSubstituteWithCpsSessionStatus | null | undefined) =>
      status == null ? codes.Null : codeOf(status, isCndaMode()),
  ),

  toValue: (text: string | null | undefined): eShowSubstituteWithCpsSessionStatus | null =>
    memberOf(text ?? codes.Null),
};
