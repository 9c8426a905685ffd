import { routeSaveOrSecure } from "../../wizard/routing/endOfEntry.js";
import type { InvoiceStepJumperUiManager } from "../../wizard/stack/InvoiceStepJumperUiManager.js";
import type { InvoiceStepJumper } from "../../wizard/steps/jumpers/InvoiceStepJumper.js";
import type { ISPrescriptionPageController } from "../../wizard/steps/tabs/ISPrescriptionPageController.js";
import type { NavigationMove } from "../../wizard/steps/tabs/NavigationMove.js";

/** What the editor's buttons, which all tabs share, act on while a step's tab is shown. */
export class PageContext {
  /** Set when the tab is first bound. */
  controller: ISPrescriptionPageController | null = null;

  constructor(
    public model: object,
    readonly nextButtonCallback: () => void,
    readonly jumper: InvoiceStepJumper,
  ) {}

  goNext(move: NavigationMove): void {
    this.validateFor(move, (isValid) => {
      if (isValid) this.nextButtonCallback();
    });
  }

  goPrevious(move: NavigationMove, wizard: InvoiceStepJumperUiManager): void {
    this.validateFor(move, (isValid) => {
      if (isValid) wizard.popJumper();
    });
  }

  cancel(): void {
    this.jumper.askCancelConfirmation();
  }

  /** Saving may start from a tab that comes before the tables are needed. */
  save(wizard: InvoiceStepJumperUiManager): void {
    const context = wizard._invoiceStepContext;
    this.controller?._validateInputs((isValid) => {
      if (!isValid) return;
      context.loadTreatmentEditingContext((isLoaded) => {
        if (isLoaded) routeSaveOrSecure(context, wizard);
      });
    });
  }

  validateFor(move: NavigationMove, callback: (isValid: boolean) => void): void {
    const mode = this.jumper._invoiceStepContext.invoiceStepMode;
    this.controller?.validateInputsFromJumperNavigation(move, mode, callback);
  }
}
