/** What the engine does with health professionals outside the form that edits one. */
export * from "./checkExistenceInDatabase.js";
export * from "./cpsReading.js";
export * from "./getDefaultLogedHp.js";
export * from "./hpRequests.js";
