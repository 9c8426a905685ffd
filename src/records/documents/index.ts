export * from "./DocumentScorOnPrescription.js";
export * from "./FseDocumentState.js";
export * from "./Ged.js";
export * from "./GedManager.js";
export * from "./ScorPj.js";
