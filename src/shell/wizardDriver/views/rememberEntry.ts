import { takeSnapshot } from "../../../foundation/objects/takeSnapshot.js";
import { TreatmentCareAgreementAsking } from "../../../invoicing/contexts/wizardRun/TreatmentCareAgreementAsking.js";
import { MedicalObject } from "../../../records/core/MedicalObject.js";
import { Patient } from "../../../records/people/patients/Patient.js";
import { PageControllerModel } from "../../../services/pageControllers/PageControllerModel.js";

/** The patient follows the server: what a step has saved on their file stays there. */
const isEntered = (value: object): boolean =>
  value instanceof MedicalObject
    ? !(value instanceof Patient)
    : value instanceof PageControllerModel || value instanceof TreatmentCareAgreementAsking;

/**
 * Gives the function that puts a step's model and its records back as they are now. Writing the former answers again
 * wouldn't do: the handlers and checks of the refused ones have written elsewhere too.
 */
export const rememberEntry = (model: object): (() => void) => takeSnapshot(model, isEntered);
