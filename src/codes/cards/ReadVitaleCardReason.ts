import { isOneOf } from "../../foundation/enums/isOneOf.js";

/** Why a Vitale card is read. The card service derives the consultation date from it. */
export enum ReadVitaleCardReason {
  None = 0,
  /** Also to complete the patient's file. */
  Consulting = 1,
  /** Also while a prescription is entered. */
  InvoicingProcess = 2,
}

export const ReadVitaleCardReasonHelper = {
  isForInvoicingProcess: isOneOf(ReadVitaleCardReason.InvoicingProcess),
  isForConsulting: isOneOf(ReadVitaleCardReason.Consulting),
};
