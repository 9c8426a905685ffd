import { chooseBy } from "../../foundation/enums/chooseBy.js";

/** Where a SCOR document or lot stands in its sending. */
export enum eSendState {
  ToControl = 0,
  /** Lot recorded, to be handled by hand. */
  ToSendPaper = 2,
  ToRescan = 3,
  New = 4,
  /** Lot whose zip file exists. */
  ToTransmit = 10,
  ToTreatManually = 11,
  ToSendCdROM = 12,
  ToReconstitute = 13,
  /** Lot sent once, to be rebuilt and sent again. */
  ToReconstituteRelay = 14,
  /** Lot sent once, to be sent again. */
  ToRelay = 15,
  /** First collected on paper, then scanned. */
  PaperToTransmit = 16,
  Transmitted = 20,
  Relayed = 21,
  /** Sent, with a provisional acknowledgement. */
  TransmittedPending = 25,
  /** Sent again, with a provisional acknowledgement. */
  RelayedPending = 26,
  /** Acknowledged by the health insurance. */
  ReceivedAM = 30,
  CdRomSent = 32,
  Reconstituted = 33,
  Archived = 40,
  FseBatchRejected = 41,
  PaperSent = 42,
}

const textOf = chooseBy<eSendState, string>("KelmEnums.eSendState", {
  [eSendState.ToControl]: "ToControl",
  [eSendState.ToSendPaper]: "A traiter manuellement",
  [eSendState.ToRescan]: "A renumériser",
  [eSendState.New]: "Nouveau",
  [eSendState.ToTransmit]: "A transmettre",
  [eSendState.ToTreatManually]: "A traiter manuellement",
  [eSendState.ToSendCdROM]: "Sauvegarde CDROM",
  [eSendState.ToReconstitute]: "A reconstituer",
  [eSendState.ToReconstituteRelay]: "A retransmettre",
  [eSendState.ToRelay]: "A retransmettre",
  [eSendState.PaperToTransmit]: "A transmettre",
  [eSendState.Transmitted]: "Emis",
  [eSendState.Relayed]: "Réémis",
  [eSendState.TransmittedPending]: "Emis-en attente",
  [eSendState.RelayedPending]: "Réémis-en attente",
  [eSendState.ReceivedAM]: "Emis AM",
  [eSendState.CdRomSent]: "Envoyé (CD-ROM)",
  [eSendState.Reconstituted]: "Reconstitué",
  [eSendState.Archived]: "Archivé",
  [eSendState.FseBatchRejected]: "Lot de FSE rejeté",
  [eSendState.PaperSent]: "Collecte Papier",
});

export const eSendStateHelper = {
  /** A state that is not given has no text; null is refused. */
  toText: (state?: eSendState | null): string => (state === undefined ? "" : textOf(state)),
};
