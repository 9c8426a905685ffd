import { NotImplementedException } from "../../../foundation/exceptions/NotImplementedException.js";
import type { TreatmentCareAgreementAsking } from "../../../invoicing/contexts/wizardRun/TreatmentCareAgreementAsking.js";
import { runSteps, type Step, type ValidateCallback } from "../../../services/popups/inputsValidation.js";
import { InvoiceStepContextJPCModel } from "../models/InvoiceStepContextJPCModel.js";

/** The requests for a prior agreement that a prescription's acts need. The agreements stay on their acts. */
export class TreatmentCareAgreementModel extends InvoiceStepContextJPCModel {
  static readonly properties = { items: "items", current: "current", listVisible: "listVisible" } as const;

  items: TreatmentCareAgreementAsking[] = this.context.extractTreatmentCareAgreements();
  current: TreatmentCareAgreementAsking | null = this.items[0] ?? null;
  listVisible = this.items.length > 1;

  currentPrescriptionIsNew(): boolean {
    return this.context.currentTreatment.isNew();
  }

  changeCurrentTreatmentAgreement(index: number): void {
    this.current = this.items[index] ?? null;
  }

  saveTreatmentAgreement(index: number): void {
    if (this.current) this.items[index] = this.current;
  }

  /** A web page's list tells which entry the user has selected. */
  onChanged(this: TreatmentCareAgreementModel, selected: TreatmentCareAgreementAsking): void {
    this.set("current", selected);
  }

  /** That list has been filled. */
  onDataBound(list: { select(index: number): void }): void {
    list.select(0);
  }

  isSavingInputsWithoutValidationAllowed(): boolean {
    return false;
  }

  saveInputsWithoutValidation(): never {
    throw new NotImplementedException();
  }

  /** All of them, not only the one on screen. */
  override validateInputs(callback: ValidateCallback): void {
    const steps = Array.from(
      this.items,
      (item): Step =>
        (report) =>
          item.validateInputs(report),
    );
    runSteps(steps, callback);
  }
}
