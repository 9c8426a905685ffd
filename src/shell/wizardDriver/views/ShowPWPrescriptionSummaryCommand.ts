import type { InvoiceStepContext } from "../../../invoicing/contexts/wizardRun/InvoiceStepContext.js";
import { type Answer, type ShowOptions, ShowPWCommand } from "./ShowPWCommand.js";
import * as ShowUiTypeHelper from "./ShowUiTypeHelper.js";
import { describePrescription } from "./summaryData.js";

/** The view that the user asks for, with the treatment or the agreement to show in it. */
export interface JumpTarget {
  readonly view: string;
  readonly id?: string | null;
}

/** The wizard's home screen. It edits nothing: every answer is the wizard's to treat. */
export class ShowPWPrescriptionSummaryCommand extends ShowPWCommand<InvoiceStepContext, object, JumpTarget> {
  constructor(readonly hasBeenUpdated?: boolean) {
    super();
  }

  getUiType(): string {
    return "PW_PrescriptionSummary";
  }

  buildViewModel(context: InvoiceStepContext): object {
    return describePrescription(context, this.hasBeenUpdated);
  }

  updateModel(): void {}

  protected override checkAnswer(answer: Answer<JumpTarget>): void {
    super.checkAnswer(answer);
    if (answer.action === "Jump") ShowUiTypeHelper.toStep(answer.data?.view);
  }

  /** Its "Validate" carries no data. */
  protected override updateAndValidateModel(
    options: ShowOptions<InvoiceStepContext, JumpTarget>,
    _shown: object,
    answer: Answer<JumpTarget>,
  ): void {
    options.callback(answer);
  }
}
