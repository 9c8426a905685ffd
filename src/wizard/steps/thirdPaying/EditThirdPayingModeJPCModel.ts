/*
 * Holds the choice of third paying as a single mode, translated to and from the prescription's
 * AmoPayingThird and AmcPayingThird. The mode is derived from the two flags at construction and
 * again whenever either of them changes. The way back runs through validateInputs, which sets the
 * flags on a copy and updates the prescription once the validator succeeds; until then a new
 * choice lives in this model alone. The remaining methods supply the screen with its texts about
 * the patient's rights.
 */
import { ThirdPayingMode, ThirdPayingModeHelper } from "../../../codes/invoices/ThirdPayingMode.js";
import { TsRuntimeModeHelper } from "../../../foundation/environment/TsRuntimeMode.js";
import { toHtmlBr } from "../../../foundation/texts/lines.js";
import type { InvoiceStepContext } from "../../../invoicing/contexts/wizardRun/InvoiceStepContext.js";
import { addChangeListener } from "../../../platform/changes.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import type { ValidateCallback } from "../../../services/popups/inputsValidation.js";
import { globals } from "../../../shared.js";
import { ThirdPayingModeValidator } from "../../validation/coverage/ThirdPayingModeValidator.js";
import { PrescriptionJPCModel } from "../models/PrescriptionJPCModel.js";
import { describeAmcRights, describeAmoRights } from "./rightsTexts.js";

/** Which insurers pay the professional directly, as one choice for the prescription's two flags. */
export class EditThirdPayingModeJPCModel extends PrescriptionJPCModel {
  static readonly properties = { ThirdPayingMode: "thirdPayingMode" } as const;

  /**
   * None holds until the constructor has read the flags. A null mode is validated like None.
   */
  thirdPayingMode: ThirdPayingMode | null = ThirdPayingMode.None;

  constructor(context: InvoiceStepContext, prescription: Prescription) {
    super(context, prescription);
    this.initThirdPayingMode(prescription);
    // A flag that changes elsewhere replaces even a choice that hasn't been validated yet.
    addChangeListener(prescription, ({ field }) => {
      if (field === "AmoPayingThird" || field === "AmcPayingThird") this.initThirdPayingMode(prescription);
    });
  }

  initThirdPayingMode(this: EditThirdPayingModeJPCModel, { AmoPayingThird, AmcPayingThird }: Prescription): void {
    this.set("thirdPayingMode", ThirdPayingModeHelper.determineMode(AmoPayingThird, AmcPayingThird));
  }

  uiGetAmoRightsSupportTypeShortTextHtml(): string {
    return describeAmoRights(this.prescription);
  }

  uiGetAmcRightsSupportTypeShortTextHtml(): string {
    return describeAmcRights(this.prescription);
  }

  uiIsComplementaryRightsOpenedAboutMessageInfosVisible(): boolean {
    return this.prescription.isAnyMessageInfosAboutRightsOpenedComplementary();
  }

  /**
   * Null when there is nothing to show. Line breaks are converted only for an HTML display;
   * elsewhere the text stays plain.
   */
  uiGetComplementaryRightsOpenedAboutMessageInfosHtml(): string | null {
    if (!this.uiIsComplementaryRightsOpenedAboutMessageInfosVisible()) return null;
    const { isInHtml } = globals.KelmConfig;
    const text = this.prescription.getMessageInfosAboutRightsOpenedComplementary(isInHtml);
    return isInHtml ? toHtmlBr(text) : text;
  }

  /** A refused mode was cleared, so that the user can go back and correct what it asks for. */
  override isSavingInputsWithoutValidationAllowed(): boolean {
    return !this.thirdPayingMode;
  }

  /** The prescription keeps its former mode. */
  override saveInputsWithoutValidation(onSaved: (success: boolean) => void): void {
    onSaved(true);
  }

  /** The answers to the validator's questions gather on a copy, and only reach the prescription with a success. */
  override validateInputs(this: EditThirdPayingModeJPCModel, callback: ValidateCallback): void {
    const { prescription } = this;
    const mode = this.thirdPayingMode ?? ThirdPayingMode.None;
    const copy = prescription.cloneProperties();
    // None leaves both flags null, whereas NoThirdPaying makes both false. The difference matters
    // when the step opens again: it fills in the defaults if AmoPayingThird is null, but respects
    // a false.
    copy.AmoPayingThird = mode === ThirdPayingMode.None ? null : ThirdPayingModeHelper.isAmoAtLeast(mode);
    copy.AmcPayingThird = mode === ThirdPayingMode.None ? null : ThirdPayingModeHelper.isAmcAtLeast(mode);

    // Stays true unless the validator reports otherwise, so a refusal clears the mode by default.
    let mustReset = true;
    const validator = new ThirdPayingModeValidator(this.context, (reset) => {
      mustReset = reset;
    });
    validator.validate(copy, (result) => {
      if (result.success) {
        prescription.updateProperties(copy);
        // The mode is read back because the answers may have changed the copy: in free care,
        // AmoAndAmc becomes Amo, with the flags true and false, once the user agrees to drop the
        // complementary part.
        this.initThirdPayingMode(prescription);
      } else if (mustReset && hasScreen()) this.set("thirdPayingMode", ThirdPayingMode.None);
      callback(result);
    });
  }
}

/** A phone has no view on which an emptied mode could be chosen again. */
const hasScreen = () => !TsRuntimeModeHelper.isRuntimeNativeEmbedded(globals.KelmConfig.tsRuntimeMode);
