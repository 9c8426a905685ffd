export * from "./FusionPageControllerModel.js";
export * as PatientManager from "./PatientManager.js";
export * from "./ShowUiManager.js";
export * as WidgetEvents from "./WidgetEvents.js";
