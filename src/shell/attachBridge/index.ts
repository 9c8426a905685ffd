export * as BridgeConnection from "./BridgeConnection.js";
