export * from "./EditableListAction.js";
export * from "./eEditableListAction.js";
export * from "./Key.js";
export * from "./MenuPage.js";
export * from "./PageControllerMode.js";
export * from "./PeriodPickerMode.js";
