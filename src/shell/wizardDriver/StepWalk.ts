import { InvoiceStep } from "../../codes/prescriptions/InvoiceStep.js";
import { guarded, type Resume } from "../../foundation/exceptions/guarded.js";
import type { InvoiceStepAdmWizard } from "./InvoiceStepAdmWizard.js";

/**
 * "refused": the step on top failed its validation. "stopped": the route doesn't lead to the landing step, or the way
 * was barred. The user has seen the reason of a failure by then.
 */
export type WalkEnd = "arrived" | "refused" | "stopped";

type Done = (end: WalkEnd) => void;

/** Moves a wizard to a step, one screen at a time: back without validation, forward with it. */
export class StepWalk {
  /** The wizard calls it whenever another step is on top. */
  goOn = (): void => {};
  private hasGoneForward = false;

  constructor(
    private readonly wizard: InvoiceStepAdmWizard,
    private readonly landingStep: InvoiceStep,
  ) {}

  start(callback: Done): void {
    guarded<[WalkEnd]>(callback, ["stopped"], (done, resume) => {
      this.goOn = resume(() => this.move(done, resume));
      this.goOn();
    });
  }

  private move(done: Done, resume: Resume): void {
    const step = this.wizard.peekContext().jumper.getStep();
    if (step === this.landingStep) done("arrived");
    else if (step < this.landingStep) this.goForward(step, done, resume);
    // Having passed the landing step, the walk would go to and fro for ever.
    else if (this.hasGoneForward) done("stopped");
    else this.wizard.popJumper();
  }

  private goForward(step: InvoiceStep, done: Done, resume: Resume): void {
    const { wizard } = this;
    const context = wizard._invoiceStepContext;
    const { jumper, model, nextCallback } = wizard.peekContext();
    const isAtTreatments = step === InvoiceStep.EditTreatmentList;
    const leave = resume((isValid: boolean) => {
      if (!isValid) return done("refused");
      nextCallback();
      // The list holds the user back where kilometres lack a locality.
      if (isAtTreatments && wizard.peekJumper() === jumper) done("stopped");
    });
    const validate = resume((isLoaded: boolean) => {
      if (!isLoaded) done("stopped");
      else if (context.isPrescriptionEditing()) jumper.validateUiInput(model, leave);
      else leave(true);
    });
    this.hasGoneForward = true;
    // Without an agreement, what follows the treatments is the save.
    if (isAtTreatments && !context.currentTreatment.isTreatmentAgreementRequired()) done("stopped");
    // A step that fails to load the tables itself leads nowhere, and tells nobody.
    else context.loadTreatmentEditingContext(validate);
  }
}
