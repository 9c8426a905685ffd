export * as AmoSupportManager from "./AmoSupportManager.js";
export * from "./SelectAmoCoverageModel.js";
export * from "./SelectAmoCoveragePageController.js";
