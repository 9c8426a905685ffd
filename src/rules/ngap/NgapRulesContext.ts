import type { eNgapEngineMode } from "../../codes/acts/eNgapEngineMode.js";
import type { Allowance, AllowanceDiverse, AllowancePrice, AllowanceQualifier } from "../../engine.js";

/** The reference data of one run of the NGAP rules. */
export class NgapRulesContext {
  constructor(
    readonly ngapEngineMode: eNgapEngineMode,
    readonly allowances: readonly Allowance[],
    readonly allowanceDiverses: readonly AllowanceDiverse[],
    readonly allowancePrices: readonly AllowancePrice[],
    readonly allowanceQualifiers: readonly AllowanceQualifier[],
  ) {}
}
