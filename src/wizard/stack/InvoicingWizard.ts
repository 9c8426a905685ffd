/*
 * Asks the server which planned appointments can be invoiced for a patient, a prescription or a
 * limit date, and takes one of three ways from the answer. Invoicable appointments open the entry
 * step on a fresh run context. Others that remain lead to the question whether to archive them,
 * and with nothing left a new invoice is offered if the patient is known. The query built at the
 * start also serves the archiving request and the messages. The ways without an entry step end
 * through `abort`, which reaches the starter through the callback wrapped in `start`.
 */
import { InvoiceStepMode } from "../../codes/prescriptions/InvoiceStepMode.js";
import { PrescriptionQueryReason } from "../../codes/prescriptions/PrescriptionQueryReason.js";
import { endOfDay } from "../../foundation/dates/arithmetic.js";
import * as Dates from "../../foundation/dates/Dates.js";
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { Exception } from "../../foundation/exceptions/Exception.js";
import { InvalidOperationException } from "../../foundation/exceptions/InvalidOperationException.js";
import { NotImplementedException } from "../../foundation/exceptions/NotImplementedException.js";
import { DialogResult } from "../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../foundation/messages/MessageBoxIcon.js";
import { toObservable } from "../../foundation/model/Observable.js";
import { InvoiceStepContext } from "../../invoicing/contexts/wizardRun/InvoiceStepContext.js";
import { retrieveInvoicablePrescriptionSummaryInfos } from "../../invoicing/helpers/requests/invoiceFetching.js";
import type { InvoicablePrescriptionSummaryInfo } from "../../invoicing/referenceData/summaries/InvoicablePrescriptionSummaryInfo.js";
import type { Invoice } from "../../records/invoices/invoice/Invoice.js";
import type { Patient } from "../../records/people/patients/Patient.js";
import { Prescription } from "../../records/prescriptions/prescription/Prescription.js";
import { engine, globals } from "../../shared.js";
import { InvoicingEntryJumper } from "../steps/invoices/InvoicingEntryJumper.js";
import type { InvoicingInitUiModel } from "../steps/invoices/InvoicingEntryModel.js";
import type { HpExecuteChoice } from "../steps/invoices/InvoicingHpExecuteOptions.js";
import { InvoicingPrescriptionSummaryInfo } from "../workflows/queries/InvoicingPrescriptionSummaryInfo.js";
import { InvoiceStepJumperUiManager, type TerminateCallback } from "./InvoiceStepJumperUiManager.js";
import { describeNoRdv, describeRemainingRdvs } from "./nothingToInvoice.js";

/** A patient or a prescription; with only a limit date, all patients. */
interface InvoicingOptions {
  TerminateCallback?: TerminateCallback<Invoice[]> | null;
  Patient?: Patient | null;
  Prescription?: Prescription | null;
  /**
   * Required when neither a patient nor a prescription is given.
   */
  InvoicingLimitDate?: Date | null;
  /** With it, the entry step runs without its screen. */
  InitUiModel?: InvoicingInitUiModel | null;
  /**
   * Narrows the query to the chosen professionals and tells the run whether it is part of a mass
   * invoicing. It has no effect on a run for a prescription.
   */
  InvoicingHpExecuteOptions?: (HpExecuteChoice & { isInMassInvoicingMode: boolean }) | null;
}

type Query = InvoicingPrescriptionSummaryInfo;

/** Invoices appointments that are planned already. Its starter is called back once, or again for a success after a stop. */
export class InvoicingWizard extends InvoiceStepJumperUiManager {
  /**
   * A patient and a prescription exclude each other. The checks throw before the callback is set
   * up, so a start with wrong options gives an exception and no call to the starter.
   */
  start(given: InvoicingOptions): void {
    const { Patient: patient, Prescription: prescription, InvoicingLimitDate } = given;
    if (patient && prescription) {
      throw new Exception("Impossible de lancer la facturation pour un Patient et une Prescription en même temps.");
    }
    if (!patient && !prescription && Dates.isNullOrEmpty(InvoicingLimitDate)) throw new NotImplementedException();
    // A stop leaves the screens: closing them is no second end, but the user may still save the invoices from there.
    let hasStopped = false;
    this._initTerminateCallBack<Invoice[]>((success, ...invoices) => {
      // After a first false, a second one is dropped but a true still passes with its invoices. A
      // false that follows a true is dropped as well.
      if (success || !hasStopped) given.TerminateCallback?.(success, ...invoices);
      hasStopped = true;
    });
    // A run for a prescription keeps nothing but these two options, so it shows the entry screen
    // and doesn't filter by professional. Other runs keep all that was given.
    const options = prescription ? { Prescription: prescription, InvoicingLimitDate } : given;
    this.verifyBeforeStart((success) => (success ? this.requestSummary(options) : this.abort(false)));
  }

  private requestSummary(options: InvoicingOptions): void {
    const query = buildQuery(options);
    // Only the first two entries matter: a second one is an error, and an empty list leaves
    // `summary` undefined, which ends in the offer of a new invoice.
    const onSummaries = ([summary, another]: InvoicablePrescriptionSummaryInfo[]) => {
      if (another) {
        // The run ends before the throw, as the exception alone wouldn't call the starter back.
        this.abort(false);
        throw new InvalidOperationException(
          "Il ne peut pas exister plusieurs sommaires de facturation pour un Patient ou une Prescription",
        );
      }
      // Invoicable appointments come first: while there are some, the user isn't asked about those
      // that can't be invoiced.
      if (summary?.hasInvoicableRdvs()) return this.startEntry(options, summary);
      const question = summary && describeRemainingRdvs(summary);
      if (question) this.offerArchiving(query, question);
      else this.offerNewInvoice(query, options);
    };
    retrieveInvoicablePrescriptionSummaryInfos(query, onSummaries, (result) =>
      result.showError(() => this.abort(false)),
    );
  }

  private startEntry(options: InvoicingOptions, summary: InvoicablePrescriptionSummaryInfo): void {
    // The server's answer may lack it, and care that is corrected during the run isn't due beyond it.
    if (Dates.isNullOrEmpty(summary.InvoicingLimitDate)) summary.InvoicingLimitDate = options.InvoicingLimitDate;
    const entry = new InvoicingEntryJumper(options.InitUiModel, options.InvoicingHpExecuteOptions);
    entry.initPatient(options.Patient, summary);
    const context = new InvoiceStepContext();
    context.invoiceStepMode = InvoiceStepMode.InvoicingExistingPrescription;
    context.invoicingLimitDate = summary.InvoicingLimitDate;
    context.isInMassInvoicingMode = options.InvoicingHpExecuteOptions?.isInMassInvoicingMode ?? false;
    // These prescriptions are mere placeholders that carry an id and nothing else from the server,
    // so later code can't count on their other fields here.
    context.treatments = summary
      .getPrescriptionIds()
      .map((Id) => toObservable(Object.assign(new Prescription(), { Id })));
    // The context must be in place before the push, or the entry step could meet the run without
    // its mode and limit date.
    this._invoiceStepContext = context;
    this.pushJumper(entry);
  }

  private offerArchiving(query: Query, question: string): void {
    this.ask(question, "Aucun acte à facturer", () => {
      // The limit covers its whole day: 31 March at 10:00 is sent as 23:59:59.999 of that day.
      // Without a limit, null is sent.
      const limit = query.LimitDateTime;
      const params = {
        _prescriptionIds: query.PrescriptionIds,
        _patientId: query.PatientId,
        _limitDateTime: Dates.isNullOrEmpty(limit) ? null : endOfDay(limit),
      };
      const url = "Invoice/ChargedRemainingRdvsFromPrescriptions";
      globals.KelmTools.Ajax.getResultBase(
        { url, params, waitPopupMessage: "Chargement des informations..." },
        (result) =>
          result.isSuccess()
            ? this.abort(true, "La prescription a été archivée.")
            : result.showMessage(() => this.abort(false)),
      );
    });
  }

  private offerNewInvoice(query: Query, { Patient: patient, Prescription: prescription }: InvoicingOptions): void {
    const [message, title] = [describeNoRdv(query, patient), "Aucun rendez-vous à facturer"];
    // The prescription's patient stands in when the start names none. A run with only a limit date
    // has neither, so no new invoice is offered and the message just ends the run.
    const patientId = patient?.Id ?? prescription?.PatientId;
    if (!patientId) {
      showAndCallback(message, title, MessageBoxButtons.YesNo, MessageBoxIcon.Information, () => this.abort(false));
      return;
    }
    this.ask(`${message}\n\nDésirez-vous créer une nouvelle facture ?`, title, () => {
      // This run ends first, so its starter has heard of the end before the other wizard begins.
      this.abort(false);
      engine.Factory.build().getPrescriptionEditingWizard().startFacturation(null, patientId);
    });
  }

  /**
   * "No" ends the run here, while `onYes` has to end it by itself, at once or after its request.
   */
  private ask(question: string, title: string, onYes: () => void): void {
    const onAnswer = chooseBy<DialogResult, void>("KelmEnums.DialogResult", {
      [DialogResult.Yes]: onYes,
      [DialogResult.No]: () => this.abort(false),
    });
    showAndCallback(question, title, MessageBoxButtons.YesNo, MessageBoxIcon.Question, onAnswer);
  }
}

/** What the start doesn't give stays undefined, and doesn't travel. */
function buildQuery(options: InvoicingOptions): Query {
  const { Patient: patient, Prescription: prescription, InvoicingHpExecuteOptions: professionals } = options;
  const query = new InvoicingPrescriptionSummaryInfo(PrescriptionQueryReason.Invoicing);
  query.PatientId = patient?.Id;
  query.PrescriptionIds = prescription ? idsOf([prescription]) : undefined;
  query.LimitDateTime = options.InvoicingLimitDate ?? undefined;
  // No options leave the filter undefined, whereas options without a selection give an empty list.
  query.HpExecuteIds = professionals ? idsOf(professionals.selectedHpExecutes ?? []) : undefined;
  query.InvoicingHpExecuteMode = professionals?.invoicingHpExecuteMode;
  return query;
}

/**
 * Records without an id are dropped: ids "P" and null give ["P"].
 */
const idsOf = (records: readonly { Id: string | null }[]): string[] => records.flatMap(({ Id }) => Id ?? []);
