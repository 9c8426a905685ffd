/*
 * Reads a Vitale card, picks the beneficiary named in the options and makes a new patient from it.
 * updateModelCore starts selectFromCard and leaves its outcome to reportWhenDone: null for
 * success, a message if the filling fails, or a rejected promise if the card can't be read or
 * lacks the beneficiary. The patient is selected only after all of this has worked, so a failure
 * doesn't replace the earlier selection.
 */
import { ReadVitaleCardReason } from "../../../codes/cards/ReadVitaleCardReason.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import * as Guid from "../../../foundation/identifiers/Guid.js";
import { singleOrDefault } from "../../../foundation/lists/elements.js";
import { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import { toObservable } from "../../../foundation/model/Observable.js";
import { toProperCase } from "../../../foundation/texts/casing.js";
import { readVitale } from "../../../invoicing/patients/cardReading.js";
import { Patient } from "../../../records/people/patients/Patient.js";
import type { VitaleCard } from "../../../records/vitale/insured/VitaleCard.js";
import type { ISSelectPatientModel } from "../../../wizard/steps/patient/ISSelectPatientModel.js";
import type { UpdateCallback } from "../StepMockerBaseG.js";
import { SelectPatientMockerBase, type SelectPatientOptions } from "./SelectPatientMockerBase.js";

interface Options extends SelectPatientOptions {
  vitaleCard: {
    /** For messages only: the card that is read is the one typed into the dialog, by `FsvMockOptions`. */
    virtualCardNumber: string;
    toSelectBeneficiaryLastName: string;
    toSelectBeneficiaryFirstName: string;
  };
}

/** Reads a Vitale card, and selects a new patient made from one of its beneficiaries. */
export class SelectPatientFromVitaleReadMoker extends SelectPatientMockerBase<Options> {
  protected updateModelCore(model: ISSelectPatientModel, report: UpdateCallback): void {
    this.reportWhenDone(this.selectFromCard(model), report);
  }

  /** The card with its beneficiary chosen. */
  async readVitale(): Promise<VitaleCard> {
    const { virtualCardNumber, toSelectBeneficiaryLastName, toSelectBeneficiaryFirstName } = this.options.vitaleCard;
    // The names on the card are put into upper case as well, so "Moreau" in the options matches
    // "MOREAU" on the card.
    const [lastName, firstName] = [
      toSelectBeneficiaryLastName.toUpperCase(),
      toSelectBeneficiaryFirstName.toUpperCase(),
    ];
    // This calls the imported function, not the method of the same name.
    const vitale = await readVitale(ReadVitaleCardReason.InvoicingProcess);
    if (!vitale) throw new InvalidOperationException(`La carte Vitale n° ${virtualCardNumber} n'a pas pu être lue.`);
    // The choice is stored on the card itself, so whoever receives the card finds it there. A card
    // without a list of beneficiaries is treated like one with an empty list, and ends in the
    // exception below.
    vitale.VitaleBeneficiary = singleOrDefault(
      vitale.VitaleBeneficiaries ?? [],
      null,
      ({ UsualLastName, FirstName }) =>
        UsualLastName?.toUpperCase() === lastName && FirstName?.toUpperCase() === firstName,
    );
    if (vitale.VitaleBeneficiary) return vitale;
    throw new InvalidOperationException(
      `La carte Vitale lue n° ${virtualCardNumber} ne contient pas le bénéficiaire nommé ${lastName} ${toProperCase(firstName)}.\n` +
        "Vérifiez la présence d'une carte Vitale Blanche et vérifiez la correspondance entre le n° de la carte Vitale et le nom et prénom du bénéficiaire recherché.",
    );
  }

  private async selectFromCard(model: ISSelectPatientModel): Promise<MessageBoxInfo | null> {
    const vitale = await this.readVitale();
    const patient = new Patient();
    patient.Id = Guid.newGuid();
    if (!(await fillPatient(vitale, patient))) {
      return new MessageBoxInfo(
        "Une erreur est survenue durant le remplissage de la fiche Patient à partir des données de la carte Vitale.",
        "Erreur durant le remplissage de la fiche Patient.",
      );
    }
    // The card is attached before the patient is selected, because the regime check of the base
    // class asks the selected patient for it. Without the card, that check would fall back on the
    // fund of the AMO support.
    patient.VitaleReadDate = new Date();
    patient.setVitale(vitale);
    model.setSelectedPatient(toObservable(patient));
    // Set last, so that a reading or filling that fails leaves the flag as it was.
    model.context.vitaleReadDuringPrescriptionEditing = true;
    return null;
  }
}

/** A filling that throws has called back false just before. Its exception tells more, so the answer waits a turn. */
const fillPatient = (vitale: VitaleCard, patient: Patient): Promise<boolean> =>
  new Promise((resolve) => vitale.fillPatient(patient, true, (success) => setTimeout(() => resolve(success), 0)));
