export * from "./EditHpBasePageController.js";
export * from "./EditHpMssPageController.js";
export * from "./EditHpPageController.js";
export * from "./HpBaseEditionViewModel.js";
export * from "./HpEditionViewModel.js";
