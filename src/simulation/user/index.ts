export { Mockers as AmcPhaseUiStepMockersMockers } from "./amcPhase/Mockers.js";
export * from "./Mockers.js";
export * from "./StepMockerBaseG.js";
export * from "./steps/SelectPatientMockerBase.js";
