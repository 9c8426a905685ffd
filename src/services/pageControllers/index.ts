export * from "./PageControllerModel.js";
export * from "./PopupPageController.js";
export * from "./ReadOnlyablePopupPageController.js";
