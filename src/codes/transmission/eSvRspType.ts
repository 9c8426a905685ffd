/*
 * Names the kinds of return and groups those handled as rejections. The group is wider than
 * Rejection itself: it also holds Deferment and the rejects to treat or treated.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { isOneOfOrRefuse } from "../../foundation/enums/isOneOf.js";

/** The kind of an insurer's return (RSP). */
export enum eSvRspType {
  None = 0,
  Payment = 1,
  Rejection = 2,
  /**
   * Shown as "Signalement", yet isRejection counts it among the rejections.
   */
  Deferment = 3,
  PonctualPayment = 4,
  FinancialMovement = 5,
  RejectToTreat = 6,
  RejectTreated = 7,
}

/**
 * Shared by the text table and by isRejection, so both use the same enum name.
 */
const enumName = "svEnums.eSvRspType";

export const eSvRspTypeHelper = {
  toText: chooseBy(enumName, {
    [eSvRspType.None]: "",
    [eSvRspType.Payment]: "Paiement",
    [eSvRspType.Rejection]: "Rejet",
    [eSvRspType.Deferment]: "Signalement",
    [eSvRspType.PonctualPayment]: "Paiement ponctuel",
    [eSvRspType.FinancialMovement]: "Mvt Financier",
    [eSvRspType.RejectToTreat]: "Rejets à traiter",
    [eSvRspType.RejectTreated]: "Rejets traités",
  }),

  isRejection: isOneOfOrRefuse(
    enumName,
    eSvRspType,
    eSvRspType.Rejection,
    eSvRspType.Deferment,
    eSvRspType.RejectToTreat,
    eSvRspType.RejectTreated,
  ),
};
