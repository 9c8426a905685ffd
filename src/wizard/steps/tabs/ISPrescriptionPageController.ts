import { InvoiceStepMode } from "../../../codes/prescriptions/InvoiceStepMode.js";
import { ArgumentNullException } from "../../../foundation/exceptions/ArgumentNullException.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import type { InvoiceStepContext } from "../../../invoicing/contexts/wizardRun/InvoiceStepContext.js";
import type { ValidationCallback } from "../../../services/pageControllers/PopupPageController.js";
import { globals } from "../../../shared.js";
import type { InvoiceStepJumper } from "../jumpers/InvoiceStepJumper.js";
import type { PageControllerModelWithSavingInputsWithoutValidation } from "../models/PageControllerModelWithSavingInputsWithoutValidation.js";
import { ISWithJumperValidateInputPageController } from "./ISWithJumperValidateInputPageController.js";
import { NavigationMove } from "./NavigationMove.js";

/** Sums the prescription up in a tooltip. Only web pages have it. */
export type PrescriptionTooltipManagerClass = new (context: InvoiceStepContext) => { initTooltip(): void };

/** Base of the controllers of the editor's tabs. The editor gives each its page, its forms and its model. */
export class ISPrescriptionPageController<
  Model extends object = object,
> extends ISWithJumperValidateInputPageController<Model> {
  tooltipManager: InstanceType<PrescriptionTooltipManagerClass> | null = null;

  constructor(public jumper: InvoiceStepJumper | null) {
    super();
    if (jumper) this.initPrescriptionTooltip(jumper);
    else if (this.canJumperBeNull()) super._initValidateInputs(true);
    else throw new ArgumentNullException("_jumper");
  }

  initPrescriptionTooltip({ _invoiceStepContext }: InvoiceStepJumper): void {
    const { PrescriptionTooltipManager } = globals.KelmTools;
    this.tooltipManager = PrescriptionTooltipManager ? new PrescriptionTooltipManager(_invoiceStepContext) : null;
  }

  /** True for a page that is also opened as a popup of its own. */
  canJumperBeNull(): boolean {
    return false;
  }

  /** A tab doesn't answer for the popup, which it shares with the others. */
  override _initValidateInputs(): void {}

  override getJumper(): InvoiceStepJumper | null {
    if (this.jumper) return this.jumper;
    if (this.canJumperBeNull()) return super.getJumper();
    throw new InvalidOperationException("jumper n'est pas défini");
  }

  validateInputsFromJumperNavigation(move: NavigationMove, mode: InvoiceStepMode, callback: ValidationCallback): void {
    const model: Partial<PageControllerModelWithSavingInputsWithoutValidation> = this._model;
    const goesBack = move === NavigationMove.previous || move === NavigationMove.before;
    if (goesBack && this.getJumper()?.goesBackAtOnce()) callback(true);
    else if (goesBack && model.isSavingInputsWithoutValidationAllowed?.())
      model.saveInputsWithoutValidation?.(callback);
    else if (mode === InvoiceStepMode.ConsultingPrescription) callback(true);
    else this._validateInputs(callback);
  }
}
