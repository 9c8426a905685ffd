export * as EngineLoader from "./EngineLoader.js";
