import { isOneOf } from "../../foundation/enums/isOneOf.js";

/** Which insurers pay the professional directly. */
export enum ThirdPayingMode {
  /** Not chosen yet. */
  None = 0,
  NoThirdPaying = 1,
  Amo = 2,
  Amc = 3,
  AmoAndAmc = 4,
}

const { None, NoThirdPaying, Amo, Amc, AmoAndAmc } = ThirdPayingMode;

type Flag = boolean | null | undefined;

export const ThirdPayingModeHelper = {
  isAmoAtLeast: isOneOf(Amo, AmoAndAmc),
  isAmcAtLeast: isOneOf(Amc, AmoAndAmc),

  /** Nothing is chosen until the mandatory part is. */
  determineMode(isAmo: Flag, isAmc: Flag): ThirdPayingMode {
    if (isAmo == null) return None;
    if (isAmo) return isAmc ? AmoAndAmc : Amo;
    return isAmc ? Amc : NoThirdPaying;
  },

  toText(isAmo: Flag, isAmc: Flag): string {
    if (isAmo) return isAmc ? "AMO+AMC" : "AMO";
    return isAmc ? "AMC" : "HTP";
  },
};
