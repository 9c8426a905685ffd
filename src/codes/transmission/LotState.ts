/*
 * Lists the states of a lot and answers, for one state, which French text it shows, whether the
 * lot still has to be sent and whether it can be cancelled. The states to transmit don't form one
 * range of numbers: 0 to 3 belong to them, 10 and 11 don't, and 12, 20 and 21 do again, for lots
 * reconstituted or put back in a file. A new state therefore needs its text and a deliberate
 * choice in both lists.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { isOneOf } from "../../foundation/enums/isOneOf.js";

/** The life of a lot of FSE or DRE. */
export enum LotState {
  Prepared = 0,
  /**
   * Still to transmit but not cancelable, unlike Prepared before it and ToPutInFile after it.
   */
  CreatedToSecurise = 1,
  ToPutInFile = 2,
  InFileToTransmit = 3,

  /** Waits for the insurer's acknowledgement (ARL). */
  InFileTransmitted = 10,
  /**
   * Shown as "à reconstituer" and not itself to transmit; ReconstitutedToSecurise is.
   */
  NegativeArl = 11,
  ReconstitutedToSecurise = 12,
  /** Received a provisional acknowledgement. */
  Waiting = 15,

  ToReputInFile = 20,
  ReputInFileToTransmit = 21,

  Retransmitted = 30,
  ReNegativeArl = 31,
  ReWaiting = 35,

  ToManuallyProcess = 40,
  ManuallyProcessed = 41,
  NegativeArlTraitedManually = 42,
  NegativeArlTraitedReconstituted = 43,

  Acquitted = 50,
}

export const LotStateHelper = {
  toText: chooseBy("svEnums.LotState", {
    [LotState.Prepared]: "préparé",
    [LotState.CreatedToSecurise]: "à sécuriser",
    [LotState.ToPutInFile]: "à mettre en fichier",
    [LotState.InFileToTransmit]: "dans fichier en attente d'émission",
    [LotState.InFileTransmitted]: "émis en attente d'ARL",
    [LotState.NegativeArl]: "à reconstituer",
    [LotState.ReconstitutedToSecurise]: "reconstitué à sécuriser",
    [LotState.Waiting]: "en attente suite AR_Provisoire",
    [LotState.ToReputInFile]: "à remettre en fichier",
    [LotState.ReputInFileToTransmit]: "à reemettre dans fichier en attente d'émission",
    [LotState.Retransmitted]: "ré-émis en attente d'ARL",
    [LotState.ReNegativeArl]: "ré-émis suite ARL Négatif",
    [LotState.ReWaiting]: "ré-émis suite AR_Provisoire",
    [LotState.ToManuallyProcess]: "à traiter manuellement",
    [LotState.ManuallyProcessed]: "traité manuellement",
    [LotState.NegativeArlTraitedManually]: "traité manuellement suite ARL négatif sans reconstitution",
    [LotState.NegativeArlTraitedReconstituted]: "lot reconstitué suite ARL négatif",
    [LotState.Acquitted]: "acquitté",
  }),

  isToTransmit: isOneOf(
    LotState.Prepared,
    LotState.CreatedToSecurise,
    LotState.ToPutInFile,
    LotState.InFileToTransmit,
    LotState.ReconstitutedToSecurise,
    LotState.ToReputInFile,
    LotState.ReputInFileToTransmit,
  ),

  isCancelable: isOneOf(LotState.Prepared, LotState.ToPutInFile),
};
