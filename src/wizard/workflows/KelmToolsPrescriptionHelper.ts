/** The requests and dialogs around a stored prescription. */
export * from "../../rules/amo/phase/validePeriodOverlap.js";
export * from "./prescriptions/absences.js";
export * from "./prescriptions/deleting.js";
export * from "./prescriptions/duplicating.js";
export * from "./prescriptions/editing.js";
export * from "./prescriptions/loading.js";
export * from "./prescriptions/planningSummary.js";
export * from "./prescriptions/planningWindow.js";
export * from "./prescriptions/stopping.js";
export * from "./prescriptions/verifying.js";
