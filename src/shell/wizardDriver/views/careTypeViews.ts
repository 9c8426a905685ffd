import { AmoSupportedCareType } from "../../../codes/amo/AmoSupportedCareType.js";
import { NotImplementedException } from "../../../foundation/exceptions/NotImplementedException.js";
import type { EditAmoSupportedCareTypeJPCModel as Model } from "../../../wizard/steps/careType/EditAmoSupportedCareTypeJPCModel.js";
import { type CareTypeData, type CareTypeQuestion, careTypeQuestions } from "./careTypeQuestions.js";
import { type Answer, type ShowOptions, ShowPWCommand } from "./ShowPWCommand.js";

type Options = ShowOptions<Model, CareTypeData>;

/**
 * The care type takes up to three views, each validated with the whole step. The wizard hears "Validate" after the
 * last one that applies, or "Back" from the first.
 */
export function showCareTypeViews(options: Options): void {
  // The model is as old as its step, and the questions about the acts may have changed the care type since.
  options.model.readAnswers();
  askFirstOf(careTypeQuestions, options, "Validate");
}

function askFirstOf(questions: readonly CareTypeQuestion[], options: Options, otherwise: "Validate" | "Back"): void {
  const question = questions.find(({ applies }) => applies(options.model));
  if (question) new ShowPWEditAmoSupportedCareTypeCommand(question).show(options);
  else options.callback({ action: otherwise });
}

class ShowPWEditAmoSupportedCareTypeCommand extends ShowPWCommand<Model, CareTypeData, CareTypeData> {
  constructor(private readonly question: CareTypeQuestion) {
    super();
  }

  getUiType(): string {
    return this.question.view;
  }

  buildViewModel(model: Model): CareTypeData {
    return this.question.read(model);
  }

  updateModel(model: Model, data: CareTypeData): void {
    this.question.write(model, data);
  }

  protected override checkAnswer({ action }: Answer): void {
    if (action !== "Back" && action !== "Validate") throw new NotImplementedException();
  }

  /** An invoicing refuses a missing care type, and would so bar the way to the view in which it is chosen. */
  protected override validateUi(options: Options, callback: (isValid: boolean) => void): void {
    const { model } = options;
    const { prescription } = model;
    const { None } = AmoSupportedCareType;
    const isOpen = (prescription.amoSupportedCareType ?? None) === None;
    if (isOpen && this.laterQuestions().some(({ applies }) => applies(model))) {
      // The user may stop here, and the former risk has lost its data.
      if (!prescription.isCareTypeApplied()) prescription.initWithAmoSupportedCareType(None);
      callback(true);
    } else super.validateUi(options, callback);
  }

  protected override callCallbackOnDisplayed(options: Options, { action }: Answer): void {
    const index = careTypeQuestions.indexOf(this.question);
    if (action === "Back") askFirstOf(careTypeQuestions.slice(0, index).reverse(), options, "Back");
    else askFirstOf(this.laterQuestions(), options, "Validate");
  }

  private laterQuestions(): readonly CareTypeQuestion[] {
    return careTypeQuestions.slice(careTypeQuestions.indexOf(this.question) + 1);
  }
}
