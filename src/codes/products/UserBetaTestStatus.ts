/*
 * Records which betas a user tests, with French texts and a check for web testers.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { enumHelper } from "../../foundation/enums/enumHelper.js";
import { isOneOf } from "../../foundation/enums/isOneOf.js";

export enum UserBetaTestStatus {
  NoTester = 0,
  MobileTester = 1,
  WebTester = 2,
  /**
   * Counts as a web tester too: comparing with `WebTester` alone would miss these users, so use
   * `isWebTester`.
   */
  MobileAndWebTester = 3,
}

export const UserBetaTestStatusHelper = {
  ...enumHelper(
    UserBetaTestStatus,
    chooseBy("UserBetaTestStatus", {
      [UserBetaTestStatus.NoTester]: "N'est pas bêta-testeur",
      [UserBetaTestStatus.MobileTester]: "Bêta-testeur Mobile",
      [UserBetaTestStatus.WebTester]: "Bêta-testeur Web",
      [UserBetaTestStatus.MobileAndWebTester]: "Bêta-testeur Mobile & Web",
    }),
  ),

  isWebTester: isOneOf(UserBetaTestStatus.WebTester, UserBetaTestStatus.MobileAndWebTester),
};
