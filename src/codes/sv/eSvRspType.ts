/*
 * Names the kinds of insurer's return and tells which of them count as rejections. Two separate
 * tables hold this, so a new kind needs an entry in both.
 */
import { chooseBy } from "../../foundation/classes/chooseBy.js";

/** The kind of an insurer's return (RSP). */
export enum eSvRspType {
  None = 0,
  Payment = 1,
  Rejection = 2,
  Deferment = 3,
  PonctualPayment = 4,
  FinancialMovement = 5,
  RejectToTreat = 6,
  RejectTreated = 7,
}

/**
 * Deferment counts as a rejection although its text is "Signalement". The two treatment stages,
 * RejectToTreat and RejectTreated, count as well.
 */
export const eSvRspTypeHelper = {
  toText: chooseBy("svEnums.eSvRspType", {
    [eSvRspType.None]: "",
    [eSvRspType.Payment]: "Paiement",
    [eSvRspType.Rejection]: "Rejet",
    [eSvRspType.Deferment]: "Signalement",
    [eSvRspType.PonctualPayment]: "Paiement ponctuel",
    [eSvRspType.FinancialMovement]: "Mvt Financier",
    [eSvRspType.RejectToTreat]: "Rejets à traiter",
    [eSvRspType.RejectTreated]: "Rejets traités",
  }),

  isRejection: chooseBy("svEnums.eSvRspType", {
    [eSvRspType.None]: false,
    [eSvRspType.Payment]: false,
    [eSvRspType.Rejection]: true,
    [eSvRspType.Deferment]: true,
    [eSvRspType.PonctualPayment]: false,
    [eSvRspType.FinancialMovement]: false,
    [eSvRspType.RejectToTreat]: true,
    [eSvRspType.RejectTreated]: true,
  }),
};
