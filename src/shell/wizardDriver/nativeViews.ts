import { InvoiceStep } from "../../codes/prescriptions/InvoiceStep.js";
import { guardedStage } from "../../foundation/exceptions/guardedStage.js";
import { reportError } from "../../foundation/exceptions/reportError.js";
import { globals } from "../../shared.js";
import { routeSaveOrSecure } from "../../wizard/routing/endOfEntry.js";
import type { InvoiceStepAdmWizard } from "./InvoiceStepAdmWizard.js";
import type { Action, Answer } from "./views/ShowPWCommand.js";
import { type JumpTarget, ShowPWPrescriptionSummaryCommand } from "./views/ShowPWPrescriptionSummaryCommand.js";
import * as ShowUiTypeHelper from "./views/ShowUiTypeHelper.js";
import { findStepView } from "./views/stepViews.js";

// The host has one view to answer at a time, and can do nothing without one: every way out leads to the next.

type Wizard = InvoiceStepAdmWizard;

export function showNativePrescriptionSummary(this: Wizard, hasChanged: boolean): void {
  if (this.hasEnded()) return;
  if (this._invoiceStepContext.isPrescriptionOutdated) {
    // "Validate" would put the old copy in the place of the correction.
    this.stopInvoicing(null);
    return;
  }
  if (hasChanged) this.isOneNativeViewValidatedAtLeast = true;
  new ShowPWPrescriptionSummaryCommand(this.isOneNativeViewValidatedAtLeast).show({
    jumper: null,
    model: this._invoiceStepContext,
    callback: (answer) => treatSummaryAnswer(this, answer),
    onFailure: () => this.cancel(),
  });
}

/** Shows the view of the step on top; the identifier names its treatment or its agreement. */
export function showRequiredStep(this: Wizard, { id }: Pick<JumpTarget, "id">): void {
  const onAction = (action: Action) => this.treatCallbackAction(action);
  showStepOnTop(this, id, onAction, () => this.showNativePrescriptionSummary(false));
}

/** The step stays on top: the later ones are passed by a later jump, and the save validates everything. */
export function treatCallbackAction(this: Wizard, action: Action): void {
  if (action === "Jump" || action === "Cancel") ignore();
  else this.showNativePrescriptionSummary(action !== "Back");
}

/** The correction of an invoice's complementary is a run of one view, for whose end the AMC phase waits. */
export function showAmcCorrection(this: Wizard): void {
  const giveUp = () => this.cancel();
  const onAction = (action: Action) => (action === "Validate" ? this.peekContext().nextCallback() : giveUp());
  showStepOnTop(this, null, onAction, giveUp);
}

function showStepOnTop(
  wizard: Wizard,
  id: JumpTarget["id"],
  onAction: (action: Action) => void,
  onFailure: () => void,
): void {
  const { jumper, model } = wizard.peekContext();
  guardedStage<[ReturnType<typeof findStepView>]>(
    (done) => done(findStepView(jumper.getStep(), model, id)),
    (show) => show({ jumper, callback: ({ action }) => onAction(action), onFailure }),
    onFailure,
  );
}

function treatSummaryAnswer(wizard: Wizard, { action, data }: Answer<JumpTarget>): void {
  if (wizard.hasEnded()) return;
  if (action === "Validate") save(wizard);
  else if (action === "Jump" && data) jump(wizard, data);
  else ignore();
}

function jump(wizard: Wizard, target: JumpTarget): void {
  globals.tracer.log(`Treat native response. Native required view « ${target.view} » to be shown.`);
  wizard.jumpToStep((end) => {
    // The list's view would take the identifier of an agreement for that of a treatment.
    const isHeldAtList = end === "refused" && wizard.peekJumper()?.getStep() === InvoiceStep.EditTreatmentList;
    if (end === "stopped" || isHeldAtList) wizard.showNativePrescriptionSummary(false);
    else wizard.showRequiredStep(target);
  }, ShowUiTypeHelper.toStep(target.view));
}

function save(wizard: Wizard): void {
  globals.tracer.log("Treat native response. Native required model validation for prescription");
  const context = wizard._invoiceStepContext;
  const backToSummary = () => wizard.showNativePrescriptionSummary(false);
  context.loadTreatmentEditingContext((isLoaded) => {
    if (!isLoaded || !context.isPrescriptionEditing()) return backToSummary();
    try {
      routeSaveOrSecure(context, wizard, backToSummary);
    } catch (error) {
      // The route reports its own failures once the save is under way.
      reportError(error, () => wizard.acceptsMoves() && backToSummary());
    }
  });
}

const ignore = () => globals.tracer.log("Not yet implemented");
