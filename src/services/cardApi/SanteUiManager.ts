import type { ReadVitaleCardReason } from "../../codes/cards/ReadVitaleCardReason.js";
import type { DreType } from "../../codes/transmission/DreType.js";
import type { LireCartePSResult } from "../../records/groups/cps/LireCartePSResult.js";
import type { LireDroitsVitaleResult } from "../../records/groups/vitale/LireDroitsVitaleResult.js";
import type { Patient } from "../../records/people/patients/Patient.js";
import type { Hp } from "../../records/people/professionals/Hp.js";
import type { LireCarteInputs } from "./LireCarteInputs.js";

/** After a success the dialog stays open until `close` is called, which then runs its action. */
export type CardsInsertionCallback = (
  success: boolean,
  close: (success: boolean, then: () => void) => void,
  inputs: LireCarteInputs | null,
) => void;

/** The dialogs through which a runtime with a reader has its cards read. They show their own failures. */
export interface SanteUiManager {
  readCPS(
    callback: (success: boolean, result?: (LireCartePSResult & { cpsResourceName: string }) | null) => void,
  ): void;

  /** The description says whose card to insert. */
  readCarteVitale(
    callback: (success: boolean, result?: LireDroitsVitaleResult | null) => void,
    beneficiaryDescription: string | null,
    reason: ReadVitaleCardReason,
  ): void;

  /** Has the cards of a securing inserted, and the PIN code typed. */
  askForCardsInsertion(
    callback: CardsInsertionCallback,
    patient: Patient | null,
    signatory: Hp | null,
    isCpsRequired: boolean,
    isVitaleRequired: boolean,
    dreType?: DreType,
  ): void;
}
