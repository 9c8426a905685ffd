export * as Type from "./Type.js";
