/*
 * Goes on at once when the prescription on show has a patient whose card was read. Otherwise it
 * shows a warning with a single OK button, and calls back once that is closed.
 */
import { SecureType } from "../../codes/secureTypes/SecureType.js";
import { showAndCallback } from "../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../foundation/messages/MessageBoxIcon.js";
import { globals } from "../../shared.js";
import { onShow } from "./stepOnShow.js";

/** For the host. Where the patient's card was never read, the secure type has to be chosen again. */
export function checkPatientVitaleInfo(callback: (goesOn: true) => void): void {
  const prescription = onShow(globals.TheMainContext).currentTreatment;
  if (prescription.Patient?.VitaleRead) {
    callback(true);
    return;
  }
  showAndCallback(
    "Les données Vitale n'ont pas été lues pour ce patient, pensez à lire la carte Vitale sur votre TLA",
    "Données Vitale absentes",
    MessageBoxButtons.Ok,
    MessageBoxIcon.Warning,
    () => {
      // Reset before the callback, so that the host finds None when it goes on. A prescription
      // without a patient comes here too.
      prescription.SecureType = SecureType.None;
      callback(true);
    },
  );
}
