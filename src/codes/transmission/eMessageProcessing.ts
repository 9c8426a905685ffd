/*
 * Records how the handling of a received message ended, with the French text for each outcome.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";

/** What became of a received message. */
export enum eMessageProcessing {
  NotProcessed = 0,
  Processed = 1,
  /** Matches no invoice. */
  Unreconciled = 2,
  /**
   * Its text speaks of the attached file, not of the message.
   */
  Corrupt = 3,
}

export const eMessageProcessingHelper = {
  toText: chooseBy("eMessageProcessing", {
    [eMessageProcessing.NotProcessed]: "Non traité",
    [eMessageProcessing.Processed]: "Traité",
    [eMessageProcessing.Unreconciled]: "Non rapproché",
    [eMessageProcessing.Corrupt]: "Le fichier joint est corrompu",
  }),
};
