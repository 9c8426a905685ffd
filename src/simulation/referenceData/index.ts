export * as amcFormulas from "./amcFormulas.js";
export * as invoiceMockOptionsBig from "./invoiceMockOptionsBig.js";
export * as ngapMockOptionsBig from "./ngapMockOptionsBig.js";
export * as WorkAccidentSvTables from "./WorkAccidentSvTables.js";
