import { ArgumentException } from "../../../foundation/exceptions/ArgumentException.js";
import { guarded } from "../../../foundation/exceptions/guarded.js";
import { guardedStage } from "../../../foundation/exceptions/guardedStage.js";
import { refuseText } from "../../../foundation/exceptions/refuseText.js";
import { buildParamJSon } from "../../../foundation/objects/Json.js";
import { globals } from "../../../shared.js";
import type { InvoiceStepJumper } from "../../../wizard/steps/jumpers/InvoiceStepJumper.js";
import { rememberEntry } from "./rememberEntry.js";

const actions = ["Validate", "Back", "Cancel", "Jump", "Delete"] as const;

export type Action = (typeof actions)[number];

export interface Answer<Data = unknown> {
  readonly action: Action;
  readonly data?: Data | null;
}

export interface ShowOptions<Model, Data = unknown> {
  /** The step that validates the model; the summary has none. */
  readonly jumper: InvoiceStepJumper | null;
  readonly model: Model;
  /** "Validate" only comes once the model is written and valid. */
  callback(answer: Answer<Data>): void;
  /** The view can't be built, and the user has been told why. */
  onFailure(): void;
}

/** The fields of a view as they come back: a date is a text then. */
export type Answered<View> = {
  readonly [Name in keyof View]: Date extends View[Name] ? View[Name] | string : View[Name];
};

/**
 * One view of the prescription wizard: sends its data to the host, writes the answer into the model and has it
 * validated. After a refusal or an error the user sees the reason, and then the view with its first values.
 */
export abstract class ShowPWCommand<Model extends object, View extends object, Data = Answered<View>> {
  abstract getUiType(): string;

  /** What is undefined isn't sent, while null is. */
  abstract buildViewModel(model: Model): View;

  abstract updateModel(model: Model, data: Data): void;

  show(options: ShowOptions<Model, Data>): void {
    if (hasEnded(options)) return;
    guardedStage<[View]>(
      (done) => done(this.buildViewModel(options.model)),
      (data) => this.send(options, data),
      options.onFailure,
    );
  }

  /** Throws for an answer that the view doesn't take. */
  protected checkAnswer({ action }: Answer<Data>): void {
    if (!actions.includes(action)) throw new ArgumentException(String(action));
  }

  /** Gives what undoes `updateModel` and the validation, either of which may stop halfway. */
  protected prepareRestore(model: Model, _shown: View): () => void {
    return rememberEntry(model);
  }

  /** For what an answer stores on the server before it is validated. A failure is shown before the callback. */
  protected saveAnswer(_options: ShowOptions<Model, Data>, _data: Data, done: (isSaved: boolean) => void): void {
    done(true);
  }

  /** A failure has been shown by the time of the callback. */
  protected validateUi({ jumper, model }: ShowOptions<Model, Data>, callback: (isValid: boolean) => void): void {
    if (jumper) jumper.validateUiInput(model, callback);
    else callback(true);
  }

  protected callCallbackOnDisplayed(options: ShowOptions<Model, Data>, answer: Answer<Data>): void {
    options.callback(answer);
  }

  private send(options: ShowOptions<Model, Data>, data: View): void {
    const view = this.getUiType();
    const log = (line: string, value: unknown) =>
      globals.TheWebBridgeWrapper.log(() => `${line} \n${buildParamJSon(value)}`);
    log(`Call ShowUi Handler from WebBridgeWrapper for prescription wizard view ${view} with`, data);
    globals.WebViewBridge.callHandler<Answer<Data>>("ShowUi", { data, view }, (answer) => {
      log(`Response from ${view} view is`, answer);
      if (!hasEnded(options)) this.treatAnswer(options, data, { ...answer });
    });
  }

  private treatAnswer(options: ShowOptions<Model, Data>, shown: View, answer: Answer<Data>): void {
    const check = (done: () => void) => {
      if (!actions.includes(answer.action)) {
        globals.tracer.error(`The reply's action « ${answer.action} » is none of ${actions.join(", ")}`);
      }
      refuseText(answer.data, "data");
      this.checkAnswer(answer);
      done();
    };
    const goOn = () =>
      answer.action === "Validate"
        ? this.updateAndValidateModel(options, shown, answer)
        : this.callCallbackOnDisplayed(options, answer);
    guardedStage(check, goOn, () => this.show(options));
  }

  protected updateAndValidateModel(options: ShowOptions<Model, Data>, shown: View, answer: Answer<Data>): void {
    globals.tracer.log(`Treat native response. Native required model validation for ui ${this.getUiType()}`);
    const restore = this.prepareRestore(options.model, shown);
    const onValidated = (isValid: boolean) => {
      if (!isValid) return this.restoreAndShow(options, restore);
      globals.tracer.log("Validation OK, display prescription summary view");
      this.callCallbackOnDisplayed(options, answer);
    };
    guarded(onValidated, [false], (done, resume) => {
      if (!answer.data) throw new ArgumentException("La réponse de la vue ne contient pas de données.");
      this.updateModel(options.model, answer.data);
      const validate = resume((isSaved: boolean) => (isSaved ? this.validateUi(options, done) : done(false)));
      this.saveAnswer(options, answer.data, validate);
    });
  }

  private restoreAndShow(options: ShowOptions<Model, Data>, restore: () => void): void {
    globals.tracer.log("Validation KO, restoring model previsous state and reshow current view");
    const showAgain = () => this.show(options);
    guarded(showAgain, [], (done) => {
      restore();
      done();
    });
  }
}

const hasEnded = ({ jumper }: Pick<ShowOptions<object>, "jumper">) => jumper?._navigationManager.hasEnded();
