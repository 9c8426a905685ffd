/*
 * Shows one amount in euros and writes the answer back to the model; a missing amount becomes null
 * both ways, as an undefined one wouldn't reach the host.
 */
import type { EditFreeCareInfosModel as Model } from "../../../wizard/steps/freeCare/EditFreeCareInfosModel.js";
import { ShowPWCommand } from "./ShowPWCommand.js";

interface View {
  /** In euros. */
  readonly smgAmount: number | null;
}

export class ShowPWEditFreeCareInfosCommand extends ShowPWCommand<Model, View> {
  getUiType(): string {
    return "PW_EditFreeCareInfos";
  }

  buildViewModel(model: Model): View {
    return { smgAmount: model.SmgAmount ?? null };
  }

  updateModel(model: Model, { smgAmount }: View): void {
    model.set("SmgAmount", smgAmount ?? null);
  }
}
