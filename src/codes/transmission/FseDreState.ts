/*
 * Describes the stages of a record and answers questions about them. Some answers compare the
 * number with a threshold, others look for the state in a fixed list, and further tables give the
 * text and the way to finalize the securing. A new state therefore needs a number on the right
 * side of 32, 60 and 95, and must be added by hand to the lists and tables that concern it.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { isOneOf, isOneOfOrRefuse } from "../../foundation/enums/isOneOf.js";
import { FinalizeSecuringMode } from "../secureTypes/FinalizeSecuringMode.js";

/** The life of an FSE or DRE record. The numbers rise with its stage, and thresholds rely on that. */
export enum FseDreState {
  None = 0,
  ToLoadTla = 1,
  ToReloadTla = 2,
  /**
   * Not part of isToLoad, which covers only the two TLA states above.
   */
  ToSendMobile = 3,

  /** In the portable reader, not secured yet. */
  Loaded = 10,
  /** Unloaded without being fully secured. */
  UnloadedToCorrect = 11,
  /** Unloaded, but the workstation doesn't know it. */
  UnloadedInError = 20,
  /** Unloaded, but its number is used already. */
  UnloadedDuplicated = 21,
  UnloadedNotTranslated = 22,
  /**
   * This state and the next two share the text "à sécuriser". They differ in
   * toFinalizeSecurityMode: 24 and 25 lead to the Vitale desynchro mode, 26 to the degraded one.
   */
  ToFinalizeSecurisation = 24,
  /**
   * Unlike 24, this state also counts for isTlaUnloaded, together with ToBatch.
   */
  ToFinalizeSecurisationTla = 25,
  ToFinalizeDegraded = 26,

  /**
   * Both 30 and 31 lie below the threshold of isBatched, which starts at 32, so a record in a lot
   * that is merely prepared isn't batched yet.
   */
  ToBatch = 30,
  /** In a lot that isn't formatted yet. */
  BatchAssigned = 31,
  /** In a rebuilt lot. */
  BatchedToSecurise = 32,

  SuspendedByUser = 40,

  /**
   * At 50 and 56 a record is batched but hasn't reached 60, so isToDreCancellation is still false.
   */
  BatchedToTransmit = 50,
  BatchedToReTransmit = 56,
  BatchedTransmited = 60,
  /** Sent, with a provisional acknowledgement. */
  BatchedWaiting = 61,
  /**
   * Lies above 60, so a record whose lot must be rebuilt still counts for isToDreCancellation.
   */
  BatchedNegativeArl = 63,
  NewBatchedTransmitted = 65,
  NewBatchedWaiting = 66,
  Acquitted = 69,
  /** The lot failed. */
  ToManuallyProcess = 71,
  /**
   * Counts as rejected in isFseDreRejected, next to 82 and 84, whereas ToManuallyProcess doesn't.
   */
  ManuallyProcessed = 72,

  /**
   * isPaid accepts this state and Paid. Once canceled, a paid record moves to 95 and is no longer
   * paid for that test.
   */
  PaidByUser = 80,
  Paid = 81,
  Rejected = 82,
  /**
   * Neither paid nor rejected for the tests below.
   */
  Deferred = 83,
  RejectedByUser = 84,

  /**
   * The five states from here on satisfy both isAtLeastCanceled and isCanceled. The first compares
   * with 95 and the second has a list, so a new state above 95 would satisfy the first at once but
   * the second only when listed.
   */
  PaidAndCanceled = 95,
  RejectedAndCanceled = 96,
  CanceledAndRejected = 97,
  CanceledAndPaid = 98,
  Canceled = 99,
}

const enumName = "svEnums.FseDreState";

type State = FseDreState | null | undefined;

/**
 * Makes a test that is true from the given stage onwards, the stage itself included. With
 * BatchedTransmited as first, 56 gives false and 60 gives true. A null or undefined state gives
 * false, while None is compared like any other number.
 */
const isFrom = (first: FseDreState) => (state: State) => state != null && state >= first;

export const FseDreStateHelper = {
  toText: chooseBy(
    enumName,
    {
      [FseDreState.None]: "",
      [FseDreState.ToLoadTla]: "à charger TLA",
      [FseDreState.ToReloadTla]: "à recharger TLA",
      [FseDreState.ToSendMobile]: "en attente de sécurisation mobile",
      [FseDreState.Loaded]: "chargée TLA",
      [FseDreState.UnloadedToCorrect]: "à corriger",
      [FseDreState.UnloadedInError]: "en erreur",
      [FseDreState.UnloadedDuplicated]: "en double",
      [FseDreState.UnloadedNotTranslated]: "non traduite",
      [FseDreState.ToFinalizeSecurisation]: "à sécuriser",
      [FseDreState.ToFinalizeSecurisationTla]: "à sécuriser",
      [FseDreState.ToFinalizeDegraded]: "à sécuriser",
      [FseDreState.ToBatch]: "à mettre en lot",
      [FseDreState.BatchAssigned]: "lot préparé",
      [FseDreState.BatchedToSecurise]: "dans un lot à sécuriser",
      [FseDreState.SuspendedByUser]: "suspendue",
      [FseDreState.BatchedToTransmit]: "dans un lot à émettre",
      [FseDreState.BatchedToReTransmit]: "dans un lot à réémettre",
      [FseDreState.BatchedTransmited]: "dans un lot émis",
      [FseDreState.BatchedWaiting]: "dans un lot émis en attente",
      [FseDreState.BatchedNegativeArl]: "dans un lot à reconstituer",
      [FseDreState.NewBatchedTransmitted]: "dans un lot réémis",
      [FseDreState.NewBatchedWaiting]: "dans un lot réémis en attente",
      [FseDreState.Acquitted]: "dans un lot acquitté",
      [FseDreState.ToManuallyProcess]: "dans un lot à traiter manuellement",
      [FseDreState.ManuallyProcessed]: "dans un lot traité manuellement",
      [FseDreState.PaidByUser]: "payée utilisateur",
      [FseDreState.Paid]: "payée",
      [FseDreState.Rejected]: "rejetée",
      [FseDreState.Deferred]: "différée",
      [FseDreState.RejectedByUser]: "rejet utilisateur",
      [FseDreState.PaidAndCanceled]: "payée annulée",
      [FseDreState.RejectedAndCanceled]: "rejetée annulée",
      [FseDreState.CanceledAndRejected]: "annulée puis rejetée",
      [FseDreState.CanceledAndPaid]: "annulée puis payée",
      [FseDreState.Canceled]: "annulée",
    },
    "Non défini",
  ),

  isBatched: isFrom(FseDreState.BatchedToSecurise),
  /** A claim that has left can only be taken back by a cancellation DRE. */
  isToDreCancellation: isFrom(FseDreState.BatchedTransmited),
  isAtLeastCanceled: isFrom(FseDreState.PaidAndCanceled),

  isToLoad: isOneOf(FseDreState.ToLoadTla, FseDreState.ToReloadTla),
  isToFinalizeSecurisation: isOneOf(
    FseDreState.ToFinalizeSecurisation,
    FseDreState.ToFinalizeSecurisationTla,
    FseDreState.ToFinalizeDegraded,
  ),
  isTlaUnloaded: isOneOf(FseDreState.ToBatch, FseDreState.ToFinalizeSecurisationTla),
  isPaid: isOneOf(FseDreState.Paid, FseDreState.PaidByUser),
  isFseDreRejected: isOneOf(FseDreState.Rejected, FseDreState.RejectedByUser, FseDreState.ManuallyProcessed),

  isCanceled: isOneOfOrRefuse(
    "FseDreState",
    FseDreState,
    FseDreState.PaidAndCanceled,
    FseDreState.RejectedAndCanceled,
    FseDreState.CanceledAndRejected,
    FseDreState.CanceledAndPaid,
    FseDreState.Canceled,
  ),

  toFinalizeSecurityMode: chooseBy<FseDreState, FinalizeSecuringMode>(enumName, {
    [FseDreState.ToFinalizeSecurisation]: FinalizeSecuringMode.FinalizeVitaleDesynchroSecurity,
    [FseDreState.ToFinalizeSecurisationTla]: FinalizeSecuringMode.FinalizeVitaleDesynchroSecurity,
    [FseDreState.ToFinalizeDegraded]: FinalizeSecuringMode.FinalizeDegradedSecurity,
  }),
};
