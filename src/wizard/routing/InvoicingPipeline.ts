/*
 * Turns prescriptions into invoices through a chain of callbacks, where each stage starts the next
 * only if it succeeded. start takes hold of the wizard, begin opens the wait popup, and the two
 * functions that undo this are kept in leave and closeWaitPopup for whichever stage ends the
 * chain. It ends on the screen of the invoices, in a save if the rules left nothing to invoice, or
 * in stay, abort or endWithoutInvoice. A rule failure can also send it back to begin with a
 * corrected prescription added.
 */
import { PhaseAmcApplyResult } from "../../codes/amcPhase/PhaseAmcApplyResult.js";
import { PhaseAmcMode } from "../../codes/amcPhase/PhaseAmcMode.js";
import type { AmoPhaseStep } from "../../codes/amo/AmoPhaseStep.js";
import { CdcSvRuleApplyResult } from "../../codes/amo/CdcSvRuleApplyResult.js";
import { InvoiceStepMode } from "../../codes/prescriptions/InvoiceStepMode.js";
import { isCndaMode } from "../../codes/runtime/isCndaMode.js";
import { guardedStage } from "../../foundation/exceptions/guardedStage.js";
import { InvalidEnumException } from "../../foundation/exceptions/InvalidEnumException.js";
import { reportError } from "../../foundation/exceptions/reportError.js";
import { distinct, union } from "../../foundation/lists/querying.js";
import { showAndCallback } from "../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../foundation/messages/MessageBoxIcon.js";
import { ResultBase } from "../../foundation/requests/ResultBase.js";
import type { InvoiceContext } from "../../invoicing/contexts/invoicingRun/InvoiceContext.js";
import type { InvoiceStepContext } from "../../invoicing/contexts/wizardRun/InvoiceStepContext.js";
import { retriveInvoices } from "../../invoicing/helpers/requests/invoiceFetching.js";
import type { Prescription } from "../../records/prescriptions/prescription/Prescription.js";
import type { CdcSvRuleException } from "../../records/ruleFailures/CdcSvRuleException.js";
import * as CdcSvRuleExceptionBuilder from "../../records/ruleFailures/CdcSvRuleExceptionBuilder.js";
import * as CdcSvRuleExceptionInfoBuilder from "../../records/ruleFailures/CdcSvRuleExceptionInfoBuilder.js";
import type { ADRiQueryResult } from "../../records/vitale/frame/ADRiQueryResult.js";
import { ForcingIndicatorManager } from "../../rules/amc/forcing/ForcingIndicatorManager.js";
import { PhaseAmcManager } from "../../rules/amc/phase/PhaseAmcManager.js";
import { pushAndOpenWaitPopup, updateWaitPopupMessage } from "../../services/popups/WaitPopupMessageStackManager.js";
import { globals } from "../../shared.js";
import type { InvoiceStepJumperUiManager } from "../stack/InvoiceStepJumperUiManager.js";
import { InvoiceStepShowInvoices } from "../steps/invoices/InvoiceStepShowInvoices.js";
import { MassInvoiceStepShowInvoices } from "../steps/invoices/mass/MassInvoiceStepShowInvoices.js";
import type { InvoicingPrescriptionSummaryInfo } from "../workflows/queries/InvoicingPrescriptionSummaryInfo.js";
import { deleteOnServer } from "./prescriptionDeletion.js";
import { saveInvoicesWithRetry } from "./secureAndSaveInvoices.js";

/**
 * The pipeline changes this object: once prescriptions have been corrected, subject is replaced or
 * extended before the invoices are fetched.
 */
interface InvoicingRequest {
  /** What the user chose to invoice, or the prescriptions that the run has just saved. */
  subject: InvoicingPrescriptionSummaryInfo | Pick<Prescription, "Id">[];
  limitDate?: Date | null;
  /** By patient. The rights that were asked online during the entry don't travel, and aren't to be asked again. */
  adriResults?: ReadonlyMap<string | null | undefined, ADRiQueryResult | null>;
}

type Failure = CdcSvRuleException | null;

const interrupted = "La facturation est interrompue.";

/**
 * Only the outcomes that are explained with a fixed text are listed. onRulesFailed deals with
 * Stopped and Restart by name, and reports what is left as an invalid value.
 */
const ruleStops: Partial<Record<CdcSvRuleApplyResult, [title: string, message: string]>> = {
  [CdcSvRuleApplyResult.Exception]: ["Facturation interrompue", "La facturation a été interrompue suite à une erreur"],
  [CdcSvRuleApplyResult.Cancelled]: ["Facturation annulée", "La facturation a été annulée"],
};

/**
 * Leads from the prescriptions to the screen of their invoices: building by the server, AMO phase, numbering,
 * forcing indicators, AMC phase. All stages share one wait popup, and the wizard heeds no move meanwhile.
 */
export class InvoicingPipeline {
  /**
   * Until a popup is open, closing it simply goes on, so stay also works for a failure that comes
   * before.
   */
  private closeWaitPopup = (then: () => void): void => then();
  /** Hands the wizard back, and goes on with what follows the pipeline. */
  private leave = (then: () => void): void => then();

  constructor(
    private readonly context: InvoiceStepContext,
    private readonly wizard: InvoiceStepJumperUiManager,
    private readonly request: InvoicingRequest,
    /** Comes when a failure leaves the run on the step from which invoicing began. */
    private readonly onLeftOnStep = () => wizard.stayOnStep(),
  ) {}

  /**
   * The function received as done is kept as leave. What is later passed to leave comes back to
   * the first callback, which runs it.
   */
  start(): void {
    this.wizard.whileStoring<[then: () => void]>(
      (then) => then(),
      [() => this.onLeftOnStep()],
      (done) => {
        // This must be set before begin: a stage that finished at once would otherwise use the
        // initial leave, and go on without handing the wizard back.
        this.leave = done;
        this.begin();
      },
    );
  }

  /**
   * Runs once from start and again for each restart. A restart doesn't call leave first, so the
   * wizard stays held across passes; the popup has been closed by then, and a new one is opened.
   */
  private begin(): void {
    this.takeInCorrections();
    pushAndOpenWaitPopup<[then: () => void]>(
      "Création des factures...",
      (then) => then(),
      (close) => {
        this.closeWaitPopup = close;
        this.fetchInvoices();
      },
    );
  }

  /** Also when the user has gone back, and asks for the invoices of what she chose before the correction. */
  private takeInCorrections(): void {
    const { correctedPrescriptionIds: ids } = this.context;
    const { subject } = this.request;
    // Without corrections the subject keeps its ids and its limit.
    if (!ids.length) return;
    // Given a subject of A and a corrected B, the new list is A, B. A second pass with the same
    // ids adds nothing, because duplicates are dropped by Id.
    if (Array.isArray(subject)) {
      // A new list: the run's own is what a cancel deletes.
      this.request.subject = distinct([...subject, ...ids.map((Id) => ({ Id }))], ({ Id }) => Id);
      return;
    }
    // Here the summary is changed in place, so its owner sees the added ids and the new limit too.
    subject.PrescriptionIds = union(subject.PrescriptionIds ?? [], ids);
    // The limit moves only if limitAfterCorrection has a value.
    subject.LimitDateTime = subject.limitAfterCorrection ?? subject.LimitDateTime;
  }

  private fetchInvoices(): void {
    const { subject, limitDate } = this.request;
    // done is passed twice because success and failure come back through the same function; the
    // type of the reply tells them apart.
    this.run<[InvoiceContext | ResultBase]>(
      (done) => retriveInvoices(this.context.invoiceStepMode, subject, limitDate, done, done),
      (reply) => {
        // The popup stays open only on the path that goes on to the rules. The other two close it
        // first, since they may show a message.
        if (reply instanceof ResultBase) this.closeWaitPopup(() => this.showFetchError(reply));
        else if (reply.isAnyInvoicesCreated()) this.applyRules(reply);
        else this.closeWaitPopup(() => this.explainNoInvoice(reply));
      },
    );
  }

  private applyRules(invoices: InvoiceContext): void {
    updateWaitPopupMessage("Application de la réglementation...");
    this.run<[AmoPhaseStep, CdcSvRuleApplyResult, Failure]>(
      (done) => {
        // The corrected ids and the rights obtained online have to be on the invoices before the
        // rules start, which is why both precede applyCdcSvRules.
        invoices.requireBillingContext().correctedPrescriptionIds = this.context.correctedPrescriptionIds;
        this.handOverAdriResults(invoices);
        invoices.applyCdcSvRules(done);
      },
      (_step, result, failure) => {
        // Whether anything is left to invoice is asked only after a success. A failed run goes to
        // onRulesFailed whatever invoices it holds.
        if (result !== CdcSvRuleApplyResult.Success) this.closeWaitPopup(() => this.onRulesFailed(result, failure));
        else if (invoices.getInvoicableItemsInvoices().length) this.number(invoices);
        // The rules have excluded every act. Saving archives them, and the prescription with them.
        else this.closeWaitPopup(() => this.leave(() => saveInvoicesWithRetry(this.wizard, invoices)));
      },
    );
  }

  /**
   * Reached only with at least one invoice left by the rules. If numbering answers false, the run
   * stays on its step, and no message is added here.
   */
  private number(invoices: InvoiceContext): void {
    updateWaitPopupMessage("Numérotation des factures...");
    this.run<[boolean]>(
      (done) => invoices.applyInvoiceNumber(done),
      (success) => (success ? this.checkForcings(invoices) : this.stay()),
    );
  }

  private checkForcings(invoices: InvoiceContext): void {
    updateWaitPopupMessage("Contrôle des forçages...");
    this.run<[boolean]>(
      (done) => new ForcingIndicatorManager(invoices).checkForcingIndicators(toInvoice(invoices), done),
      (success) => (success ? this.applyPhaseAmc(invoices) : this.stay()),
    );
  }

  /**
   * The last stage. The popup is closed before the result is looked at, because the result leads
   * to another screen or to a message.
   */
  private applyPhaseAmc(invoices: InvoiceContext): void {
    updateWaitPopupMessage("Contrôle des données de la complémentaire éventuelle...");
    this.run<[PhaseAmcApplyResult]>(
      (done) => {
        const asksFirst = globals.KelmConfig.stsParams.AskConfirmationBeforeStsAmcPricing;
        const phase = new PhaseAmcManager(invoices, PhaseAmcMode.Invoicing);
        phase.applyPhaseAmc(toInvoice(invoices), true, asksFirst, done);
      },
      (result) => this.closeWaitPopup(() => this.onPhaseAmcEnded(invoices, result)),
    );
  }

  /** After a failure the invoices are shown too, even in mass invoicing: the user corrects the AMC part there. */
  private onPhaseAmcEnded(invoices: InvoiceContext, result: PhaseAmcApplyResult): void {
    const { Success, Failed, InvoicingAborted } = PhaseAmcApplyResult;
    if (result === Success || result === Failed) {
      // The mass screen needs a success as well as mass mode: a Failed result in mass mode opens
      // InvoiceStepShowInvoices.
      const isMass = result === Success && this.context.isInMassInvoicingMode;
      // Both steps are constructed without arguments, so the wizard must hold the invoices before
      // one is pushed. The push itself waits for leave, as the wizard heeds no move until then.
      this.wizard.initInvoiceContext(invoices);
      const step = isMass ? new MassInvoiceStepShowInvoices() : new InvoiceStepShowInvoices();
      this.leave(() => this.wizard.pushJumper(step));
    } else if (result === InvoicingAborted) {
      const [message, title] = ["La facturation a été abandonnée.", "Abandon de la facturation"];
      showAndCallback(message, title, MessageBoxButtons.Ok, MessageBoxIcon.Error, () => this.stay());
    } else reportError(new InvalidEnumException(PhaseAmcApplyResult, result), () => this.stay());
  }

  /**
   * Without a map, the patients keep what they came with. With one, each patient is given the
   * entry under its PatientId, or undefined if the map has none.
   */
  private handOverAdriResults(invoices: InvoiceContext): void {
    const { adriResults } = this.request;
    if (!adriResults) return;
    for (const { Patient, PatientId } of invoices.getInvoices())
      Patient?.setADRiQueryResult(adriResults.get(PatientId));
  }

  // The ways out.

  private showFetchError(result: ResultBase): void {
    // A title that came with the result is kept; this one only fills a gap.
    if (!result.hasTitle()) result.Title = "Erreur lors de la création des factures";
    result.showError(() => this.stay());
  }

  /**
   * Tries three explanations in order. If a rule failure can be built from the account, it is
   * shown and then treated like one raised by the rules; otherwise the account shows its own
   * message; without an account, the run ends with no message.
   */
  private explainNoInvoice({ invoicesGettingResult: account }: InvoiceContext): void {
    const info = CdcSvRuleExceptionInfoBuilder.build(account);
    if (info) {
      // Added before the exception is built, so that the exception is made from the complete text.
      info.Message += `<br/><br/>${interrupted}`;
      const failure = CdcSvRuleExceptionBuilder.buildFromInfo(info);
      failure.showProblem(this.context.invoiceStepMode, (result) => this.onRulesFailed(result, failure));
    } else if (account) account.showExistingMessage(interrupted, () => this.endWithoutInvoice());
    else this.endWithoutInvoice();
  }

  /**
   * Expects the popup to be closed already. A null result is treated as Exception.
   */
  private onRulesFailed(result: CdcSvRuleApplyResult | null, failure: Failure): void {
    const texts = ruleStops[result ?? CdcSvRuleApplyResult.Exception];
    if (texts) this.explainStop(...texts, failure);
    // The box that stopped the run has said so already.
    else if (result === CdcSvRuleApplyResult.Stopped) this.abort();
    else if (result === CdcSvRuleApplyResult.Restart) this.restart(failure);
    else reportError(new InvalidEnumException(CdcSvRuleApplyResult, result), () => this.stay());
  }

  private explainStop(title: string, message: string, failure: Failure): void {
    const { Information } = MessageBoxIcon;
    const show = (text: string) => showAndCallback(text, title, MessageBoxButtons.Ok, Information, () => this.abort());
    // With no failure to explain, a notification is enough. It isn't waited for, so the stop
    // follows at once: a Cancelled run shows "La facturation a été annulée." and aborts. The boxes
    // below abort only when they are closed.
    if (!failure) {
      globals.TheNotifier.show(`${message}.`, Information);
      this.abort();
    } else if (isCndaMode()) show(message + citeRule(failure));
    else if (failure.needPrescriptionEdition && this.canTakeUpEntry()) this.takeBackPrescription();
    else show(message);
  }

  /**
   * Taking up the entry again makes sense only for a new prescription that isn't outdated. In any
   * other case, a failure that needs an edition is explained in a box like the rest.
   */
  private canTakeUpEntry(): boolean {
    const { invoiceStepMode, isPrescriptionOutdated } = this.context;
    return invoiceStepMode === InvoiceStepMode.InvoicingNewPrescription && !isPrescriptionOutdated;
  }

  /** The user corrects the entry, which the next validation saves anew. */
  private takeBackPrescription(): void {
    const { context } = this;
    // The saved prescription is deleted on the server before the user is back on the step, because
    // the corrected entry will be saved as a new one.
    pushAndOpenWaitPopup<[isDeleted: boolean]>(
      null,
      () => this.stay(),
      (close) => deleteOnServer(context, context.currentTreatment.Id, close),
    );
  }

  private restart(failure: Failure): void {
    // The id must be added before begin, which merges the corrected ids into the subject.
    // Otherwise the next pass would ask for the same prescriptions as the last.
    if (failure?.newPrescriptionId) this.context.correctedPrescriptionIds.push(failure.newPrescriptionId);
    this.begin();
  }

  /**
   * Runs one stage under guardedStage, whose failure callback leads to stay. Results that arrive
   * after the wizard has ended are dropped, so a late answer can't start another stage or open a
   * screen.
   */
  private run<Results extends unknown[]>(
    stage: (done: (...results: Results) => void) => void,
    then: (...results: Results) => void,
  ): void {
    guardedStage<Results>(
      stage,
      (...results) => this.wizard.hasEnded() || then(...results),
      () => this.stay(),
    );
  }

  /**
   * The nesting keeps the order: the popup closes, the wizard is handed back, and only then does
   * onLeftOnStep act on it.
   */
  private stay(): void {
    this.closeWaitPopup(() => this.leave(() => this.onLeftOnStep()));
  }

  /**
   * Its callers have closed the popup before. onLeftOnStep is handed to stopInvoicing rather than
   * called here, whereas endWithoutInvoice passes null in its place.
   */
  private abort(): void {
    this.leave(() => this.wizard.stopInvoicing(this.onLeftOnStep));
  }

  /** The entry holds nothing to correct. */
  private endWithoutInvoice(): void {
    this.leave(() => this.wizard.stopInvoicing(null));
  }
}

/**
 * The forcing check and the AMC phase both take their list from here, and each asks for it anew.
 */
const toInvoice = (invoices: InvoiceContext) => invoices.getShowInvoicesModel(false).invoices;

/** The certification tests want to read which rule was broken. */
const citeRule = (failure: CdcSvRuleException): string =>
  failure.isCdcSvRuleName()
    ? ` suite à un problème sur la réglemention du cahier des charges SESAM-Vitale n° ${failure.ruleName} :\n\n${failure.message}`
    : ".";
