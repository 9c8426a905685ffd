export * from "./Cache.js";
export * from "./CtorMappingInfo.js";
export * from "./MedicalObject.js";
export * from "./SavableMedicalObject.js";
export * from "./SyncObject.js";
