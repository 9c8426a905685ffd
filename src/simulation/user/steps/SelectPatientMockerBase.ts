/*
 * Frames the selection of a patient: a subclass selects one in updateModelCore, then its regime is
 * compared with the scenario's and its record is completed before the step reports. The subclass
 * must have set the patient in the model by the time it calls back, because the patient is read
 * from there.
 */
import { InvoiceStep } from "../../../codes/prescriptions/InvoiceStep.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import type { ISSelectPatientModel } from "../../../wizard/steps/patient/ISSelectPatientModel.js";
import { completePatient } from "../../answers/completePatient.js";
import { StepMockerBaseG, type UpdateCallback } from "../StepMockerBaseG.js";

export interface SelectPatientOptions {
  /** The regime that the scenario was written for. Without one, any will do. */
  regimeCode?: string | null;
}

/** Selects a patient, who then passes for a stored one. */
export abstract class SelectPatientMockerBase<Options extends SelectPatientOptions> extends StepMockerBaseG<
  ISSelectPatientModel,
  Options
> {
  protected abstract updateModelCore(model: ISSelectPatientModel, report: UpdateCallback): void;

  getStep(): InvoiceStep {
    return InvoiceStep.SelectPatient;
  }

  updateModel(model: ISSelectPatientModel, report: UpdateCallback): void {
    this.updateModelCore(model, (failure) => {
      const patient = model.getSelectedPatient();
      // Neither the check nor the completion runs without a patient. The failure is passed on
      // unchanged.
      if (failure || !patient) return report(failure);
      this.assertRegimeCodeConsistency(model);
      completePatient(patient, (isComplete) => report(isComplete ? null : loadFailure()));
    });
  }

  /** Where there are card data, only they count. */
  assertRegimeCodeConsistency(model: ISSelectPatientModel): void {
    const patient = model.getSelectedPatient();
    // A card is preferred even if it has no regime code of its own; the fund of the support isn't
    // consulted then.
    const regime = (patient?.getVitale() ?? patient?.AmoSupport?.Amo)?.RegimeCode;
    const expected = this.options.regimeCode;
    // A code missing on either side lets the patient pass. Codes are compared as text, so "01"
    // matches "01" but not "1".
    if (!expected || !regime || regime === expected) return;
    throw new InvalidOperationException(
      `Le code du régime d'affiliation du patient sélectionné (code ${regime}) est différent du code régime indiqué dans le test (code ${expected}).\n` +
        "Vérifier la cohérence entre le code du régime indiqué dans le test et le patient indiqué dans le test.",
    );
  }
}

const loadFailure = () =>
  new MessageBoxInfo("Les données de référence n'ont pas pu être chargées.", "Erreur de chargement");
