/** The wizard's workflow: which step follows which, and how a run ends. */
export * from "./amoSupportCloning.js";
export * from "./endOfEntry.js";
export { deleteSavedPrescriptions, deleteTreatments } from "./prescriptionDeletion.js";
export * from "./stepRoutes.js";
export * from "./thirdPayingDefaults.js";
