/*
 * Turns the choices on what to invoice into a query and leaves it in the shared context.
 * initPatient has to run first, as the model is built from its summary. With a preset the step
 * shows no screen and initContextNoUi fills the model; otherwise the user does. validateUiInput
 * writes the query once the input is valid.
 */
import { InvoiceStep } from "../../../codes/prescriptions/InvoiceStep.js";
import { ArgumentNullException } from "../../../foundation/exceptions/ArgumentNullException.js";
import type { DateRange } from "../../../foundation/objects/DateRange.js";
import { required } from "../../../foundation/objects/required.js";
import type { InvoicablePrescriptionSummaryInfo } from "../../../invoicing/referenceData/summaries/InvoicablePrescriptionSummaryInfo.js";
import type { Patient } from "../../../records/people/patients/Patient.js";
import { InvoicingInvoiceStepJumper } from "../jumpers/InvoicingInvoiceStepJumper.js";
import type { InvoicingInitUiModel } from "./InvoicingEntryModel.js";
import { InvoicingEntryModel } from "./InvoicingEntryModel.js";
import type { HpExecuteChoice } from "./InvoicingHpExecuteOptions.js";

/** The step that settles what an invoicing covers, and leaves the query for the server in the run's context. */
export class InvoicingEntryJumper extends InvoicingInvoiceStepJumper<InvoicingEntryModel> {
  override lateBinding = true;
  private _patient: Patient | null = null;
  private _summary: InvoicablePrescriptionSummaryInfo | null = null;

  constructor(
    private readonly _initUiModel: InvoicingInitUiModel | null = null,
    private readonly _options: HpExecuteChoice | null = null,
  ) {
    super();
  }

  /** Before the step is pushed. */
  initPatient(patient: Patient | null | undefined, summary: InvoicablePrescriptionSummaryInfo): void {
    this._patient = patient ?? null;
    this._summary = summary;
  }

  getStep(): InvoiceStep {
    return InvoiceStep.InvoicingEntry;
  }

  isUiJumper(): boolean {
    return !this._initUiModel;
  }

  _getModel(): InvoicingEntryModel {
    // Without initPatient there is no summary to build from, whereas a missing patient is
    // accepted.
    if (!this._summary) throw new ArgumentNullException("_invoicablePrescriptionSummaryInfo");
    return new InvoicingEntryModel(this._patient, this._summary, this._initUiModel, this._options);
  }

  /** One limit serves many patients, so it is brought into this one's period of care. */
  override initContextNoUi(model: InvoicingEntryModel, callback: (model: InvoicingEntryModel) => void): void {
    const preset = required(model, "initUiModel");
    preset.fillTheModel(model);
    const period = model.invoicablePrescriptionSummaryInfo.getCarePeriodDateRange();
    // After fillTheModel, so this limit wins over one it may have set. A preset without a date
    // leaves null, not the model's default.
    model.invoicingLimitDate = preset.untilDate && keepWithin(preset.untilDate, period);
    callback(model);
  }

  override validateUiInput(model: InvoicingEntryModel, callback: (success: boolean) => void): void {
    // The query needs the secure type that a valid input leaves in the model, and is in place
    // before the callback goes on.
    super.validateUiInput(model, (isValid) => {
      if (isValid)
        this._invoiceStepContext.invoicingPrescriptionSummaryInfo = model.buildInvoicingPrescriptionSummaryInfo();
      callback(isValid);
    });
  }
}

function keepWithin(date: Date, period: DateRange): Date {
  // For care from 01/03 to 20/03, a limit of 31/03 becomes 20/03, one of 15/02 becomes 01/03 and
  // 10/03 stays. A side without a bound doesn't restrict.
  if (period.max && date >= period.max) return period.max;
  return period.min && date <= period.min ? period.min : date;
}
