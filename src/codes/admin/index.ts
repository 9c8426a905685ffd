export * from "./eLogicielType.js";
export * from "./UserBetaTestStatus.js";
export * from "./UserStatus.js";
export * from "./UserType.js";
