export * from "./CdcSvRuleException.js";
export * as CdcSvRuleExceptionBuilder from "./CdcSvRuleExceptionBuilder.js";
export * as CdcSvRuleExceptionInfoBuilder from "./CdcSvRuleExceptionInfoBuilder.js";
export * from "./CdcSvRulePrescriptionException.js";
export * from "./ruleFailureKinds.js";
