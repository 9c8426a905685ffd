import { PageControllerMode } from "../../../codes/dialogs/PageControllerMode.js";
import { ArgumentException } from "../../../foundation/exceptions/ArgumentException.js";
import { InvalidEnumException } from "../../../foundation/exceptions/InvalidEnumException.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { toObservable } from "../../../foundation/model/Observable.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { keepAgreements } from "../../../records/prescriptions/treatments/keepAgreements.js";
import { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";
import { engine } from "../../../shared.js";
import type { TreatmentJPCModel } from "../../../wizard/steps/treatment/TreatmentJPCModel.js";
import { TreatmentEditingContext } from "../../referenceData/TreatmentEditingContext.js";
import type { InvoiceStepContext } from "./InvoiceStepContext.js";

/** A failure has been shown by the time of the callback. */
export function loadTreatmentEditingContext(this: InvoiceStepContext, callback: (success: boolean) => void): void {
  TreatmentEditingContext.waitOnSingletonLoading((success, context) => {
    if (success) this.treatmentEditingContext = context;
    callback(success);
  });
}

/** `Editing` works on a copy of a treatment, or of the one at an index; any other mode on a new treatment. */
export function buildTreatmentEditingModel(
  this: InvoiceStepContext,
  treatmentOrIndex: Treatment | number | null,
  mode: PageControllerMode,
): TreatmentJPCModel {
  const prescription = this.currentTreatment;
  const treatment =
    mode === PageControllerMode.Editing
      ? toObservable(buildWithProperties(findTreatment(this, treatmentOrIndex), Treatment))
      : engine.TreatmentJPCModel.buildNewTreatment(prescription, this.treatmentEditingContext?.hpExecutes ?? []);
  this.currentTreatmentEditingModel = new engine.TreatmentJPCModel(this, prescription, treatment, mode);
  return this.currentTreatmentEditingModel;
}

/**
 * Validates the edited treatment and puts it into the prescription: at the end, or when `Editing` at the index.
 * A question of the validation is a failure at first, and its answer may bring a success after it.
 */
export function saveTreatment(
  this: InvoiceStepContext,
  mode: PageControllerMode,
  callback: (success: boolean) => void,
  index: number | null = null,
): void {
  const model = this.currentTreatmentEditingModel;
  if (!model) throw new InvalidOperationException("Aucun traitement n'est en cours de saisie.");
  model.validateInputs((result) => {
    // Validated again or given up while the server was asked, it is stored already, or no more wanted.
    if (model !== this.currentTreatmentEditingModel) return;
    if (result.success) store(this, model, mode, index);
    else result.showInvalidMsgBox();
    callback(result.success);
  });
}

export function cancelTreatment(this: InvoiceStepContext): void {
  this.currentTreatmentEditingModel = null;
}

/** The validation has set the increases and the intervals. Computed again, these would lose their stamps and the deleted ones. */
function store(
  context: InvoiceStepContext,
  model: TreatmentJPCModel,
  mode: PageControllerMode,
  index: number | null,
): void {
  const { treatment } = model;
  model.updateCareBeginHp();

  const { Treatments } = context.currentTreatment;
  if (mode === PageControllerMode.Unknown) Treatments.push(treatment);
  else if (mode !== PageControllerMode.Editing) throw new InvalidEnumException(PageControllerMode, mode);
  else {
    const original = findTreatment(context, index);
    keepAgreements(original, treatment);
    Treatments.splice(Treatments.indexOf(original), 1, treatment);
  }
  context.currentTreatmentEditingModel = null;
}

function findTreatment(context: InvoiceStepContext, treatmentOrIndex: Treatment | number | null): Treatment {
  const { Treatments } = context.currentTreatment;
  const treatment = typeof treatmentOrIndex === "number" ? Treatments[treatmentOrIndex] : treatmentOrIndex;
  if (!treatment) throw new ArgumentException("Le traitement à modifier n'existe pas dans la prescription.");
  return treatment;
}
