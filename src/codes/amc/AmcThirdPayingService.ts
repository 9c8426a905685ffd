/*
 * Names the third-paying modes that a complementary accepts and tells whether a given mode is
 * among them.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { isOneOf } from "../../foundation/enums/isOneOf.js";

/** The third-paying modes that a complementary accepts. */
export enum AmcThirdPayingService {
  None = 0,
  ThirdPaying = 1,
  OffThirdPaying = 2,
  /**
   * Has to stay in both lists of the "AtLeast" tests below, which compare with members and not
   * with bits.
   */
  BothThirdPaying = 3,
}

const { None, ThirdPaying, OffThirdPaying, BothThirdPaying } = AmcThirdPayingService;

export const AmcThirdPayingServiceHelper = {
  toText: chooseBy("svEnums.AmcThirdPayingService", {
    [None]: "ni Tiers-payant, ni Hors Tiers-Payant",
    [ThirdPaying]: "Tiers-payant",
    [OffThirdPaying]: "Hors Tiers-Payant",
    [BothThirdPaying]: "Tiers-payant et Hors Tiers-Payant",
  }),

  isThirdPayingAtLeast: isOneOf(ThirdPaying, BothThirdPaying),
  isOffThirdPayingAtLeast: isOneOf(OffThirdPaying, BothThirdPaying),
};
