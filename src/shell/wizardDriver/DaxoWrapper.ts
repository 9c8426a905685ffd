/*
 * Answers the host's questions about the run and passes on its commands. Nothing is kept here: a
 * function that needs a step looks up the published globals anew, through `onShow` for a context
 * and `modelOnShow` for a model of a given class. Both throw when no step is on show, and
 * `modelOnShow` also when the model is of another class, so the host must call while the right
 * step is open.
 */
import { InvoiceStep } from "../../codes/prescriptions/InvoiceStep.js";
import type { SecureType } from "../../codes/secureTypes/SecureType.js";
import { SecureTypeHelper } from "../../codes/secureTypes/SecureTypeHelper.js";
import * as Dates from "../../foundation/dates/Dates.js";
import { InvalidOperationException } from "../../foundation/exceptions/InvalidOperationException.js";
import * as Strings from "../../foundation/texts/Strings.js";
import { Patient } from "../../records/people/patients/Patient.js";
import type { SavedPrescriber } from "../../services/edition/savePrescriber.js";
import { globals } from "../../shared.js";
import { PrescriptionJPCModelBase } from "../../wizard/steps/models/PrescriptionJPCModelBase.js";
import { TreatmentCareAgreementModel } from "../../wizard/steps/treatment/TreatmentCareAgreementModel.js";
import { modelOnShow, onShow } from "./stepOnShow.js";

// What the host asks of the step on show, between two views. Only the first two need no step.

export const daxoIsFseWithVitale = (type: SecureType): boolean => SecureTypeHelper.isFseWithVitale(type);

export const daxoGetDatesFromStringArray = (texts: readonly string[]): Date[] => Dates.getDatesFromStringArray(texts);

/**
 * A missing or blank identifier counts as no complementary.
 */
export const daxoIsComplementaryInPatient = (): boolean =>
  !Strings.isNullOrWhiteSpace(patientOnShow().AttestationAmcSupportId);

export const daxoIsMutualInVitale = (): boolean => patientOnShow().isMutualInVitale();

export const daxoIsMutualInBeneficiaryAmoServiceInVitale = (): boolean =>
  patientOnShow().isMutualInBeneficiaryAmoServiceInVitale();

export const daxoIsAmcInVitale = (): boolean => patientOnShow().isAmcInVitale();

export const daxoCreateNewPrescriber = (): void => modelOnShow(PrescriptionJPCModelBase).createNewPrescriber();

/**
 * The answer comes through the callback, perhaps only after an alert or a server reply, so nothing
 * is returned.
 */
export const daxoSavePrescriber = (callback: (answer: SavedPrescriber) => void): void =>
  modelOnShow(PrescriptionJPCModelBase).savePrescriber(callback);

export const daxoCancelTreatment = (): void => onShow(globals.TheMainContext).cancelTreatment();

export const daxoIsAgreementRequired = (): boolean =>
  onShow(globals.TheMainContext).currentTreatment.isTreatmentAgreementRequired();

/** Only the steps of the treatments and their agreements tell a stored prescription from a new one. */
export function daxoCurrentPrescriptionIsNew(): boolean {
  const { EditTreatment, EditTreatmentList, EditTreatmentAgreement } = InvoiceStep;
  const step = onShow(globals.TheStepJumper).getStep();
  const tells = [EditTreatment, EditTreatmentList, EditTreatmentAgreement].includes(step);
  // On the header's step `tells` is false, so the answer is true and the treatment isn't read. On
  // EditTreatment the answer is `isNew()`.
  return !tells || onShow(globals.TheMainContext).currentTreatment.isNew();
}

/** With an answer the request counts as sent, as in its view. */
export function daxoSaveTreatmentAgreementResponse(response: unknown): void {
  const { current } = modelOnShow(TreatmentCareAgreementModel);
  // Without a current agreement the response is dropped silently.
  if (!current) return;
  current.saveTreatmentAgreementAmoResponse(response);
  // Must follow the saving, so that `isSent()` sees the new response.
  current.treatmentCareAgreement.agreementSent = current.treatmentCareAgreement.isSent();
}

/** Some models name a patient; the others are about that of the run's prescription. */
function patientOnShow(): Patient {
  // `Reflect.get` gives undefined for a context without that field, and the type test then leads
  // to the run's patient. The `?.` lets a missing main context reach the exception below.
  const named: unknown = Reflect.get(onShow(globals.TheInvoiceStepContext), "patient");
  const patient = named instanceof Patient ? named : globals.TheMainContext?.currentTreatment.Patient;
  if (!patient) throw new InvalidOperationException("L'étape affichée n'a pas de patient.");
  return patient;
}
