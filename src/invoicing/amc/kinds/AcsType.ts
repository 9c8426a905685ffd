/*
 * Narrows a `CmuOrAmeType` to one of three ACS contracts and gives each choice its French label.
 * `determine` lists the three ACS codes and no others, so `None` has a label but no code that
 * leads to it.
 */
import { CmuOrAmeType } from "../../../codes/amc/CmuOrAmeType.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";

/** The choice that follows that of an ACS. */
export enum AcsType {
  None = 0,
  ContractA = 1,
  ContractB = 2,
  ContractC = 3,
}

export const AcsTypeHelper = {
  determine: chooseBy<CmuOrAmeType, AcsType>("svEnums.CmuOrAmeType", {
    [CmuOrAmeType.AcsTpiA]: AcsType.ContractA,
    [CmuOrAmeType.AcsTpiB]: AcsType.ContractB,
    [CmuOrAmeType.AcsTpiC]: AcsType.ContractC,
  }),

  toText: chooseBy<AcsType, string>("kelm.amc.AcsType", {
    [AcsType.None]: "Aucune",
    [AcsType.ContractA]: "Contrat A",
    [AcsType.ContractB]: "Contrat B",
    [AcsType.ContractC]: "Contrat C",
  }),
};
