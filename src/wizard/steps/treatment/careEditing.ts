import { PageControllerMode } from "../../../codes/dialogs/PageControllerMode.js";
import { ArgumentException } from "../../../foundation/exceptions/ArgumentException.js";
import { InvalidEnumException } from "../../../foundation/exceptions/InvalidEnumException.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { toObservable } from "../../../foundation/model/Observable.js";
import { addProperties, buildWithProperties } from "../../../foundation/model/Prototype.js";
import type { ObservableObject } from "../../../platform/ObservableObject.js";
import { ManyTreatmentCare } from "../../../records/prescriptions/cares/ManyTreatmentCare.js";
import type { TreatmentCare } from "../../../records/prescriptions/cares/TreatmentCare.js";
import type { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";
import { ManyTreatmentCareJPCModel } from "../cares/ManyTreatmentCareJPCModel.js";
import type { TreatmentJPCModel } from "./TreatmentJPCModel.js";

// The acts of a treatment are edited one at a time, each in a model of its own.

type Model = TreatmentJPCModel;

/** A new act at the hour of those before it, in no list yet. */
export function buildNewManyTreatmentCare(this: Model): ManyTreatmentCare & ObservableObject {
  return ManyTreatmentCare.buildNewManyTreatmentCare(
    this.treatment,
    this.prescription,
    this.context.treatmentEditingContext,
  );
}

export const buildTreatmentCare = buildNewManyTreatmentCare;

/** Over a copy of the act, or over a new one. The caller stores the result. */
export function buildNewTreatmentCareEditingModel(
  this: Model,
  care: TreatmentCare | null | undefined,
  mode: PageControllerMode,
): ManyTreatmentCareJPCModel {
  const edited = care ? toObservable(buildWithProperties(care, ManyTreatmentCare)) : this.buildTreatmentCare();
  return new ManyTreatmentCareJPCModel(this.context, this.treatment, this.prescription, edited, mode);
}

/** `Editing` works on a copy of an act, or of the one at an index; any other mode on a new act. */
export function buildTreatmentCareEditingModel(
  this: Model,
  careOrIndex: TreatmentCare | number | null,
  mode: PageControllerMode,
): ManyTreatmentCareJPCModel {
  const care = mode === PageControllerMode.Editing ? findCare(this.treatment, careOrIndex) : null;
  this.currentTCEditingModel = this.buildNewTreatmentCareEditingModel(care, mode);
  return this.currentTCEditingModel;
}

/**
 * Validates that act and puts it into the treatment: at the end, or when `Editing` onto the one at the index.
 * A question of the validation is a failure at first, and its answer may bring a success after it.
 */
export function saveTreatmentCare(
  this: Model,
  mode: PageControllerMode,
  callback: (success: boolean) => void,
  index: number | null = null,
): void {
  const model = this.currentTCEditingModel;
  if (!model) throw new InvalidOperationException("Aucun acte n'est en cours de saisie.");
  model.validateInputs((result) => {
    if (result.success) {
      store(this.treatment, model.treatmentCare, mode, index);
      this.currentTCEditingModel = null;
    } else result.showInvalidMsgBox();
    callback(result.success);
  });
}

/** An edited act stays the same object, and so keeps its place in a grid. */
function store(treatment: Treatment, care: TreatmentCare, mode: PageControllerMode, index: number | null): void {
  if (mode === PageControllerMode.Editing) addProperties(care, findCare(treatment, index));
  else if (mode !== PageControllerMode.Unknown) throw new InvalidEnumException(PageControllerMode, mode);
  else {
    care.LineNumber = treatment.TreatmentCares.length + 1;
    treatment.TreatmentCares.push(care);
  }
  treatment.splitCares();
}

function findCare({ TreatmentCares }: Treatment, careOrIndex: TreatmentCare | number | null): TreatmentCare {
  const care = typeof careOrIndex === "number" ? TreatmentCares[careOrIndex] : careOrIndex;
  if (!care) throw new ArgumentException("L'acte à modifier n'existe pas dans le traitement.");
  return care;
}
