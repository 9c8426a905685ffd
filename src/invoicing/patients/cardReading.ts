/*
 * Reads a card through the host's dialog and, if asked, goes on to choose the beneficiary on it.
 * Each entry point takes a callback or returns a promise, and both forms share one private
 * function. `read` turns a failure into false with null, and `readAndChoose` passes a good card to
 * `selectVitaleBeneficiary`, starting over when another card is wanted. The promises resolve to
 * the card, or to null after a failure or a cancellation.
 */
import type { ReadVitaleCardReason } from "../../codes/cards/ReadVitaleCardReason.js";
import { eSuccess } from "../../codes/runtime/eSuccess.js";
import { guarded, promised } from "../../foundation/exceptions/guarded.js";
import type { Group101 } from "../../records/groups/vitale/Group101.js";
import type { IBeneficiaryInfo } from "../../records/vitale/beneficiary/IBeneficiaryInfo.js";
import type { VitaleBeneficiaryGeneric } from "../../records/vitale/beneficiary/VitaleBeneficiaryGeneric.js";
import type { VitaleCard } from "../../records/vitale/insured/VitaleCard.js";
import { withoutWaitPopup } from "../../services/popups/withoutWaitPopup.js";
import { engine } from "../../shared.js";
import { selectVitaleBeneficiary } from "./beneficiaryChoice.js";

type Reason = ReadVitaleCardReason;
type Card = VitaleCard | null;
type Read = (success: boolean, vitale: Card) => void;
type Chosen = (success: boolean, vitale: Card, beneficiaries: VitaleBeneficiaryGeneric[] | null) => void;

/** Reads a card where the runtime has a reader; a phone's host reads its cards itself. The description says whose. */
export function readVitale(reason: Reason, description?: string | null): Promise<Card>;
export function readVitale(reason: Reason, callback: Read): void;
export function readVitale(reason: Reason, description: string | null | undefined, callback: Read): void;
/**
 * A function in second place is the callback, and the description then counts as null.
 */
export function readVitale(reason: Reason, second?: string | null | Read, third?: Read): Promise<Card> | undefined {
  const [description, callback] = typeof second === "function" ? [null, second] : [second ?? null, third];
  // The first argument is what the promise gives on failure, so callers test for null and need no
  // catch.
  if (!callback) return promised<Card>(null, (resolve) => read(reason, description, (_, card) => resolve(card)));
  read(reason, description, callback);
  return undefined;
}

/** Reads cards until one holds the expected beneficiary, or the user gives up. */
export function readVitaleAndSelectBeneficiary(reason: Reason, expected?: IBeneficiaryInfo | null): Promise<Card>;
export function readVitaleAndSelectBeneficiary(reason: Reason, callback: Chosen): void;
export function readVitaleAndSelectBeneficiary(
  reason: Reason,
  expected: IBeneficiaryInfo | null,
  callback: Chosen,
): void;
export function readVitaleAndSelectBeneficiary(
  reason: Reason,
  second?: IBeneficiaryInfo | null | Chosen,
  third?: Chosen,
): Promise<Card> | undefined {
  const [expected, callback] = typeof second === "function" ? [null, second] : [second ?? null, third];
  // The promise has no room for the list of beneficiaries: the chosen one is found on the card,
  // whose own list is null by then.
  if (!callback) return promised<Card>(null, (resolve) => readAndChoose(reason, expected, (_, card) => resolve(card)));
  readAndChoose(reason, expected, callback);
  return undefined;
}

function read(reason: Reason, description: string | null, callback: Read): void {
  // Guarded apart from the reading, so a group that can't be converted also ends in one call with
  // false and null.
  const convert = (group: Group101 | null | undefined) =>
    guarded(callback, [false, null], (done) => (group ? done(true, group.toVitale()) : done(false, null)));
  // If the dialog fails, `convert` receives null and reports it like a read without a card.
  guarded<[Group101 | null | undefined]>(convert, [null], (done, resume) => {
    const dialogs = engine.Factory.build().getSanteUiManager();
    // An unsuccessful read and an answer without G101 both leave no group, and so become the same
    // failure.
    const ask = (onRead: typeof done) =>
      dialogs.readCarteVitale(
        resume((success, result) => onRead(success ? result?.Data?.G101 : null)),
        description,
        reason,
      );
    withoutWaitPopup(ask, done, resume);
  });
}

function readAndChoose(reason: Reason, expected: IBeneficiaryInfo | null, callback: Chosen): void {
  // The success flag can be ignored, because a failed read comes with a null card.
  read(reason, expected?.description ?? null, (_, vitale) => {
    // A failed read ends the loop; only the user's wish for another card starts it again.
    if (!vitale) return callback(false, null, null);
    selectVitaleBeneficiary(vitale, expected, (outcome, beneficiaries) => {
      // The same callback is handed on, so the caller hears once however many cards were tried: a
      // wrong card followed by the right one gives a single success.
      if (outcome === eSuccess.Retry) readAndChoose(reason, expected, callback);
      else if (outcome === eSuccess.Success) callback(true, vitale, beneficiaries);
      else callback(false, null, null);
    });
  });
}
