/*
 * Fills the work accident step from options that are worked out when the step is reached, because
 * the getter needs the Vitale card of the current treatment's patient. When it returns options,
 * they are entered into the model, with the fund code split into its parts. The step is reported
 * as done without a failure in both cases.
 */
import { InvoiceStep } from "../../../codes/prescriptions/InvoiceStep.js";
import { Amo } from "../../../records/amo/Amo.js";
import type { VitaleCard } from "../../../records/vitale/insured/VitaleCard.js";
import type { EditWorkAccidentInfosJPCModel } from "../../../wizard/steps/amo/EditWorkAccidentInfosJPCModel.js";
import { enter } from "../enter.js";
import { StepMockerBaseG, type UpdateCallback } from "../StepMockerBaseG.js";

interface Options {
  /** The fund that manages the accident: nine digits. */
  AmoCode?: string | null;
  AccidentDate?: Date | null;
  AccidentNumber?: string | null;
  AccidentCoveredByShipOwner?: boolean | null;
}

/** A card may name the accident's fund, so the options are made for it. Null leaves the step as it is. */
type OptionsGetter = (vitale: VitaleCard | null) => Options | null;

export class EditWorkAccidentInfosMocker extends StepMockerBaseG<EditWorkAccidentInfosJPCModel, OptionsGetter> {
  getStep(): InvoiceStep {
    return InvoiceStep.EditWorkAccidentInfos;
  }

  updateModel(model: EditWorkAccidentInfosJPCModel, report: UpdateCallback): void {
    const options = this.options(model.context.currentTreatment.getPatientVitale());
    if (options) {
      // An empty code counts as none. Amo cuts the nine digits into regime, fund and centre, which
      // the model holds in three fields; without a code, amoCodeExists is false and the three
      // parts are empty strings.
      const amo = options.AmoCode ? new Amo(options.AmoCode) : null;
      enter(model, {
        amoCodeExists: amo !== null,
        regimeCode: amo?.RegimeCode ?? "",
        caisseCode: amo?.CaisseCode ?? "",
        centreCode: amo?.CentreCode ?? "",
        AccidentDate: options.AccidentDate,
        atNumberExists: Boolean(options.AccidentNumber),
        AccidentNumber: options.AccidentNumber || null,
        AccidentCoveredByShipOwner: options.AccidentCoveredByShipOwner,
      });
    }
    report(null);
  }
}
