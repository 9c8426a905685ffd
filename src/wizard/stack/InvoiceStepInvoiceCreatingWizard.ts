/*
 * Turns each way of beginning a prescription, an invoicing or a correction into a context and a
 * first step. An entry point registers the callback, loads what it was given only by id, fills a
 * context with the mode and the patient or prescription, and hands it to `start`. From there
 * `startCore` checks the holidays and pushes the first step. Trouble before `start` goes through
 * `refuseStart`, which only calls the starter back; trouble after it goes through `endRun`. The
 * callback must therefore be registered before anything is loaded, and the context filled before
 * it is started.
 */
import { RightsSupportType } from "../../codes/amc/RightsSupportType.js";
import { RightsSupportTypeHelper } from "../../codes/amc/RightsSupportTypeHelper.js";
import { ePrescriptionEditingMode } from "../../codes/prescriptions/ePrescriptionEditingMode.js";
import { ePrescriptionState } from "../../codes/prescriptions/ePrescriptionState.js";
import { eTreatmentEditableLevel } from "../../codes/prescriptions/eTreatmentEditableLevel.js";
import { InvoiceStepMode } from "../../codes/prescriptions/InvoiceStepMode.js";
import { ItemStatus } from "../../codes/runtime/ItemStatus.js";
import type { SecureType } from "../../codes/secureTypes/SecureType.js";
import { ArgumentException } from "../../foundation/exceptions/ArgumentException.js";
import { InvalidOperationException } from "../../foundation/exceptions/InvalidOperationException.js";
import { logError } from "../../foundation/exceptions/logError.js";
import { singleOrDefault } from "../../foundation/lists/elements.js";
import { toObservable } from "../../foundation/model/Observable.js";
import { InvoiceStepContext } from "../../invoicing/contexts/wizardRun/InvoiceStepContext.js";
import { loadPatientAndVitaleCardDatas } from "../../invoicing/patients/saving.js";
import { AmoRateGettingContext } from "../../invoicing/referenceData/AmoRateGettingContext.js";
import { TreatmentEditingContext } from "../../invoicing/referenceData/TreatmentEditingContext.js";
import type { AmcSupportBase } from "../../records/amc/support/AmcSupportBase.js";
import type { TlaBeneficiaryCache } from "../../records/groups/reader/unloading/TlaBeneficiaryCache.js";
import type { Invoice } from "../../records/invoices/invoice/Invoice.js";
import type { Patient } from "../../records/people/patients/Patient.js";
import type { Prescription } from "../../records/prescriptions/prescription/Prescription.js";
import { globals } from "../../shared.js";
import { InvoiceStepSelectAmcDatas } from "../steps/amc/InvoiceStepSelectAmcDatas.js";
import type { InvoiceStepJumper } from "../steps/jumpers/InvoiceStepJumper.js";
import { getPrescriptionToDuplicate } from "../workflows/prescriptions/duplicating.js";
import { getTreatmentsEditableLevel } from "../workflows/prescriptions/editing.js";
import { getPrescriptionToCopy, getPrescriptionToEdit } from "../workflows/prescriptions/loading.js";
import { InvoiceStepJumperUiManager, type TerminateCallback } from "./InvoiceStepJumperUiManager.js";
import { closePages } from "./pages.js";

type OnPrescribed = TerminateCallback<Prescription> | null;
/**
 * A treatment is matched to its level by id, so the order of the entries doesn't matter.
 */
type Levels = readonly { readonly TreatmentId: string | null; readonly EditableLevel: eTreatmentEditableLevel }[];
type Support = AmcSupportBase | null;

/** The entry points of prescribing and invoicing. A wizard serves one of them, once. */
export class InvoiceStepInvoiceCreatingWizard extends InvoiceStepJumperUiManager {
  /** The AMC phase waits for the correction of a support, however that run ends. */
  private reportCorrection: (() => void) | null = null;

  /** A secure type is ignored: its step proposes its own default. */
  startPrescription(
    onTerminated?: OnPrescribed,
    patientOrId?: Patient | string | null,
    modeRdvOnlyOrSecureType?: boolean | SecureType | null,
  ): void {
    const context = newContext(InvoiceStepMode.CreatingPrescription);
    // The comparison with true is strict, as a secure type may be a truthy value and must not
    // switch the flag on.
    context.modeRdvOnly = modeRdvOnlyOrSecureType === true;
    // Registered before the patient is loaded: a failed load calls it through `refuseStart`.
    this._initTerminateCallBack(onTerminated);
    this.startForPatient(context, patientOrId);
  }

  /** Enters a prescription and invoices it at once. */
  startFacturation(onTerminated?: TerminateCallback<Invoice[]> | null, patientOrId?: Patient | string | null): void {
    this._initTerminateCallBack(onTerminated);
    this.startForPatient(newContext(InvoiceStepMode.InvoicingNewPrescription), patientOrId);
  }

  consultPrescription(prescriptionOrId: Prescription | string): void {
    if (!prescriptionOrId) throw new ArgumentException("L'id de la prescription à charger doit être spécifiée.");
    // The status that was read is dropped for ReadOnly, which is what makes `startEditing` choose
    // the consulting mode, even for a prescription handed over as an object.
    this.load(prescriptionOrId, ePrescriptionEditingMode.ViewPrescription, (prescription) =>
      this.startEditing(prescription, ItemStatus.ReadOnly, false),
    );
  }

  /** What is invoiced can't change, so a duplicate then takes over what remains. Missing levels are requested. */
  editPrescription(
    prescriptionOrId: Prescription | string,
    levels?: Levels | null,
    validateOrOnTerminated?: boolean | OnPrescribed,
    onTerminated?: OnPrescribed,
  ): void {
    if (!prescriptionOrId) {
      throw new ArgumentException("L'id de la prescription ou la prescription à modifier doit être spécifiée.");
    }
    // A prescription that was never saved may have no id; there is then nothing to ask the server
    // about.
    const id = typeof prescriptionOrId === "string" ? prescriptionOrId : prescriptionOrId.Id;
    const validate = validateOrOnTerminated === true;
    // A function in third place is the callback and the fourth argument is ignored; validation is
    // then off.
    this._initTerminateCallBack(typeof validateOrOnTerminated === "function" ? validateOrOnTerminated : onTerminated);
    // One invoiced treatment is enough to send the whole prescription to the duplicate: with
    // levels FullEditable for T1 and Invoiced for T2, neither is edited in the original.
    const edit = (known: Levels) =>
      known.some(({ EditableLevel }) => EditableLevel === eTreatmentEditableLevel.Invoiced)
        ? this.editDuplicate(id, validate)
        : this.editOriginal(prescriptionOrId, known, validate);
    // An empty list is a given list and prevents the request. Without an id the levels become
    // empty too, so a prescription with treatments then passes only in the partner's state.
    if (levels || !id) edit(levels ?? []);
    else getTreatmentsEditableLevel(id, (read) => (read ? edit(read) : this.refuseStart()));
  }

  /**
   * Writes the levels on the treatments of the prescription it is given. It throws on a treatment
   * without an entry, which `editOriginal` turns into a refused start.
   */
  setTreatmentsEditableLevel(prescription: Prescription, levels: Levels): void {
    // What the partner billing service has just created has no levels yet.
    const isFromPartner = prescription.State === ePrescriptionState.NewFromSketApplication;
    for (const treatment of prescription.Treatments) {
      const entry = singleOrDefault(levels, null, ({ TreatmentId }) => TreatmentId === treatment.Id);
      if (!entry && !isFromPartner) {
        throw new InvalidOperationException(`Le traitement ${treatment.Id} n'a pas de niveau d'éditablité défini !`);
      }
      // The default is reached only for a partner's prescription, since others have thrown above;
      // an entry that does exist wins there too.
      treatment.editableLevel = entry?.EditableLevel ?? eTreatmentEditableLevel.FullEditable;
    }
  }

  copyPrescription(id: string, onTerminated: OnPrescribed, editingMode: ePrescriptionEditingMode): void {
    if (!id) throw new ArgumentException("L'id de la prescription à copier doit être spécifiée.");
    this._initTerminateCallBack(onTerminated);
    // A success without a copy counts as a failure. The copy starts with status None and no
    // validation, hence in the plain creating mode.
    const onLoaded = (success: boolean, copy?: Prescription | null) =>
      success && copy ? this.startEditing(copy, ItemStatus.None, false) : this.refuseStart();
    getPrescriptionToCopy(id, onLoaded, editingMode);
  }

  /** Enters a prescription for a beneficiary from a portable reader, whose unloading page gives its own notices. */
  treatTlaContext(beneficiary: TlaBeneficiaryCache, callback: (success: boolean) => void): void {
    const context = newContext(InvoiceStepMode.CreatingPrescription);
    context.tlaBeneficiaryCache = beneficiary;
    // Replaces the usual end for this instance: one page is closed however many steps were shown,
    // and the notice and the prescription are dropped. `endRun` has already stopped the run when
    // it gets here, which keeps the callback to one call.
    this.terminate = (success) => closePages(1, () => callback(success));
    this.startForPatient(context, beneficiary.linkedPatient);
  }

  /** A run of one step, in which the user corrects the complementary of an invoice. */
  startEditAmcSupport(
    invoice: Invoice,
    callback: (success: boolean, newSupport: Support, oldSupport: Support) => void,
  ): void {
    // Remembered before the screen opens, since the step works on the invoice itself; both values
    // are put back unless the correction succeeds.
    const { AmcSupport = null, AmcSupportId = null } = invoice;
    // This failure report is the default from the start, so a cancel or a failed check before the
    // first step also restores the invoice and answers the caller.
    this.reportCorrection = () => {
      // The screen has put on the invoice what was typed.
      Object.assign(invoice, { AmcSupport, AmcSupportId });
      callback(false, null, null);
    };
    const editingFinished = (success: boolean, oldSupport?: Support) => {
      // A late answer of the step must not replace the report or end the run again.
      if (!this.acceptsMoves()) return;
      if (success) {
        // The corrected complementary is tied to the compulsory support of the same invoice; there
        // may be none left to tie.
        invoice.AmcSupport?.setAmoSupport(invoice.AmoSupport);
        // Replaces the restoring report, so the invoice keeps what was typed and the caller gets
        // the new and the old support.
        this.reportCorrection = () => callback(true, invoice.AmcSupport ?? null, oldSupport ?? null);
      }
      // True even when the step failed: the caller learns the outcome from the report, which in
      // that case is still the restoring one.
      this.endRun(true);
    };
    const context = newContext(InvoiceStepMode.EditingAmcSupport);
    // An invoice without a complementary counts as None, so an action can be derived for it as
    // well.
    const source = invoice.AmcSupport?.RightsSupportType ?? RightsSupportType.None;
    context.amcSupportAction = RightsSupportTypeHelper.toAmcSupportAction(source);
    this.start(new InvoiceStepSelectAmcDatas(invoice, editingFinished), context);
  }

  override endRun(success: boolean, prescription?: Prescription | null, notice?: string | null): void {
    const report = this.reportCorrection;
    // Cleared before the run is ended, so that a second call, even one made from within the first,
    // finds nothing to report.
    this.reportCorrection = null;
    super.endRun(success, prescription, notice);
    // Comes after the base class has done its part, and also where that returned early because the
    // run was already over: the AMC phase would otherwise wait on.
    report?.();
  }

  /**
   * Takes a context alone, or a first step with its context; the number of arguments tells them
   * apart. Without a context an empty one is made.
   */
  start(...args: [context?: InvoiceStepContext] | [first: InvoiceStepJumper, context: InvoiceStepContext]): void {
    const context = (args.length === 2 ? args[1] : args[0]) ?? new InvoiceStepContext();
    // Must precede `startCore`, which reads the mode from it, and the first push, which hands it
    // to the step.
    this._invoiceStepContext = context;
    // The context chooses the first step from what it holds, so the patient or the prescription
    // must be in it by now.
    const first = args.length === 2 ? args[0] : context.getStartingJumper();
    // Only begun here; the start doesn't wait for the rates.
    AmoRateGettingContext.startSingletonLoading();
    // A web page starts its first step at once while the tables load in the background.
    if (globals.KelmConfig.isInHtml) {
      TreatmentEditingContext.startSingletonLoading();
      this.startCore(first);
      return;
    }
    // A phone begins with the summary, which needs the tables. After a failure a later step loads them again.
    context.loadTreatmentEditingContext(() => this.startCore(first));
  }

  startCore(first: InvoiceStepJumper): void {
    // A consultation enters nothing and skips the check. In the other modes a failed check ends
    // the run with `endRun`, as the context is already in place.
    if (this._invoiceStepContext.invoiceStepMode === InvoiceStepMode.ConsultingPrescription) this.pushJumper(first);
    else this.verifyBeforeStart((success) => (success ? this.pushJumper(first) : this.endRun(false)));
  }

  private startForPatient(context: InvoiceStepContext, patientOrId: Patient | string | null | undefined): void {
    // An id is loaded first and the method calls itself with the record. An empty string isn't an
    // id and falls through to a start without a patient.
    if (patientOrId && typeof patientOrId === "string") {
      loadPatientAndVitaleCardDatas(patientOrId, (result) =>
        result.isSuccess() ? this.startForPatient(context, result.Data) : result.showError(() => this.refuseStart()),
      );
      return;
    }
    // Without a known patient the context is left as it is, and the run opens with the choice of
    // one.
    if (patientOrId && typeof patientOrId === "object") context.setKnownPatient(toObservable(patientOrId));
    this.start(context);
  }

  private editOriginal(prescriptionOrId: Prescription | string, levels: Levels, validate: boolean): void {
    this.load(prescriptionOrId, ePrescriptionEditingMode.EditPrescription, (prescription, status) => {
      // Only the levels are guarded. An error thrown while the run starts isn't caught here, so it
      // can't be mistaken for a refusal.
      try {
        this.setTreatmentsEditableLevel(prescription, levels);
      } catch (error) {
        logError(error);
        return this.refuseStart();
      }
      // The status read from the server is passed on: ReadOnly turns the requested editing into a
      // consultation.
      this.startEditing(prescription, status, validate);
    });
  }

  private editDuplicate(id: string | null, validate: boolean): void {
    // Reached when a caller gives invoiced levels for a prescription that has no id.
    if (!id) throw new ArgumentException("L'id de la prescription à dupliquer doit être spécifiée.");
    getPrescriptionToDuplicate(id, (success, info) => {
      // A success may come without anything left to duplicate, and that refuses the start like a
      // failure.
      const duplicate = success ? info?.prescriptionToDuplicate : null;
      if (duplicate) this.startEditing(duplicate, ItemStatus.None, validate);
      else this.refuseStart();
    });
  }

  private load(
    prescriptionOrId: Prescription | string,
    EditingMode: ePrescriptionEditingMode,
    onLoaded: (prescription: Prescription, status: ItemStatus) => void,
  ): void {
    // A record in hand is used as it is: the server isn't asked, the editing mode plays no part
    // and the status is None.
    if (typeof prescriptionOrId !== "string") {
      onLoaded(prescriptionOrId, ItemStatus.None);
      return;
    }
    const info = { EditingMode, PrescriptionId: prescriptionOrId };
    getPrescriptionToEdit(info, (success, prescription, status) =>
      success && prescription ? onLoaded(prescription, status ?? ItemStatus.None) : this.refuseStart(),
    );
  }

  private startEditing(prescription: Prescription, status: ItemStatus, validate: boolean): void {
    const { ConsultingPrescription, CreatingPrescription, CreatingPrescriptionWithValidation } = InvoiceStepMode;
    const editing = validate ? CreatingPrescriptionWithValidation : CreatingPrescription;
    // ReadOnly outweighs validation. With validate true, status None gives
    // CreatingPrescriptionWithValidation, and ReadOnly still gives ConsultingPrescription.
    const context = newContext(status === ItemStatus.ReadOnly ? ConsultingPrescription : editing);
    context.setPrescription(toObservable(prescription));
    this.start(context);
  }

  /** There is no run to end yet. */
  protected refuseStart(): void {
    // Calls the starter directly instead of through `endRun`, which closes pages and reads a
    // context that isn't set yet. Nothing is marked as ended, so the wizard can be started
    // afterwards.
    this._terminateCallBack?.(false);
  }
}

function newContext(mode: InvoiceStepMode): InvoiceStepContext {
  const context = new InvoiceStepContext();
  // Set at once because `start` and `startCore` decide by the mode.
  context.invoiceStepMode = mode;
  return context;
}
