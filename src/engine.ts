/** Everything that the folders publish. Import it only as a type: `engine` of `shared.ts` holds the loaded engine. */
export * from "./codes/admin/index.js";
export * from "./codes/application/index.js";
export * from "./codes/sv/index.js";
export * from "./foundation/classes/index.js";
export * from "./foundation/exceptions/index.js";
export * from "./foundation/objects/index.js";
export * from "./foundation/reflection/index.js";
export * from "./foundation/tools/index.js";
export * from "./records/parameter/index.js";
export * from "./shell/attachBridge/index.js";
export * from "./shell/bridge/index.js";
export * from "./shell/config/index.js";
export * from "./shell/main/index.js";
export * from "./shell/testing/index.js";
