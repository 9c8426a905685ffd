import { StepMockerBaseG, type UpdateCallback } from "../StepMockerBaseG.js";

/** A screen of the AMC phase is played by its reply, and its model stays as it is. */
export abstract class AmcPhaseUiStepMockerBaseG<Model extends object, Options> extends StepMockerBaseG<Model, Options> {
  abstract override getResult(model: Model): Promise<object>;

  updateModel(_model: Model, report: UpdateCallback): void {
    report(null);
  }
}
