export * from "./AppendablePopupManager.js";
export * as TestPopup from "./TestPopup.js";
export * from "./WaitPopupManager.js";
