/*
 * Numbers the two channels and gives their texts.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { enumHelper } from "../../foundation/enums/enumHelper.js";

/** The channel of a one-time code. */
export enum eOTPReceiveType {
  SMS = 0,
  Email = 1,
}

/**
 * The explicit list puts e-mail first, although `SMS` has the lower number.
 */
export const eOTPReceiveTypeHelper = enumHelper(
  eOTPReceiveType,
  chooseBy("KelmEnums.eOTPReceiveType", {
    [eOTPReceiveType.SMS]: "Sms",
    [eOTPReceiveType.Email]: "E-mail",
  }),
  () => [eOTPReceiveType.Email, eOTPReceiveType.SMS],
);
