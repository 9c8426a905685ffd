/*
 * Connects the patient tab to its model. The list opens from a button, or by itself when nobody is
 * selected, and a change that would cost entered data is confirmed first. The chosen id goes to
 * the model, which loads the record and reports whether it was accepted; the popup is then closed
 * with that outcome.
 */
import { showError } from "../../../foundation/exceptions/showError.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { textButton } from "../../../foundation/messages/textButton.js";
import { emptySection, query } from "../../../platform/elements.js";
import type { Patient } from "../../../records/people/patients/Patient.js";
import { questionBox } from "../../../services/popups/inputsValidation.js";
import { globals } from "../../../shared.js";
import { ISPrescriptionPageController } from "../tabs/ISPrescriptionPageController.js";
import type { ISSelectPatientModel } from "./ISSelectPatientModel.js";
import { PatientListPopupPageContext } from "./PatientListPopupPageContext.js";

const { Ok, Cancel } = DialogResult;

/** The patient tab of the web editor. */
export class SelectPatientPageController extends ISPrescriptionPageController<ISSelectPatientModel> {
  /** The prescription's patient when the tab was last loaded. */
  private knownPatient?: Patient | null;

  override init(): void {
    try {
      const button = query("#btSelectPatientFromList", this._form[0] ?? emptySection);
      button?.addEventListener("click", () => this.confirmLoss(() => this.openList()));
      // Without a refresh this only notes the prescription's patient, so that the first real
      // reload has something to compare with.
      this._onReload(false);
      // Opens without the question about lost data, as there is no selected patient to replace.
      if (!this._model.isPatientSelected()) this.openList();
    } catch (error) {
      showError(error);
    }
  }

  /** Other tabs replace the prescription's patient by a copy. The list's closing reloads too, and its choice must stay. */
  override _onReload(refreshPage: boolean): void {
    const patient = this._model.prescription.Patient;
    // Compares objects, not ids, so a copy of the same patient is selected afresh. After a pick
    // from the list the prescription still holds the object noted before, and the pick is kept.
    if (refreshPage && patient !== this.knownPatient) this._model.initSelectedPatient();
    this.knownPatient = patient;
  }

  /** Another patient means another prescription. */
  private confirmLoss(select: () => void): void {
    const patient = this._model.getSelectedPatient();
    // Asks only while the selection is the prescription's own patient. If the prescription belongs
    // to A and B is already selected but not validated, the list opens at once.
    if (!patient || this._model.prescription.PatientId !== patient.Id) {
      select();
      return;
    }
    showAndCallback(
      questionBox({
        title: "Confirmation",
        message:
          "En sélectionnant un autre patient, toutes les <strong>données</strong> saisies pour la <strong>prescription</strong> seront <strong>perdues</strong>.",
        buttons: [textButton("Poursuivre la sélection", Ok, "check"), textButton("Annuler", Cancel, "times")],
        answers: { [Ok]: select, [Cancel]: () => {} },
      }),
    );
  }

  private openList(): void {
    const model = this._model;
    const popup = new PatientListPopupPageContext(model.context);
    popup.init("Patient");
    popup.onSelected = (close) => {
      // Cleared at each pick, so an earlier card reading doesn't count for this one. The model
      // sets it again once the record is loaded.
      model.context.vitaleReadDuringPrescriptionEditing = false;
      const id = popup.model?.Id;
      // Closing without an id reports that nothing was selected and leaves the model as it was.
      if (!id) return close(false);
      // The popup is closed only once the loading and the confirmation have answered, and the
      // redraw of the tab is handed over with the closing.
      model.applySelectedPatientFromList(id, popup.isPatientSelectedFromVitaleRead, (isSelected) =>
        close(isSelected, () => this.refreshBinding()),
      );
    };
    globals.ThePopupManager.openPopup(popup);
  }
}
