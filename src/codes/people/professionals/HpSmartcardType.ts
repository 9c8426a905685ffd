import { chooseBy } from "../../../foundation/enums/chooseBy.js";

/** The kind of a professional's card: the codes that the card itself gives. */
export enum HpSmartcardType {
  None = -1,
  CPS = 0,
  /** Of someone in training. */
  CPF = 1,
  /** Of an establishment's staff or director. */
  CPE_CDE = 2,
}

export const HpSmartcardTypeHelper = {
  toText: chooseBy<HpSmartcardType, string>("svEnums.HpSmartcardType", {
    [HpSmartcardType.CPS]: "CPS",
    [HpSmartcardType.CPF]: "CPF",
    [HpSmartcardType.CPE_CDE]: "CPE/CDE",
  }),
};
