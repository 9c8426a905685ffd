export * from "./grids/BdkGridManager.js";
export * from "./grids/GridManagerBase.js";
export * from "./grids/TreatmentCareGridManager.js";
export * from "./grids/TreatmentCareWidgetGridManager.js";
export * from "./grids/TreatmentGridHelper.js";
export * from "./rhythm/RepetitionManager.js";
