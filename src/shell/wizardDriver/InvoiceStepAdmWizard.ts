import { InvoiceStep } from "../../codes/prescriptions/InvoiceStep.js";
import { InvoiceStepMode } from "../../codes/prescriptions/InvoiceStepMode.js";
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { getName } from "../../foundation/enums/Enum.js";
import { TsRuntimeMode } from "../../foundation/environment/TsRuntimeMode.js";
import { InvalidOperationException } from "../../foundation/exceptions/InvalidOperationException.js";
import { showAndCallback } from "../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../foundation/messages/MessageBoxIcon.js";
import { addProperties } from "../../foundation/model/Prototype.js";
import { WithOperations } from "../../foundation/model/WithOperations.js";
import type { Prescription } from "../../records/prescriptions/prescription/Prescription.js";
import { resetWaitPopup } from "../../services/popups/WaitPopupMessageStackManager.js";
import { globals } from "../../shared.js";
import { adviseAgainstReentry } from "../../wizard/routing/adviseAgainstReentry.js";
import { UiProvider } from "../../wizard/screens/UiProvider.js";
import { InvoiceStepInvoiceCreatingWizard } from "../../wizard/stack/InvoiceStepInvoiceCreatingWizard.js";
import type { InvoiceStepJumper } from "../../wizard/steps/jumpers/InvoiceStepJumper.js";
import type { Bridge } from "../bridge/WebViewBridge.js";
import { checkPatientVitaleInfo } from "./checkPatientVitaleInfo.js";
import { prepareFirstSummary } from "./firstSummary.js";
import * as nativeViews from "./nativeViews.js";
import { StepWalk, type WalkEnd } from "./StepWalk.js";
import { type ContextEntry, onShow, publishStep } from "./stepOnShow.js";

/** The simulation of a web page plays each step itself, and has no summary. */
const hasNativeViews = chooseBy<TsRuntimeMode, boolean>("kelm.enums.TsRuntimeMode", {
  [TsRuntimeMode.NativeBridge]: true,
  [TsRuntimeMode.NativeSimulationBridge]: true,
  [TsRuntimeMode.HtmlSimulationBridge]: false,
  [TsRuntimeMode.HtmlSimulationBridgeWithJavaServer]: false,
});

/**
 * The phone's wizard. The host shows a summary of the prescription, from which the user jumps to the view of any step;
 * the steps between are passed unseen. The invoicing steps have no view: the host reads them through the globals.
 */
export class InvoiceStepAdmWizard extends WithOperations(InvoiceStepInvoiceCreatingWizard, nativeViews) {
  /** Of all wizards: one that starts within another puts its steps on top. */
  static readonly contextStack: ContextEntry[] = [];

  static readonly checkPatientVitaleInfo = checkPatientVitaleInfo;

  /** Nothing that the runs so far were waiting for goes on, and nothing of theirs stays open. */
  static forgetRuns(): void {
    globals.TheRunTracker.leaveRun();
    resetWaitPopup();
    // The engine's first start comes here before it has screens.
    UiProvider.singleton?.engine2ui.forgetModels();
    InvoiceStepAdmWizard.contextStack.length = 0;
    publishStep(undefined);
  }

  /** The first summary has been prepared. */
  isStarted = false;
  /** Absent until the user has changed something. */
  isOneNativeViewValidatedAtLeast?: true;
  private walk: StepWalk | null = null;
  private isTerminated = false;
  private readonly isWithinRun = InvoiceStepAdmWizard.contextStack.length > 0;

  /** This run's step on show. */
  peekContext(): ContextEntry {
    return onShow(this.getOwnContexts().at(-1) ?? null);
  }

  override _showUi(jumper: InvoiceStepJumper, nextCallback: () => void, model: object): void {
    InvoiceStepAdmWizard.contextStack.push({ model, jumper, wizard: this, nextCallback });
    this.showUiCommons(jumper, model);
  }

  showUiCommons(jumper: InvoiceStepJumper, model: object): void {
    const step = jumper.getStep();
    globals.tracer.log(`Showing UI for step ${getName(InvoiceStep, step)}`);
    publishStep({ model, jumper, wizard: this });
    if (this.walk) this.walk.goOn();
    else if (!hasNativeViews(globals.KelmConfig.tsRuntimeMode)) bridge().callHandler("JumpToUiStep", { step });
    else if (!this.isStarted) this.showFirstView();
  }

  /** Walks to a step. A run that is cancelled on the way doesn't call back. */
  jumpToStep(callback: (end: WalkEnd) => void, landingStep: InvoiceStep): void {
    this.walk = new StepWalk(this, landingStep);
    this.walk.start((end) => {
      this.walk = null;
      if (this.hasEnded()) return;
      const entry = this.peekContext();
      // A step that threw while it started has no screen to go back from.
      this._jumpers.splice(this._jumpers.indexOf(entry.jumper) + 1);
      publishStep(entry);
      callback(end);
    });
  }

  /** The host's way to end a step that has no view. Going forward, it has validated the model itself. */
  terminateCurrentStep({ goBack }: { goBack: boolean }): void {
    globals.tracer.log("The host has ended the current step");
    if (!this.acceptsMoves()) return;
    if (!goBack) {
      const { model, nextCallback } = this.peekContext();
      // What the host has written into the model takes its types.
      addProperties(model, model);
      nextCallback();
    } else if (this.isPreviousButtonVisible()) this.popJumper();
    else if (this.isCorrectingAmc()) this.cancel();
    else this._popUI(false, 1);
  }

  override _popUI(isPrescriptionJumper: boolean, count: number): void {
    this.popContext(count);
    const current = this.getOwnContexts().at(-1)?.jumper;
    globals.tracer.log(`Destruction done. Current step is ${current && getName(InvoiceStep, current.getStep())}.`);
    // Back from invoicing: the answer to the last summary is used up.
    if (this.isStarted && !isPrescriptionJumper && current?.isPrescriptionJumper()) {
      this.showNativePrescriptionSummary(false);
    }
  }

  popContext(count: number): void {
    this.dropContexts(count);
    const top = this.getOwnContexts().at(-1);
    if (top) this.showUiCommons(top.jumper, top.model);
    globals.tracer.log(`Poping ${count} UI view and context items.`);
  }

  /** A phone has no screen to stay on: the run ends. */
  override abort(success: boolean, notice?: string | null): void {
    this.endRun(success, null, notice);
  }

  /** What the run has saved is still due: told of a cancel, she would enter it again, and it would be billed twice. */
  override stopInvoicing(backToEntry: (() => void) | null): void {
    const end = () => this.endRun(true);
    if (!hasNativeViews(globals.KelmConfig.tsRuntimeMode)) super.stopInvoicing(backToEntry);
    // The entry lacks what an inner run has corrected since.
    else if (backToEntry && !this._invoiceStepContext.isPrescriptionOutdated) backToEntry();
    else this.whileStoring(end, [], tellStillStored);
  }

  override terminate(success: boolean, prescription?: Prescription | null): void {
    if (this.isTerminated) return;
    this.isTerminated = true;
    this.stop();
    if (this.isWithinRun || this.isCorrectingAmc()) this.dropContexts(Number.POSITIVE_INFINITY);
    else InvoiceStepAdmWizard.forgetRuns();
    // The invoicing goes on after a correction.
    if (!this.isCorrectingAmc()) this.showEndView(success);
    if (this._terminateCallBack) this.terminateCore(success, prescription);
  }

  /** The host waits for a view. The run within which this one was to start goes on with its own. */
  protected override refuseStart(): void {
    if (!this.isWithinRun) this.showEndView(false);
    super.refuseStart();
  }

  /** The count includes the silent steps. */
  override onDispose(): void {
    const count = this._jumpers.length;
    this.dropContexts(count);
    bridge().callHandler("PopSomeUiSteps", { count });
  }

  private isCorrectingAmc(): boolean {
    return this._invoiceStepContext.invoiceStepMode === InvoiceStepMode.EditingAmcSupport;
  }

  private showFirstView(): void {
    this.isStarted = true;
    if (this.isCorrectingAmc()) this.showAmcCorrection();
    else prepareFirstSummary(this._invoiceStepContext, () => this.showNativePrescriptionSummary(false));
  }

  private showEndView(success: boolean): void {
    const wrapper = globals.TheWebBridgeWrapper;
    if (success) wrapper.showPW_PrescriptionSaved(this._invoiceStepContext.currentTreatment.Id);
    else wrapper.showPW_PrescriptionCanceled();
  }

  private getOwnContexts(): ContextEntry[] {
    return InvoiceStepAdmWizard.contextStack.filter(({ wizard }) => wizard === this);
  }

  /** Never those of another run, whose step may be on show again afterwards. */
  private dropContexts(count: number): void {
    const stack = InvoiceStepAdmWizard.contextStack;
    for (const entry of this.getOwnContexts().reverse().slice(0, count)) stack.splice(stack.indexOf(entry), 1);
    publishStep(stack.at(-1));
  }
}

function tellStillStored(done: () => void): void {
  const message = `Aucune facture n'a été créée, mais la prescription reste enregistrée.${adviseAgainstReentry()}`;
  showAndCallback(message, "Prescription enregistrée", MessageBoxButtons.Ok, MessageBoxIcon.Information, () => done());
}

function bridge(): Bridge {
  if (!globals.WebViewBridge) throw new InvalidOperationException("L'objet WebViewBridge n'est pas instancié.");
  return globals.WebViewBridge;
}
