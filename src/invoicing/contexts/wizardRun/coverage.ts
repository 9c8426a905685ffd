import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { setPropertyValue, toObservable } from "../../../foundation/model/Observable.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { AmoSupport } from "../../../records/amo/support/AmoSupport.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import { TreatmentWorkAccident } from "../../../records/prescriptions/prescription/TreatmentWorkAccident.js";
import type { InvoiceStepContext } from "./InvoiceStepContext.js";

/** Builds the supports that the card and the rights service (ADRi) propose. A failure keeps the former ones. */
export function initPrescriptionDefaultAmoSupports(
  this: InvoiceStepContext,
  callback: (success: boolean) => void,
): void {
  this.currentTreatment.buildAmoSupportsFromVitaleSources((success, fromCard, fromADRi) => {
    if (success) {
      this._defaultAmoSupportFromVitaleCard = fromCard;
      this._defaultAmoSupportFromADRi = fromADRi;
    }
    callback(success);
  });
}

export function getPrescriptionDefaultAmoSupportFromVitaleCard(this: InvoiceStepContext): AmoSupport | null {
  return this._defaultAmoSupportFromVitaleCard;
}

export function getPrescriptionDefaultAmoSupportFromADRi(this: InvoiceStepContext): AmoSupport | null {
  return this._defaultAmoSupportFromADRi;
}

/** The support that the entry starts from. That of the patient's file is copied, to be saved as a new record. */
export function getPrescriptionDefaultAmoSupport(this: InvoiceStepContext): AmoSupport | null {
  const { Patient: patient, AmoSupport: own } = this.currentTreatment;
  if (!patient) return null;
  return (
    own ??
    this._defaultAmoSupportFromADRi ??
    Object.assign(buildWithProperties(patient.AmoSupport, AmoSupport), { Id: null, TimeStampDatas: null })
  );
}

export function getNewAmoSupport(this: InvoiceStepContext): AmoSupport {
  return new AmoSupport();
}

export function initNewAmoSupport(this: InvoiceStepContext): void {
  setPropertyValue(prescriptionFor("AmoSupport", this), "AmoSupport", toObservable(this.getNewAmoSupport()));
}

export function getNewTreatmentWorkAccident(this: InvoiceStepContext): TreatmentWorkAccident {
  return new TreatmentWorkAccident();
}

export function initNewTreatmentWorkAccident(this: InvoiceStepContext): void {
  const accident = toObservable(this.getNewTreatmentWorkAccident());
  setPropertyValue(prescriptionFor("TreatmentWorkAccident", this), "TreatmentWorkAccident", accident);
}

/** Only a context that was rebuilt from received data can be without a prescription. */
function prescriptionFor(record: string, { currentTreatment }: InvoiceStepContext): Prescription {
  if (currentTreatment) return currentTreatment;
  throw new InvalidOperationException(`Il n'existe de traitement courant auquel affecter un ${record}.`);
}
