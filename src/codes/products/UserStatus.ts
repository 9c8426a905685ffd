/*
 * Tells the holder of a practice from substitutes with or without a CPS card, and gives each its
 * French text.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { enumHelper } from "../../foundation/enums/enumHelper.js";

export enum UserStatus {
  /**
   * Zero is a real status, not a missing one.
   */
  Titulaire = 0,
  SubstituteWithCPS = 1,
  /** A substitute without a card. */
  TarvoMobile = 2,
}

export const UserStatusHelper = enumHelper(
  UserStatus,
  chooseBy("UserStatus", {
    [UserStatus.Titulaire]: "Titulaire",
    [UserStatus.SubstituteWithCPS]: "Remplaçant ayant une CPS",
    [UserStatus.TarvoMobile]: "Remplaçant sans CPS",
  }),
);
