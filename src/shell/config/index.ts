export * from "./AcquisitionServer.js";
export * from "./Cps3Server.js";
export * from "./CpsServer.js";
export * from "./FsvServer.js";
export * from "./KelmConfigCls.js";
export * from "./SystemServer.js";
export * from "./TunnelDefaultValues.js";
