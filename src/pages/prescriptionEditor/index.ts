export * from "./PageContext.js";
export * from "./PrescriptionEditingPageController.js";
