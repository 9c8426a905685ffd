export * from "./PopupPageController.js";
export * from "./ReadOnlyablePopupPageController.js";
