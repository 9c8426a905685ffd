/*
 * Edits one treatment apart from the prescription and stores it there once it is valid.
 * `getEditingModel` builds the working model at its first use, and the view, the update, the
 * validation and the storing then share it. A refusal replaces it with a new one made from the
 * prescription's own treatment. The working model isn't reset after the final callback, so an
 * instance is meant for one opening of the view.
 */
import { PageControllerMode } from "../../../codes/dialogs/PageControllerMode.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { singleOrDefault } from "../../../foundation/lists/elements.js";
import * as Strings from "../../../foundation/texts/Strings.js";
import type { InvoiceStepContext } from "../../../invoicing/contexts/wizardRun/InvoiceStepContext.js";
import { keepAgreements } from "../../../records/prescriptions/treatments/keepAgreements.js";
import type { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";
import type { TreatmentJPCModel } from "../../../wizard/steps/treatment/TreatmentJPCModel.js";
import { type Answer, type ShowOptions, ShowPWCommand } from "./ShowPWCommand.js";
import { type TreatmentData, updateTreatment } from "./treatmentAnswer.js";
import { describeTreatment, type TreatmentView } from "./treatmentData.js";

type Options = ShowOptions<InvoiceStepContext, TreatmentData>;

/** The view of one treatment, or without an identifier of a new one. Only a valid copy enters the prescription. */
export class ShowPWEditTreatment extends ShowPWCommand<InvoiceStepContext, TreatmentView, TreatmentData> {
  private readonly isCreation: boolean;
  /** The prescription's own treatment. */
  private original: Treatment | null = null;
  /**
   * Unset until the first use, and for a moment after a refusal, which makes `getEditingModel`
   * build afresh.
   */
  private editing?: TreatmentJPCModel;

  constructor(private readonly id: string | null | undefined) {
    super();
    // Null, undefined and blank all mean a creation: " " opens "PW_CreateTreatment".
    this.isCreation = Strings.isNullOrWhiteSpace(id);
  }

  getUiType(): string {
    return this.isCreation ? "PW_CreateTreatment" : "PW_EditTreatment";
  }

  buildViewModel(context: InvoiceStepContext): TreatmentView {
    return describeTreatment(this.getEditingModel(context));
  }

  updateModel(context: InvoiceStepContext, data: TreatmentData): void {
    updateTreatment(this.getEditingModel(context), data);
  }

  /** With a new copy: the old one has lost the agreements of acts that were replaced, and holds those that were added. */
  protected override prepareRestore(context: InvoiceStepContext, shown: TreatmentView): () => void {
    return () => {
      this.editing = undefined;
      // The rebuilt treatment takes the identifier that the host already knows, so that the view
      // shown again is the same as before.
      this.getEditingModel(context).treatment.Id = shown.id;
    };
  }

  protected override checkAnswer(answer: Answer<TreatmentData>): void {
    // The general check goes first, so that an unknown action is reported as such. What is thrown
    // here brings the view back instead of ending the step.
    super.checkAnswer(answer);
    if (answer.action !== "Delete" || !this.isCreation) return;
    throw new InvalidOperationException(
      "Impossible de supprimer le traitement en cas de création. Utilisez de préférence la l'action Back",
    );
  }

  /**
   * Validates the working model and not the prescription, which doesn't hold the changes yet. On a
   * refusal the callback is handed to the message box, not called here.
   */
  protected override validateUi({ model: context }: Options, callback: (isValid: boolean) => void): void {
    const model = this.getEditingModel(context);
    model.validateInputs((result) => (result.success ? callback(true) : result.showInvalidMsgBox(callback)));
  }

  protected override callCallbackOnDisplayed(options: Options, answer: Answer<TreatmentData>): void {
    const { original } = this;
    // Stores before the callback, so that whatever the callback shows next already contains the
    // treatment. "Back" passes through here too and leaves the prescription as it was.
    if (answer.action === "Validate") this.store(options.model);
    if (answer.action === "Delete" && original) {
      // Flags the prescription's own treatment, not the working one, and leaves it in the list.
      original.flagAsDeleted();
      for (const interval of original.TreatmentIntervals) interval.isDeleted = true;
    }
    options.callback(answer);
  }

  private getEditingModel(context: InvoiceStepContext): TreatmentJPCModel {
    if (this.editing) return this.editing;
    // Looked up before the model is built: if the search throws, `editing` stays unset and no
    // half-made model is reused.
    this.original = this.isCreation ? null : this.findTreatment(context);
    const mode = this.isCreation ? PageControllerMode.Unknown : PageControllerMode.Editing;
    this.editing = context.buildTreatmentEditingModel(this.original, mode);
    return this.editing;
  }

  private findTreatment({ currentTreatment }: InvoiceStepContext): Treatment {
    const treatment = singleOrDefault(currentTreatment.Treatments, null, ({ Id }) => Id === this.id);
    if (treatment) return treatment;
    throw new InvalidOperationException(`Impossible de retrouver le Treatment pour l'identifiant « ${this.id} »`);
  }

  private store(context: InvoiceStepContext): void {
    const { treatment } = this.getEditingModel(context);
    const { Treatments } = context.currentTreatment;
    if (this.original) {
      keepAgreements(this.original, treatment);
      // Replaces in place to keep the order: editing B in [A, B, C] finds index 1 and gives [A,
      // edited B, C]. A new treatment goes to the end.
      Treatments.splice(Treatments.indexOf(this.original), 1, treatment);
    } else Treatments.push(treatment);
  }
}
