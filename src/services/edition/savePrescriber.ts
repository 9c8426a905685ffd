import { Prescriber } from "../../records/people/prescribers/Prescriber.js";
import { globals } from "../../shared.js";
import { PrescriberEditionViewModel } from "./PrescriberEditionViewModel.js";

/** What the host is told; the prescriber is the server's. */
export interface SavedPrescriber {
  result: boolean;
  prescriber: Prescriber | null;
}

/**
 * Validates a prescriber that the host filled in, saves it, and calls back once. A refusal is told while its box is
 * still open; a question waits for its answer. A failed save shows nothing: the caller decides.
 */
export function savePrescriber(prescriber: Prescriber, callback: (outcome: SavedPrescriber) => void): void {
  const answer = (saved: Prescriber | null) => callback({ result: saved !== null, prescriber: saved });
  new PrescriberEditionViewModel(prescriber).validateInputs((validation) => {
    if (validation.success) return save(prescriber, answer);
    const isQuestion = validation.invalidMsgBoxInfo?.dialogResultCallback != null;
    validation.showInvalidMsgBox();
    if (!isQuestion) answer(null);
  });
}

function save(prescriber: Prescriber, callback: (saved: Prescriber | null) => void): void {
  const request = {
    url: "Prescriber/SaveItem",
    params: { _toSave: prescriber },
    dataClass: Prescriber,
    waitPopupMessage: "Sauvegarde...",
  };
  globals.KelmTools.Ajax.saveItem(request, (result) => callback(result.isSuccess() ? result.Item : null));
}
