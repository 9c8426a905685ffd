import { groupBy } from "../../../foundation/lists/groupBy.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { textButton } from "../../../foundation/messages/textButton.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import type { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";
import type { InputsValidationResult } from "../../../services/popups/InputsValidationResult.js";
import { ask, silentFailure, success, type ValidateCallback } from "../../../services/popups/inputsValidation.js";
import { globals } from "../../../shared.js";
import { hourText } from "../careActs/EnteredCare.js";
import { InputsValidator } from "../InputsValidator.js";
import type { PrescribedAct } from "../ngap/prescribedActs.js";

/**
 * Warns of a visit at which the invoicing ratio (full, half...) is forced on some acts and automatic on others:
 * the cumulation rules can't rank such a visit properly.
 */
export class InvoicingRatioValidator extends InputsValidator {
  /** The treatment may be a new one, or the edited copy of one of the prescription's. */
  validateTreatmentInvoicingRatio(treatment: Treatment, prescription: Prescription, callback: ValidateCallback): void {
    this._initValidate(() => this.validateTreatmentInvoicingRatio(treatment, prescription, callback));
    callback(this._keep(this.checkVisits([treatment], prescription, callback)));
  }

  /** Who has accepted a mix at one visit isn't asked again for the prescription. */
  validatePrescriptionInvoicingRatio(prescription: Prescription, callback: ValidateCallback): void {
    this._initValidate(() => this.validatePrescriptionInvoicingRatio(prescription, callback));
    const treatments = prescription.getNotDeletedTreatments();
    const isAccepted = treatments.some(({ mixedInvoicingRatioManager }) => mixedInvoicingRatioManager.isAccepted());
    callback(this._keep(isAccepted ? success() : this.checkVisits(treatments, prescription, callback)));
  }

  private checkVisits(
    treatments: readonly Treatment[],
    prescription: Prescription,
    callback: ValidateCallback,
  ): InputsValidationResult {
    for (const acts of visitsOf(treatments)) {
      const automatic = acts.find(isAutomatic);
      if (!automatic || acts.every(isAutomatic)) {
        // So that a later mix at this time warns again.
        for (const { care, treatment } of acts) treatment.mixedInvoicingRatioManager.resetAccepted(care.Hour);
      } else if (!automatic.treatment.mixedInvoicingRatioManager.isAccepted(automatic.care.Hour)) {
        return this.warn(automatic, prescription, callback);
      }
    }
    return success();
  }

  private warn(
    { care, treatment }: PrescribedAct,
    prescription: Prescription,
    callback: ValidateCallback,
  ): InputsValidationResult {
    const time = (preposition: string) => hourText(care) && ` ${preposition} ${hourText(care)}`;
    const message =
      `La règle de facturation (entier, demi...) n'a pas été forcée sur tous les actes saisis${time("à")}.` +
      "\n\nSi vous forcez cette règle sur un des actes, il est fortement conseillé de le faire sur tous les actes saisis à la même heure pour éviter une facturation incorrecte.";
    return ask({
      title: "Risque de facturation incorrecte",
      message: this._addPrescriptionInfos(message, prescription, treatment, care),
      buttons: [
        textButton(`Corriger la règle sur les actes${time("de")}`, DialogResult.Yes),
        textButton("Continuer sans corriger", DialogResult.No),
      ],
      answers: {
        [DialogResult.Yes]: () => {
          callback(this._keep(silentFailure()));
          globals.TheNotifier.show(
            `Corrigez la règle de facturation sur les actes${time("de")}.`,
            MessageBoxIcon.Information,
          );
        },
        [DialogResult.No]: () => {
          treatment.mixedInvoicingRatioManager.setAccepted(care.Hour);
          this._restartValidate();
        },
      },
    });
  }
}

const isAutomatic = ({ care }: PrescribedAct): boolean => care.AutomaticInvoicingRatio === true;

/** The acts to invoice by time of day. Those without an hour make one visit with the others of their treatment only. */
function visitsOf(treatments: readonly Treatment[]): PrescribedAct[][] {
  const acts = treatments.flatMap((treatment) =>
    treatment
      .getNotDeletedTreatmentCares()
      .filter((care) => care.isToInvoice())
      .map((care) => ({ care, treatment })),
  );
  const visitOf = ({ care, treatment }: PrescribedAct) =>
    hourText(care) || `treatment ${treatments.indexOf(treatment)}`;
  return groupBy(acts, visitOf).map(({ items }) => items);
}
