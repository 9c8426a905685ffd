import { RegimeCode } from "./RegimeCode.js";

/** The rates of the mandatory insurer that the rules name, in percent. */
export enum AmoRate {
  Full = 100,
  /** The local regime of Alsace-Moselle. */
  LocalPlan = 90,
  /** The base rate of the regime of notaries' clerks. */
  Crpcen = 80,
  /** The base rate of the other regimes. */
  Default = 60,
}

export const AmoRateHelper = {
  getDefaultAmoBaseRate: (regimeCode: string | null | undefined): AmoRate =>
    regimeCode === RegimeCode.Crpcen ? AmoRate.Crpcen : AmoRate.Default,
};
