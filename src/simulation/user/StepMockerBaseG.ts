import type { InvoiceStep } from "../../codes/prescriptions/InvoiceStep.js";
import { showCatchedReasonAsException } from "../../foundation/exceptions/showCatchedReasonAsException.js";
import { toMessageBoxInfo } from "../../foundation/exceptions/toMessageBoxInfo.js";
import type { MessageBoxInfo } from "../../foundation/messages/MessageBoxInfo.js";
import type { AmcPhaseUiStep } from "../../shell/operations/screens/AmcPhaseUiStep.js";

/** Called once: with null when the model was updated, or with the box that says why it wasn't. */
export type UpdateCallback = (failure: MessageBoxInfo | null) => void;

/** The wizard's steps are numbers and the screens of the AMC phase texts, so the two never match. */
type Step = InvoiceStep | AmcPhaseUiStep;

export interface StepRequest {
  readonly step: Step;
  readonly isAmc?: boolean;
  readonly modelAmcStackIndex?: number;
}

/** What the mock bridge plays. */
export interface StepMock<Model extends object = object> {
  filter(request: StepRequest): boolean;
  updateModel(model: Model, report: UpdateCallback): void;
  /** A step of the wizard has refused its inputs. */
  stopped?(model: Model): void;
  /** The reply of a screen of the AMC phase. */
  getResult?(model: Model): Promise<object>;
}

/** Plays one screen as a user would, each time that it is shown. It keeps its options and reads them only then. */
export abstract class StepMockerBaseG<Model extends object, Options> {
  constructor(readonly options: Options) {}

  abstract getStep(): Step;

  abstract updateModel(model: Model, report: UpdateCallback): void;

  stopped?(model: Model): void;

  getResult?(model: Model): Promise<object>;

  getMock(): StepMock<Model> {
    return {
      filter: ({ step }) => step === this.getStep(),
      updateModel: (model, report) => this.updateModel(model, report),
      ...(this.stopped && { stopped: this.stopped.bind(this) }),
      ...(this.getResult && { getResult: this.getResult.bind(this) }),
    };
  }

  /** For an update that waits. What it throws is reported as a box, and not shown: a phone's display never returns. */
  protected reportWhenDone(update: Promise<MessageBoxInfo | null>, report: UpdateCallback): void {
    update.catch(toMessageBoxInfo).then(report).catch(showCatchedReasonAsException);
  }
}
