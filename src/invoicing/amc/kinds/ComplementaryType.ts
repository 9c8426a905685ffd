import { CmuOrAmeType } from "../../../codes/amc/CmuOrAmeType.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";

/** The first choice of the form that edits a complementary. */
export enum ComplementaryType {
  None = 0,
  Mutual = 1,
  CMU = 2,
  AME = 3,
  ACS = 4,
}

export const ComplementaryTypeHelper = {
  /** A patient without any scheme has an ordinary mutual; only `Unknown` leaves the choice open. */
  determine: chooseBy<CmuOrAmeType, ComplementaryType>("svEnums.CmuOrAmeType", {
    [CmuOrAmeType.Unknown]: ComplementaryType.None,
    [CmuOrAmeType.None]: ComplementaryType.Mutual,
    [CmuOrAmeType.CmuC]: ComplementaryType.CMU,
    [CmuOrAmeType.CmuOutgoing]: ComplementaryType.CMU,
    [CmuOrAmeType.AmeB]: ComplementaryType.AME,
    [CmuOrAmeType.AmeC]: ComplementaryType.AME,
    [CmuOrAmeType.AcsTpiA]: ComplementaryType.ACS,
    [CmuOrAmeType.AcsTpiB]: ComplementaryType.ACS,
    [CmuOrAmeType.AcsTpiC]: ComplementaryType.ACS,
  }),

  toText: chooseBy<ComplementaryType, string>("kelm.amc.ComplementaryType", {
    [ComplementaryType.None]: "Aucun",
    [ComplementaryType.Mutual]: "Mutuelle",
    [ComplementaryType.CMU]: "CMU",
    [ComplementaryType.AME]: "AME",
    [ComplementaryType.ACS]: "TPi ACS",
  }),
};
