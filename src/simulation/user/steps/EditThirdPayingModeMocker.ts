/*
 * Checks what the engine proposes for third-party payment, then enters the scenario's choice. The
 * AMO and AMC parts are read from the prescription, compared with the expected defaults where
 * these are given, and merged with the options into the single mode that the model takes.
 */
import { ThirdPayingModeHelper } from "../../../codes/invoices/ThirdPayingMode.js";
import { InvoiceStep } from "../../../codes/prescriptions/InvoiceStep.js";
import type { EditThirdPayingModeJPCModel } from "../../../wizard/steps/thirdPaying/EditThirdPayingModeJPCModel.js";
import type { Assertions } from "../Assertions.js";
import { enter } from "../enter.js";
import { StepMockerBaseG, type UpdateCallback } from "../StepMockerBaseG.js";

type Flag = boolean | null | undefined;

interface Options {
  assert?: Assertions | null;
  // Null keeps what the engine proposes.
  amoPayingThird?: Flag;
  amcPayingThird?: Flag;
  // What it must propose; null is not checked.
  expectedDefaultAmoThirdPaying?: Flag;
  expectedDefaultAmcThirdPaying?: Flag;
}

export class EditThirdPayingModeMocker extends StepMockerBaseG<EditThirdPayingModeJPCModel, Options | null> {
  getStep(): InvoiceStep {
    return InvoiceStep.EditThirdPayingMode;
  }

  updateModel(model: EditThirdPayingModeJPCModel, report: UpdateCallback): void {
    const { options } = this;
    if (options) {
      // Read before the mode is entered, so the checks and the fallbacks both use the engine's
      // proposal.
      const { AmoPayingThird, AmcPayingThird } = model.prescription;
      this.checkDefault("AMO", AmoPayingThird, options.expectedDefaultAmoThirdPaying);
      this.checkDefault("AMC", AmcPayingThird, options.expectedDefaultAmcThirdPaying);
      // Only null or undefined falls back on the proposal. An option of false against a proposed
      // true gives false.
      const isAmo = options.amoPayingThird ?? AmoPayingThird;
      const isAmc = options.amcPayingThird ?? AmcPayingThird;
      enter(model, { thirdPayingMode: ThirdPayingModeHelper.determineMode(isAmo, isAmc) });
    }
    report(null);
  }

  private checkDefault(part: string, proposed: Flag, expected: Flag): void {
    if (expected == null) return;
    // Null and undefined both become "/", so they count as equal to each other but differ from
    // false. For AMO, true gives "TP AMO" and false "HTP AMO".
    const text = (flag: Flag) => (flag == null ? "/" : `${flag ? "TP" : "HTP"} ${part}`);
    this.options?.assert?.equal(text(proposed), text(expected), `TP ${part} par défaut attendu : ${text(proposed)}`);
  }
}
