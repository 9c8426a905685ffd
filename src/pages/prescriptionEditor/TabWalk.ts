import { InvoiceStep } from "../../codes/prescriptions/InvoiceStep.js";
import { guarded, type Resume } from "../../foundation/exceptions/guarded.js";
import { WaitPopupContext } from "../../services/popups/WaitPopupContext.js";
import { pushAndOpenWaitPopup } from "../../services/popups/WaitPopupMessageStackManager.js";
import { NavigationMove } from "../../wizard/steps/tabs/NavigationMove.js";
import type { PrescriptionEditingPageController } from "./PrescriptionEditingPageController.js";
import type { StepTabs } from "./StepTabs.js";

type Done = () => void;

/** The way to a clicked tab, through every step in between. Steps have higher numbers the further on they lie. */
export class TabWalk {
  /** The editor calls it when the wizard has reached another tab's step, or has failed to. */
  onMoveEnded = (): void => {};
  private readonly origin: InvoiceStep;
  private readonly isForward: boolean;

  constructor(
    private readonly editor: PrescriptionEditingPageController,
    private readonly tabs: StepTabs,
    private readonly landingStep: InvoiceStep,
  ) {
    this.origin = editor.getCurrentStep();
    this.isForward = landingStep > this.origin;
  }

  /** Calls back once, wherever the walk has ended. The user has been told why a step couldn't be left. */
  start(onEnded: Done): void {
    pushAndOpenWaitPopup<[]>(WaitPopupContext.DEFAULT_MESSAGE, onEnded, (close) =>
      guarded(close, [], (done, resume) => this.goOn(done, resume)),
    );
  }

  private goOn(done: Done, resume: Resume): void {
    const step = this.editor.getCurrentStep();
    if (this.tabs.isTabDisabled(this.landingStep)) {
      this.onMoveEnded = () => {};
      if (step > this.origin) this.editor.wizard.popJumper(this.origin);
      done();
    } else if (this.isOverAt(step)) done();
    else this.leave(step, done, resume);
  }

  /** The route may skip the clicked tab, and turning round would never end. */
  private isOverAt(step: InvoiceStep): boolean {
    if (this.isForward) return step >= this.landingStep;
    return step <= this.landingStep || !this.editor.wizard.isPreviousButtonVisible();
  }

  private leave(step: InvoiceStep, done: Done, resume: Resume): void {
    const { editor, isForward } = this;
    const page = editor.getCurrentPage();
    const top = editor.wizard.peekJumper();
    const move = resume((isValid: boolean) => {
      if (!isValid || editor.getCurrentPage() !== page) return done();
      this.onMoveEnded = resume(() => (editor.getCurrentPage() === page ? done() : this.goOn(done, resume)));
      if (isForward) page.nextButtonCallback();
      else editor.wizard.popJumper();
      // A step that holds the user back tells nobody. Only the complementary's route waits before it pushes a step.
      const mayWait = isForward && step === InvoiceStep.SelectAmcSupportAction;
      if (editor.wizard.peekJumper() === top && !mayWait) done();
    });
    if (step !== this.origin) editor.bindCurrentTab();
    page.validateFor(isForward ? NavigationMove.after : NavigationMove.before, move);
  }
}
