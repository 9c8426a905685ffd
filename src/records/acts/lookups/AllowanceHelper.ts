/** Searches in the allowance tables. Each receives the tables that it reads. */
export * from "./ageIncreases.js";
export * from "./codeLists.js";
export * from "./forcingChecks.js";
export * from "./prices.js";
export * from "./rows.js";
