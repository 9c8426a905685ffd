export * as EngineLoader from "./EngineLoader.js";
export * as WizardEntries from "./WizardEntries.js";
