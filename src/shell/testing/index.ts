export * from "./DxaoEngineTest.js";
