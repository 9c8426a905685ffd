import type { InvoiceStep } from "../../codes/prescriptions/InvoiceStep.js";
import {
  InvoiceStepJumperReloadType,
  InvoiceStepJumperReloadTypeHelper,
} from "../../codes/prescriptions/InvoiceStepJumperReloadType.js";
import { InvoiceStepMode, InvoiceStepModeHelper } from "../../codes/prescriptions/InvoiceStepMode.js";
import { ArgumentException } from "../../foundation/exceptions/ArgumentException.js";
import { ArgumentNullException } from "../../foundation/exceptions/ArgumentNullException.js";
import type { Work } from "../../foundation/exceptions/guarded.js";
import { InvalidOperationException } from "../../foundation/exceptions/InvalidOperationException.js";
import type { InvoiceContext } from "../../invoicing/contexts/invoicingRun/InvoiceContext.js";
import type { InvoiceStepContext } from "../../invoicing/contexts/wizardRun/InvoiceStepContext.js";
import type { PrescriptionEditingPageController } from "../../pages/prescriptionEditor/PrescriptionEditingPageController.js";
import type { Invoice } from "../../records/invoices/invoice/Invoice.js";
import { checkAllSpecificHolidaysAlreadySetted } from "../../records/planning/holidays/regionalHolidays.js";
import type { Prescription } from "../../records/prescriptions/prescription/Prescription.js";
import { engine, globals } from "../../shared.js";
import { destroyJumper } from "../routing/stepRoutes.js";
import type { InvoiceStepJumper } from "../steps/jumpers/InvoiceStepJumper.js";
import { cancelRun } from "./cancelRun.js";
import { MoveLock } from "./MoveLock.js";
import { closePages, reloadTopPage, usesTabbedEditor } from "./pages.js";

/** What the starter of a run gets at its end: the prescription that it entered, or the invoices that it made. */
export type TerminateCallback<Payload = Prescription | Invoice[]> = (
  success: boolean,
  payload?: Payload | null,
) => void;

/**
 * One run of the wizard: a stack of steps, of which the top one is the current. The screens are those of a web page;
 * the phone's wizard replaces `_showUi`, `_popUI`, `terminate` and `onDispose`.
 */
export class InvoiceStepJumperUiManager {
  /** The bottom first. */
  _jumpers: InvoiceStepJumper[] = [];
  protected _terminateCallBack: TerminateCallback | null = null;
  private stepContext: InvoiceStepContext | null = null;
  private invoiceContext: InvoiceContext | null = null;
  private editor: PrescriptionEditingPageController | null = null;
  private readonly lock = new MoveLock();
  private isOver = false;
  private readonly isWanted = globals.TheRunTracker.watch();

  get _invoiceStepContext(): InvoiceStepContext {
    if (!this.stepContext) throw new InvalidOperationException("Le contexte de facturation doit être instancié.");
    return this.stepContext;
  }

  set _invoiceStepContext(context: InvoiceStepContext) {
    this.stepContext = context;
  }

  /** The run's mode decides what the callback gets. */
  _initTerminateCallBack<Payload>(callback: TerminateCallback<Payload> | null | undefined): void {
    this._terminateCallBack = (callback ?? null) as TerminateCallback | null;
  }

  /** Every step that is pushed from now on receives it. */
  initInvoiceContext(invoiceContext: InvoiceContext): void {
    this.invoiceContext = invoiceContext;
  }

  resetInvoiceContext(): void {
    this.invoiceContext = null;
  }

  getInvoiceContext(): InvoiceContext | null {
    return this.invoiceContext;
  }

  verifyBeforeStart(callback: (success: boolean) => void): void {
    checkAllSpecificHolidaysAlreadySetted(callback);
  }

  /** Also where the host has left the run for another. */
  hasEnded(): boolean {
    return this.isOver || !this.isWanted();
  }

  // A phone shows no wait popup, so the user can press again while the server works. A second validation would
  // save twice, and a cancel would delete the prescription of invoices that are being stored.

  /** Whether going on, going back, correcting and validating are heeded. */
  acceptsMoves(): boolean {
    return this.lock.isFree() && !this.hasEnded();
  }

  acceptsCancel(): boolean {
    return this.lock.allowsCancel() && !this.hasEnded();
  }

  /** Runs a stage that changes what the server holds. Nothing is heeded meanwhile, and nothing follows an ended run. */
  whileStoring<Results extends unknown[]>(
    callback: (...results: Results) => void,
    failure: NoInfer<Results>,
    work: Work<NoInfer<Results>>,
  ): void {
    if (this.hasEnded()) return;
    const goOn = (...results: Results) => this.hasEnded() || callback(...results);
    this.lock.hold({ allowsCancel: false }, goOn, failure, work);
  }

  /**
   * Runs a correction or a validation, during which only a cancel is heeded. The callback gets the failure where
   * something else is under way, and at once if the run ends meanwhile.
   */
  whileEditing<Results extends unknown[]>(
    callback: (...results: Results) => void,
    failure: NoInfer<Results>,
    work: Work<NoInfer<Results>>,
  ): void {
    const report = (...results: Results) => this.isWanted() && callback(...results);
    if (this.acceptsMoves()) this.lock.hold({ allowsCancel: true }, report, failure, work);
    else callback(...failure);
  }

  // The stack.

  pushJumper(jumper: InvoiceStepJumper): void {
    if (!jumper) throw new ArgumentNullException("jumper");
    if (this.hasEnded()) return;
    jumper._navigationManager = this;
    if (this.invoiceContext) jumper.initInvoiceContext(this.invoiceContext);
    jumper.initInvoiceStepContext(this._invoiceStepContext);
    this._jumpers.push(jumper);
    jumper.start();
  }

  /** The top step, or the one at a count from the top, which is 1. */
  peekJumper(count?: number): InvoiceStepJumper | null {
    if (count === undefined) return this._jumpers.at(-1) ?? null;
    const jumper = count > 0 ? this._jumpers.at(-count) : undefined;
    if (!jumper) throw new ArgumentException("count n'est pas valide");
    return jumper;
  }

  /** Goes back to a step below the top: the given one, or else the nearest with a screen. It isn't started again. */
  popJumper(step?: InvoiceStep, reloadType = InvoiceStepJumperReloadType.None): void {
    if (!this.acceptsMoves()) return;
    const below = this._jumpers.slice(0, -1);
    const target = below.findLast((jumper) => (step === undefined ? jumper.isUiJumper() : jumper.getStep() === step));
    if (!target) throw new InvalidOperationException("Impossible de revenir en arrière, il n'y a aucun jumper");

    const context = this._invoiceStepContext;
    const isCreating = context.invoiceStepMode === InvoiceStepMode.CreatingPrescription;
    const reload = isCreating ? InvoiceStepJumperReloadType.Reload : reloadType;
    const popped = this._jumpers.splice(below.lastIndexOf(target) + 1);
    const destroyed = InvoiceStepJumperReloadTypeHelper.isDestroy(reload) ? [...popped, target] : popped;
    for (const jumper of destroyed) destroyJumper(jumper, context);
    this._popUI(popped[0]?.isPrescriptionJumper() ?? false, withScreen(popped).length, reload);
  }

  isPreviousButtonVisible(): boolean {
    return withScreen(this._jumpers).length > 1;
  }

  // The screens.

  /** The callback is for when the user leaves the screen forward, its model validated. */
  _showUi(jumper: InvoiceStepJumper, nextButtonCallback: () => void, model: object): void {
    if (!this.isTab(jumper.isPrescriptionJumper())) jumper.showAsPage(nextButtonCallback, model);
    else if (this.editor && this.isPreviousButtonVisible()) this.editor.navigateNext(jumper, nextButtonCallback, model);
    else {
      this.editor = new engine.PrescriptionEditingPageController(this);
      this.editor.showFirst(jumper, nextButtonCallback, model);
    }
  }

  /** The flag tells of the lowest step that was popped; the count leaves out the silent ones. */
  _popUI(isPrescriptionJumper: boolean, count: number, reloadType: InvoiceStepJumperReloadType): void {
    if (this.isTab(isPrescriptionJumper)) this.editor?.navigatePrevious();
    else this.popPage(count, reloadType);
  }

  /** No screen follows the step that was left: the editor may be waiting for one. */
  onRouteFailed(): void {
    this.editor?.onRouteFailed();
  }

  popPage(count: number, reloadType: InvoiceStepJumperReloadType): void {
    closePages(count, () => {
      if (InvoiceStepJumperReloadTypeHelper.isReload(reloadType)) reloadTopPage();
    });
  }

  private isTab(isPrescriptionJumper: boolean): boolean {
    return usesTabbedEditor(this._invoiceStepContext.invoiceStepMode) && isPrescriptionJumper;
  }

  // The end.

  /** The user gives up. A prescription that was saved only to be invoiced is deleted again. */
  cancel(): void {
    if (this.acceptsCancel()) cancelRun(this);
  }

  /** Tells the starter that the run has stopped. Its screens stay, and so does what it has saved. */
  abort(success: boolean, notice?: string | null): void {
    notify(success, notice);
    this._terminateCallBack?.(success);
  }

  /** A rule has stopped the invoicing or, without a way back to the entry, there was nothing to invoice. */
  stopInvoicing(_backToEntry: (() => void) | null): void {
    this.abort(false);
  }

  /** After a failure the user goes on from the screen on show. Without one, only the end lets others follow. */
  stayOnStep(): void {
    if (!this.peekJumper()?.isUiJumper()) this.cancel();
  }

  /** The way to end a run: it calls `terminate` once, and no move is heeded afterwards. */
  endRun(success: boolean, prescription?: Prescription | null, notice?: string | null): void {
    if (this.hasEnded()) return;
    try {
      this.stop();
    } finally {
      // The callbacks of what was under way may be the host's, and throw.
      this.terminate(success, prescription, notice);
    }
  }

  protected stop(): void {
    this.isOver = true;
    this.lock.failAll();
  }

  terminate(success: boolean, prescription?: Prescription | null, notice?: string | null): void {
    this.stop();
    const screens = withScreen(this._jumpers);
    const ownPages = screens.filter((jumper) => !jumper.isPrescriptionJumper()).length;
    // The prescription steps share one page.
    closePages(ownPages < screens.length ? ownPages + 1 : ownPages, () => {
      const hasInvoiced = success && InvoiceStepModeHelper.isInvoicing(this._invoiceStepContext.invoiceStepMode);
      notify(success, notice ?? (hasInvoiced ? "Bravo ! La facturation est terminée." : null));
      this.terminateCore(success, prescription);
    });
  }

  /** Calls the starter back. A run that nobody waits for is disposed instead. */
  terminateCore(success: boolean, prescription?: Prescription | null): void {
    const callback = this._terminateCallBack;
    if (!callback) {
      this.dispose();
      return;
    }
    const { invoiceStepMode: mode, currentTreatment } = this._invoiceStepContext;
    if (mode === InvoiceStepMode.EditingAmcSupport) {
      globals.TheNotifier.debug("Le callback de fin de tunnel n'est pas implémenté dans l'édition de l'AMC");
    } else if (InvoiceStepModeHelper.isInvoicing(mode)) callback(success, this.invoiceContext?.getInvoices() ?? []);
    else if (InvoiceStepModeHelper.isConsultingMode(mode)) callback(success);
    else callback(success, prescription ?? currentTreatment);
  }

  dispose(): void {
    this.isOver = true;
    this.onDispose();
    this.invoiceContext = null;
    this.stepContext = null;
    this._jumpers = [];
  }

  /** Comes while the stack and the contexts are still there. */
  onDispose(): void {}
}

const withScreen = (jumpers: readonly InvoiceStepJumper[]) => jumpers.filter((jumper) => jumper.isUiJumper());

function notify(success: boolean, notice: string | null | undefined): void {
  if (notice) globals.TheNotifier[success ? "success" : "warning"](notice);
}
