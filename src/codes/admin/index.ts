export * from "./DataBaseDump.js";
export * from "./eIndeterminateState.js";
export * from "./eLogicielType.js";
export * from "./eSpecialityCodeHelper.js";
export * from "./FaceBookHelper.js";
export * from "./UserBetaTestStatus.js";
export * from "./UserStatus.js";
export * from "./UserType.js";
