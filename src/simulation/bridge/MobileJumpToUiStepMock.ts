/*
 * Plays the screens the engine opens, using one mock per step supplied by the scenario. An AMC
 * screen gets its model filled and then sends a result back through the reply. A wizard step gets
 * its model filled, is validated by the step jumper and, if valid, is ended through the wizard,
 * without using the reply.
 */
import { InvoiceStep } from "../../codes/prescriptions/InvoiceStep.js";
import { getName, isDefined } from "../../foundation/enums/Enum.js";
import { showCatchedReasonAsException } from "../../foundation/exceptions/showCatchedReasonAsException.js";
import { globals } from "../../shared.js";
import { AmcPhaseUiStep } from "../../shell/operations/screens/AmcPhaseUiStep.js";
import { onShow } from "../../shell/wizardDriver/stepOnShow.js";
import { UiProvider } from "../../wizard/screens/UiProvider.js";
import type { StepMock, StepRequest } from "../user/StepMockerBaseG.js";
import { MobileMockerBase, type Reply } from "./MobileMockerBase.js";
import { unlessFailed } from "./unlessFailed.js";

/** Has the simulated user play the wizard's steps and the screens of the AMC phase. */
export class MobileJumpToUiStepMock extends MobileMockerBase<StepRequest, StepMock> {
  /**
   * It stays undefined until setMocks is called, and a step requested before that is refused.
   */
  mocks?: StepMock[];

  /**
   * Replaces the whole list. Each getMock is called once, here, so later changes to a mocker count
   * only if its mock shares them.
   */
  setMocks(stepMockers: readonly { getMock(): StepMock }[]): void {
    this.mocks = stepMockers.map((mocker) => mocker.getMock());
  }

  getMocks(): StepMock[] | undefined {
    return this.mocks;
  }

  getMockerName(): string {
    return "JumpToUiStep";
  }

  /**
   * A step that is not a member of InvoiceStep, such as the AMC screen "EditParams", is described
   * by its own text.
   */
  getDataDescription({ step }: StepRequest): string {
    return getName(InvoiceStep, step) ?? String(step);
  }

  protected callCallback(mock: StepMock, request: StepRequest, reply: Reply): void {
    // Both conditions are needed: a request marked as AMC whose step is not an AMC screen is
    // played as a wizard step.
    if (request.isAmc && isDefined(AmcPhaseUiStep, request.step)) playAmcScreen(mock, request, reply);
    else playWizardStep(mock, this.getDataDescription(request));
  }
}

/**
 * Without an index the model at position 0 of the stack is taken. The result is asked for after
 * the model is filled without failure; a mock without getResult sends no reply.
 */
function playAmcScreen(mock: StepMock, { modelAmcStackIndex = 0 }: StepRequest, reply: Reply): void {
  const model = onShow(UiProvider.singleton.engine2ui.getModelAt(modelAmcStackIndex));
  mock.updateModel(
    model,
    unlessFailed(() => mock.getResult?.(model).then(reply).catch(showCatchedReasonAsException)),
  );
}

/** A step awaits no reply: it is ended as a host ends it. One that is refused leaves the run where it is. */
function playWizardStep(mock: StepMock, stepName: string): void {
  const model = onShow(globals.TheInvoiceStepContext);
  const jumper = onShow(globals.TheStepJumper);
  // A valid step is ended going forward. For a refused one, the mock's stopped hook takes over if
  // it has one; otherwise the stop is just traced.
  const onValidated = (isValid: boolean) => {
    globals.tracer.log(`Validation of model returned ${isValid}`);
    if (isValid) onShow(globals.InvoiceStepWizard).terminateCurrentStep({ goBack: false });
    else if (mock.stopped) mock.stopped(model);
    else globals.tracer.log("Process stopped");
  };
  const validate = () => {
    globals.tracer.log(`Testing the model input for InvoiceStep ${stepName}`);
    jumper.validateUiInput(model, onValidated);
  };
  // Validation waits until the mock has filled the model, and is skipped if the filling failed,
  // since the input would be incomplete.
  mock.updateModel(model, unlessFailed(validate));
}
