/*
 * Validates a mutual from Vitale data in two steps: the shared checks, then a question if the user
 * forces guaranties without ticking one. The guaranties live in effectiveGuarantiesModel while the
 * form is edited and reach the support only when both steps succeed.
 */
import { ButtonInfo } from "../../../foundation/messages/ButtonInfo.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import type { Step, ValidateCallback } from "../../../services/popups/inputsValidation.js";
import { EditAmcSupportModelBase } from "./EditAmcSupportModelBase.js";
import { reportTo, runAndKeep } from "./validation/outcomes.js";

/** The form of a mutual read from Vitale data, whose guaranties the user may force. */
export class EditVitaleMutualAmcSupportModel extends EditAmcSupportModelBase {
  override validateInputs(onValidated: ValidateCallback): void {
    const steps: Step[] = [
      (report) => this.validateSharedInputs(onValidated, report),
      (report) => this.confirmForcing(reportTo(report)),
    ];
    runAndKeep(this, steps, (result) => {
      // Written before the caller is told, so it finds the support up to date. A refusal leaves
      // the support's guaranties untouched.
      if (result.success) this.amcSupport.EffectiveGuaranties = this.effectiveGuarantiesModel.getEffectiveGuaranties();
      onValidated(result);
    });
  }

  private confirmForcing(callback: (goesOn: boolean) => void): void {
    // Nothing to ask if forcing is off or at least one guaranty is ticked.
    if (!this.amcSupport.GuarantiesForcing || this.effectiveGuarantiesModel.isAnyEffectiveGuaranties()) {
      callback(true);
      return;
    }
    // Only Ok goes on; Cancel or another answer ends the validation as not successful.
    showAndCallback(
      "Vous avez coché « Forcer les garanties effectives... » mais vous n'avez pas coché de garanties effectives dans les données additionnelles.",
      "Aucune garantie effective",
      [
        { buttonText: "Poursuivre ainsi", dialogResult: DialogResult.Ok, htmlImage: ButtonInfo.getOkIconHtml() },
        { buttonText: "Annuler", dialogResult: DialogResult.Cancel, htmlImage: ButtonInfo.getCancelIconHtml() },
      ],
      MessageBoxIcon.Question,
      (answer) => callback(answer === DialogResult.Ok),
    );
  }
}
