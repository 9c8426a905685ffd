export * from "./InputsValidationResult.js";
export * from "./ModelInputsValidationResult.js";
export * from "./PageControllerModel.js";
