/*
 * Answers the AMC convention list with index 0, or refuses by an exception when the list isn't
 * what the scenario needs. Only the list's length counts, and the conventions themselves are not
 * looked at. The model is left unchanged, since the inherited update just reports success.
 */
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import type { AmcConvention } from "../../../records/amc/normedFiles/AmcConvention.js";
import { AmcPhaseUiStep } from "../../../shell/operations/screens/AmcPhaseUiStep.js";
import { AmcPhaseUiStepMockerBaseG } from "./AmcPhaseUiStepMockerBaseG.js";

interface Model {
  readonly conventionsToDisplay: readonly AmcConvention[];
}

interface Options {
  selectFirstAmcConvention?: boolean;
  /** The scenario expects that there is no other. */
  selectSingleAmcConvention?: boolean;
}

/** Chooses the first convention of the list. */
export class SelectAmcConventionMocker extends AmcPhaseUiStepMockerBaseG<Model, Options | null> {
  getStep(): AmcPhaseUiStep {
    return AmcPhaseUiStep.AmcConventionList;
  }

  getResult({ conventionsToDisplay: { length } }: Model): Promise<object> {
    // Asking for the first convention overrides asking for a single one. With null options neither
    // is asked, and three conventions give index 0.
    const mustBeAlone = this.options?.selectSingleAmcConvention && !this.options.selectFirstAmcConvention;
    if (mustBeAlone && length !== 1)
      throw new InvalidOperationException("Le nombre de conventions AMC attendus est 1.");
    // Index 0 needs at least one entry. An empty list gets here only when a single convention
    // wasn't demanded.
    if (!length) throw new InvalidOperationException("Aucune convention trouvée");
    return Promise.resolve({ success: true, amcConventionIndex: 0 });
  }
}
