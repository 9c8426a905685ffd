import { chooseBy } from "../../foundation/enums/chooseBy.js";

/** What a portable reader (TLA) holds. */
export enum eTlaDataType {
  Beneficiaries = 0,
  /** Electronic claims prepared on the workstation. */
  FseLogiciel = 1,
  /** Electronic claims made on the reader. */
  FseTla = 2,
}

export const eTlaDataTypeHelper = {
  /** What the reader functions are given. */
  toSSVTlaDataType: chooseBy("svEnums.eTlaDataType", {
    [eTlaDataType.Beneficiaries]: "BEN",
    [eTlaDataType.FseLogiciel]: "PDT",
    [eTlaDataType.FseTla]: "TLA",
  }),
};
