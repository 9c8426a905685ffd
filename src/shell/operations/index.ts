export * from "./GetMajorationsforRdvsInput.js";
export * from "./MobileUiProvider.js";
export * from "./RdvMajoration.js";
export * from "./screens/AmcPhaseUiStep.js";
export * from "./screens/Engine2UiObjCProvider.js";
export * from "./screens/FromVitaleDataLocalitySelector.js";
export * from "./screens/MobileShowUiManager.js";
export * from "./Ui2EngineObjCProvider.js";
