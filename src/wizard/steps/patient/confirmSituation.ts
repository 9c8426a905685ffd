/*
 * Tells the caller through one boolean whether the wizard may go on with a given patient, after
 * asking the user where the patient's situation calls for it. A dead or an inactive patient leads
 * to a question box, built from the same opening words and the same two shared buttons, whose
 * answers map onto the callback. For an inactive patient a third button first sends a request to
 * the server, and the callback waits for its outcome.
 */
import { ePatientSituation } from "../../../codes/people/patients/ePatientSituation.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { formatDate } from "../../../foundation/dates/formatDate.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { textButton } from "../../../foundation/messages/textButton.js";
import { setPropertyValue } from "../../../foundation/model/Observable.js";
import type { Patient } from "../../../records/people/patients/Patient.js";
import { questionBox } from "../../../services/popups/inputsValidation.js";
import { globals } from "../../../shared.js";

type Callback = (isConfirmed: boolean) => void;

const { Yes, Retry, Cancel } = DialogResult;

const subject = "Le <strong>patient</strong> pour lequel vous créez la prescription est";

/** Asks before a prescription is entered for a patient who is dead or no longer followed. */
export function confirmSituation(patient: Patient, callback: Callback): void {
  // Any situation other than these two calls back with true before the function returns, so a
  // caller must be ready for an immediate answer.
  if (patient.Situation === ePatientSituation.Dead) askForDead(patient, callback);
  else if (patient.Situation === ePatientSituation.Inactive) askForInactive(patient, callback);
  else callback(true);
}

const goOn = () => textButton("Poursuivre", Yes, "check");
const changePatient = () => textButton("Changer de patient", Cancel, "exchange");

function askForDead({ DeathDate }: Patient, callback: Callback): void {
  // Without a known date the sentence ends at « décès »; with 2021-03-02T14:05:00 it ends with «
  // du 02/03/2021 14:05 », time included.
  const date = Dates.isNullOrEmpty(DeathDate)
    ? ""
    : ` du <strong>${formatDate(DeathDate, "dd/MM/yyyy HH:mm")}</strong>`;
  showAndCallback(
    questionBox({
      title: "Patient décédé",
      message:
        `${subject} <strong>décédé</strong>.` +
        `<br/><br/>Assurez-vous que la <strong>date des soins</strong> n'est <strong>pas postérieure</strong> à la date du décès${date}.`,
      icon: MessageBoxIcon.Question,
      buttons: [goOn(), changePatient()],
      answers: { [Yes]: () => callback(true), [Cancel]: () => callback(false) },
    }),
  );
}

function askForInactive(patient: Patient, callback: Callback): void {
  showAndCallback(
    questionBox({
      title: "Patient inactif",
      message: `${subject} <strong>inactif</strong>.`,
      icon: MessageBoxIcon.Question,
      buttons: [goOn(), textButton("Repasser à l'état actif", Retry, "mail-reply", true), changePatient()],
      answers: {
        [Yes]: () => callback(true),
        // This button doesn't settle the answer itself: reactivate calls back once the server has
        // replied.
        [Retry]: () => reactivate(patient, callback),
        [Cancel]: () => callback(false),
      },
    }),
  );
}

/** The server answers with the record's new stamp, without which its next save would be a conflict. */
function reactivate(patient: Patient, callback: Callback): void {
  const request = {
    url: "Patient/ReactivePatient",
    params: { _patientId: patient.Id },
    waitPopupMessage: "Réactivation du patient...",
  };
  globals.KelmTools.Ajax.getItemResult(request, (result) => {
    // The refusal is reported only after the user has closed the error message.
    if (!result.isSuccess()) return result.showMessage(() => callback(false));
    // Written before the callback, so that whatever runs next already finds the new stamp on the
    // patient.
    if (typeof result.Data === "string") setPropertyValue(patient, "TimeStampDatas", result.Data);
    callback(true);
  });
}
