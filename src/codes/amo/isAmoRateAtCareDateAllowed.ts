import { RegimeCode } from "./RegimeCode.js";

/** Whether the rate at the date of an act may be taken where it is better than that at the reference date. */
export const isAmoRateAtCareDateAllowed = (regimeCode: string | null | undefined): boolean =>
  regimeCode !== RegimeCode.Ampi && regimeCode !== RegimeCode.Sncf;
