export * from "./HpExecuteBuilder.js";
export * from "./LocalityBuilder.js";
export * as NavigationObjects from "./NavigationObjects.js";
export * from "./PatientBuilder.js";
export * from "./PrescriberBuilder.js";
export * from "./PrescriptionBuilder.js";
export * from "./TreatmentCareInfos.js";
