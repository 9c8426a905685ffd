/*
 * Tells the two CMU codes apart, CMU-C and outgoing, and gives each choice its French label.
 * `determine` has no entry that leads to `None`, which is there for `toText`.
 */
import { CmuOrAmeType } from "../../../codes/amc/CmuOrAmeType.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";

/** The choice that follows that of a CMU. */
export enum CmuType {
  None = 0,
  CmuC = 1,
  CmuOutgoing = 2,
}

export const CmuTypeHelper = {
  determine: chooseBy<CmuOrAmeType, CmuType>("svEnums.CmuOrAmeType", {
    [CmuOrAmeType.CmuC]: CmuType.CmuC,
    [CmuOrAmeType.CmuOutgoing]: CmuType.CmuOutgoing,
  }),

  toText: chooseBy<CmuType, string>("kelm.amc.CmuType", {
    [CmuType.None]: "Aucune",
    [CmuType.CmuC]: "complémentaire",
    [CmuType.CmuOutgoing]: "sortant",
  }),
};
