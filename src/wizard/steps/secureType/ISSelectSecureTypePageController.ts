/*
 * Prepares the form in which the secure type is chosen. It decides whether the choices outside
 * SESAM-Vitale show at once or after a click, fills the help buttons with their texts, and tells
 * the user when the prescription being edited comes from a DSI. Elements are looked up inside the
 * controller's own form, and a missing one is passed over, so a form that holds only some of them
 * still works.
 */
import { eSpecialityCodeHelper } from "../../../codes/people/professionals/eSpecialityCodeHelper.js";
import { ePrescriptionEditingMode } from "../../../codes/prescriptions/ePrescriptionEditingMode.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { SecureTypeHelper } from "../../../codes/secureTypes/SecureTypeHelper.js";
import { buildMessageQuestionCircleToolTipHtml } from "../../../foundation/messages/MessageBox.js";
import { toHtmlBr } from "../../../foundation/texts/lines.js";
import type { HtmlElement } from "../../../platform/elements.js";
import { emptySection, query } from "../../../platform/elements.js";
import { globals } from "../../../shared.js";
import { isOutsideSesamVitale } from "../../validation/isOutsideSesamVitale.js";
import { ISPrescriptionPageController } from "../tabs/ISPrescriptionPageController.js";
import type { SelectSecureTypeModel } from "./SelectSecureTypeModel.js";

/**
 * The keys are element ids and must match the page exactly: an id that isn't found is skipped
 * without a message.
 */
const helpButtons: Readonly<Record<string, SecureType>> = {
  "secureModeSvVitale-help-bt": SecureType.SV_Vitale,
  "secureModeSvDegrade-help-bt": SecureType.SV_Degraded,
  "secureModeSvVisite-help-bt": SecureType.SV_Visite,
  "secureModePapier-help-bt": SecureType.Paper,
  "secureModeSvDesynchro-help-bt": SecureType.SV_Desynchro,
  "secureModeSvMobile-help-bt": SecureType.SV_Mobile,
  "secureModeHad-help-bt": SecureType.HadSsiad,
  "secureModeHn-help-bt": SecureType.HorsNomenclature,
};

/** In milliseconds. */
const fadingTime = 100;

/** The secure-type tab of the web editor. */
export class ISSelectSecureTypePageController extends ISPrescriptionPageController<SelectSecureTypeModel> {
  override init(): void {
    this.initNoSvButtonBehavior();
    this.initToolTips();
    const { prescription } = this._model;
    if (prescription.isCreatedFromDsi() && prescription.editingMode === ePrescriptionEditingMode.EditPrescription) {
      globals.TheNotifier.info(
        "Prescription générée depuis une DSI : les informations renseignées dans la DSI ne sont pas modifiables.",
      );
    }
    // Runs last, since the help buttons only get their content in initToolTips.
    this.tooltipManager?.initTooltip();
  }

  /** Physiotherapists seldom invoice outside SESAM-Vitale, so those choices wait behind a button. */
  initNoSvButtonBehavior(): void {
    const button = this.findById("displayNoSvSecureType");
    const choices = this.findById("noSvSecureType");
    if (!button || !choices) return;
    // A prescription that is already outside SESAM-Vitale needs no button to reveal its choices.
    // For users who aren't physiotherapists, both elements otherwise stay as the page has them.
    if (isOutsideSesamVitale(this._model.prescription)) button.hidden = true;
    else if (eSpecialityCodeHelper.isLikeKine()) {
      choices.hidden = true;
      button.addEventListener("click", () => {
        Object.assign(button.style, { transition: `opacity ${fadingTime}ms`, opacity: "0" });
        // The swap waits for the 100 ms of the fade; hiding the button at once would cut the
        // transition off.
        setTimeout(() => {
          button.hidden = true;
          choices.hidden = false;
        }, fadingTime);
      });
    }
  }

  initToolTips(): void {
    for (const [id, type] of Object.entries(helpButtons)) {
      const button = this.findById(id);
      if (button) button.innerHTML = buildMessageQuestionCircleToolTipHtml(toHtmlBr(SecureTypeHelper.toHelpText(type)));
    }
  }

  private findById(id: string): HtmlElement | null {
    // Without a form the search runs in an empty section and yields null, which the callers treat
    // like a missing element.
    return query(`#${id}`, this._form[0] ?? emptySection);
  }
}
