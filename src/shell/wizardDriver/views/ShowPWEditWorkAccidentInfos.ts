/*
 * Shows the questions about a work accident and writes the answers back to the step's model.
 * describeAccident defines both what the view receives and, through View, the shape of the answer.
 * updateModel depends on its order: the codes go in first, because the later checks read the
 * regime back from the model.
 */
import { RegimeCode } from "../../../codes/amo/RegimeCode.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import type { EditWorkAccidentInfosJPCModel as Model } from "../../../wizard/steps/amo/EditWorkAccidentInfosJPCModel.js";
import { convertDateFromNative } from "./convertDateFromNative.js";
import { type Answered, ShowPWCommand } from "./ShowPWCommand.js";

/** Null stands for a question that isn't answered. */
const describeAccident = (model: Model) => ({
  atDate: model.AccidentDate ?? null,
  amoCodeExists: model.amoCodeExists ?? null,
  regimeCode: model.regimeCode,
  caisseCode: model.caisseCode,
  centreCode: model.centreCode,
  atNumberExists: model.atNumberExists ?? null,
  atNumber: model.AccidentNumber,
  atCoveredByShipOwner: model.AccidentCoveredByShipOwner ?? null,
});

type View = ReturnType<typeof describeAccident>;

export class ShowPWEditWorkAccidentInfos extends ShowPWCommand<Model, View> {
  getUiType(): string {
    return "PW_EditWorkAccidentInfos";
  }

  buildViewModel(model: Model): View {
    return describeAccident(model);
  }

  /** What the view hid from the user stays as it is. */
  updateModel(model: Model, data: Answered<View>): void {
    model.set("AccidentDate", convertDateFromNative(data.atDate));
    model.set("amoCodeExists", data.amoCodeExists);
    // With no code of its own, the codes already in the model are left untouched.
    if (data.amoCodeExists) updateCodes(model, data);
    if (data.atNumberExists && model.getRegimeCode() !== RegimeCode.General) {
      throw new InvalidOperationException(
        `Il n'est pas possible d'avoir un n° d'AT pour un régime gestionnaire autre que le régime ${RegimeCode.General}`,
      );
    }
    model.set("atNumberExists", data.atNumberExists);
    if (data.atNumberExists) model.set("AccidentNumber", data.atNumber);
    // Without a code of its own, the accident is under the patient's regime.
    if ([data.regimeCode, model.getRegimeCode()].includes(RegimeCode.Enim)) {
      // Reached when either the answer or the model names Enim; for other regimes the former value
      // stays.
      model.set("AccidentCoveredByShipOwner", data.atCoveredByShipOwner);
    }
  }
}

function updateCodes(model: Model, data: Answered<View>): void {
  // A code that is null or undefined is written as an empty text, so the former one doesn't
  // survive.
  for (const name of ["regimeCode", "caisseCode", "centreCode"] as const) model.set(name, data[name] ?? "");
}
