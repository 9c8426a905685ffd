/*
 * Carries the engine mode and the reference tables together, so that the code which builds acts
 * and sessions needs one argument for them. It has no logic of its own, and each session gets the
 * same arrays, not copies.
 */
import type { eNgapEngineMode } from "../../codes/acts/eNgapEngineMode.js";
import type { Allowance } from "../../records/acts/allowances/Allowance.js";
import type { AllowanceDiverse } from "../../records/acts/allowances/AllowanceDiverse.js";
import type { AllowanceQualifier } from "../../records/acts/allowances/AllowanceQualifier.js";
import type { AllowancePrice } from "../../records/acts/prices/AllowancePrice.js";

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
