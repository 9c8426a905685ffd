/*
 * Converts the way a substitute's session is shown to a text code and back. The two tables mirror
 * each other, with Null standing for an absent mode, so each code returns to the value it came
 * from. A new mode needs an entry in both.
 */
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { enumHelper } from "../../../foundation/enums/enumHelper.js";

export enum eSubstituteWithCpsSessionShowMode {
  Normal = 0,
  FollowingLogin = 1,
}

export const eSubstituteWithCpsSessionShowModeText = {
  Null: "Null",
  Normal: "Normal",
  FollowingLogin: "FollowingLogin",
} as const;

export type eSubstituteWithCpsSessionShowModeText =
  (typeof eSubstituteWithCpsSessionShowModeText)[keyof typeof eSubstituteWithCpsSessionShowModeText];

const { Normal, FollowingLogin } = eSubstituteWithCpsSessionShowMode;
const codes = eSubstituteWithCpsSessionShowModeText;

const codeOf = chooseBy<eSubstituteWithCpsSessionShowMode, eSubstituteWithCpsSessionShowModeText>(
  "KelmEnums.eSubstituteWithCpsSessionShowMode",
  { [Normal]: codes.Normal, [FollowingLogin]: codes.FollowingLogin },
);

/**
 * There is no fallback, so an unknown text is refused instead of being read as an absent mode.
 */
const memberOf = chooseBy<string, eSubstituteWithCpsSessionShowMode | null>(
  "KelmEnums.tSubstituteWithCpsSessionShowModeText",
  { [codes.Null]: null, [codes.Normal]: Normal, [codes.FollowingLogin]: FollowingLogin },
);

/**
 * Normal is 0, so the test is against null; a truth test would turn Normal into "Null".
 */
export const eSubstituteWithCpsSessionShowModeHelper = {
  ...enumHelper(eSubstituteWithCpsSessionShowMode, (mode: eSubstituteWithCpsSessionShowMode | null | undefined) =>
    mode == null ? codes.Null : codeOf(mode),
  ),

  toValue: (text: string | null | undefined): eSubstituteWithCpsSessionShowMode | null => memberOf(text ?? codes.Null),
};
