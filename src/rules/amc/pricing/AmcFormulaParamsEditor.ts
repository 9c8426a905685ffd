import { guarded } from "../../../foundation/exceptions/guarded.js";
import { toObservable } from "../../../foundation/model/Observable.js";
import type { AmcFormula } from "../../../records/amc/formulas/AmcFormula.js";
import { withoutWaitPopup } from "../../../services/popups/withoutWaitPopup.js";
import { engine } from "../../../shared.js";
import type { ScreenAnswer } from "../../../wizard/screens/Engine2UiProvider.js";
import { copyFormula } from "./copyFormula.js";
import { EditFormulaParamsModel } from "./EditFormulaParamsModel.js";

/** Lets the user enter the values of a formula's parameters. The callback gets the same formula. */
export function editParams(formula: AmcFormula, callback: (isEdited: boolean, formula: AmcFormula) => void): void {
  guarded(callback, [false, formula], (done, resume) => {
    // Parameters that were edited before are observable already, and the screen would change them even if it is left.
    const model = toObservable(new EditFormulaParamsModel(copyFormula(formula)));
    const { engine2ui } = engine.UiProvider.singleton;
    const ask = (onAnswered: ScreenAnswer<typeof model>) => engine2ui.openEditParamsRequired(model, onAnswered);
    withoutWaitPopup(
      ask,
      resume((isEdited) => {
        if (isEdited) formula.AmcFormulaParams = [...model.allParams];
        done(isEdited, formula);
      }),
      resume,
    );
  });
}
