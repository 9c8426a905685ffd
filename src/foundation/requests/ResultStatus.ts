import { isOneOf } from "../enums/isOneOf.js";

/** The status of a server reply. */
export enum ResultStatus {
  Success = 0,
  /** Succeeded, and the reply's message must be shown. */
  Message = 1,
  /** The server or the transport failed; the reply's error describes how. */
  Error = 2,
  /** The user must log in again. */
  ConnectionRequired = 3,
  BadLogin = 4,
  /** Someone else updated the record. */
  ConcurrencyAccessUpdated = 5,
  /** Someone else deleted the record. */
  ConcurrencyAccessDeleted = 6,
  /** Someone else added the same record. */
  ConcurrencyAccessDuplicate = 7,
  CabinetDeactivated = 8,
  /** The server waits for the user's answer to a question. */
  InterruptionMessage = 9,
  /** The server waits until the client has changed its wait message. */
  InterruptionUpdateWaitingMessage = 10,
  Reactor = 11,
  Maintenance = 12,
  ForbiddenUserType = 13,
  /** A long operation followed through a messenger has ended. */
  MessengerOperationTerminated = 14,
}

export const ResultStatusHelper = {
  /** Whether a save was refused because its records, or those that it names, have changed on the server. */
  isOutdated: isOneOf(ResultStatus.ConcurrencyAccessUpdated, ResultStatus.ConcurrencyAccessDeleted),

  isInterruption: isOneOf(
    ResultStatus.InterruptionMessage,
    ResultStatus.InterruptionUpdateWaitingMessage,
    ResultStatus.Maintenance,
  ),
};
