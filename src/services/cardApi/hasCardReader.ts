import { NotImplementedException } from "../../foundation/exceptions/NotImplementedException.js";
import { engine } from "../../shared.js";

/** Whether the engine can ask for a card. On a phone only the host has a reader. */
export function hasCardReader(): boolean {
  try {
    engine.Factory.build().getSanteUiManager();
    return true;
  } catch (error) {
    if (error instanceof NotImplementedException) return false;
    throw error;
  }
}
