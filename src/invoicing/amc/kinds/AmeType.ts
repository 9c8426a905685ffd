/*
 * Splits the two AME codes into a base or total scheme and a complementary one, and labels each
 * choice in French. No entry of `determine` leads to `None`, which only `toText` knows.
 */
import { CmuOrAmeType } from "../../../codes/amc/CmuOrAmeType.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";

/** The choice that follows that of an AME. */
export enum AmeType {
  None = 0,
  BaseOrTotal = 1,
  Complementary = 2,
}

export const AmeTypeHelper = {
  determine: chooseBy<CmuOrAmeType, AmeType>("svEnums.CmuOrAmeType", {
    [CmuOrAmeType.AmeB]: AmeType.BaseOrTotal,
    [CmuOrAmeType.AmeC]: AmeType.Complementary,
  }),

  toText: chooseBy<AmeType, string>("kelm.amc.AmeType", {
    [AmeType.None]: "Aucune",
    [AmeType.BaseOrTotal]: "de base",
    [AmeType.Complementary]: "complémentaire",
  }),
};
