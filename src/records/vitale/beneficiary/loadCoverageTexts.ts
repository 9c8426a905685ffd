import type { AmoRateGettingContext } from "../../../invoicing/referenceData/AmoRateGettingContext.js";
import { engine } from "../../../shared.js";

/** Waits for the tables that word a coverage. After a failure, which their loader shows, the callback gets null. */
export function loadCoverageTexts(callback: (context: AmoRateGettingContext | null) => void): void {
  const done = engine.WaitPopupMessageStackManager.pushAndUpdateWaitPopupMessage(
    "Renseignement de la couverture...",
    callback,
  );
  engine.AmoRateGettingContext.waitOnSingletonLoading((success, context) => done(success ? context : null));
}
