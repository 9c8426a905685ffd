/*
 * Pairs each state of a bank account statement with its French text. Error is 0, so a truthiness
 * test would take it for a missing state.
 */
import { chooseBy } from "../../../foundation/enums/chooseBy.js";

export enum eBankAccountStatementState {
  Error = 0,
  Exact = 1,
  InProgress = 2,
}

export const eBankAccountStatementStateHelper = {
  getContinuityText: chooseBy("KelmEnums.Compta.eBankAccountStatementState", {
    [eBankAccountStatementState.Error]: "Erronée",
    [eBankAccountStatementState.Exact]: "OK",
    [eBankAccountStatementState.InProgress]: "À terminer",
  }),
};
