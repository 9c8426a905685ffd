/*
 * Puts a phase that computes nothing in the engine's place. `applyRules` only records its invoices
 * and callback, and the test later calls `end` with the outcome it wants.
 */
import { stubEngine } from "../../../test/stubEngine.fixture.js";
import { AmoPhaseStep } from "../../codes/amo/AmoPhaseStep.js";
import type { CdcSvRuleApplyResult } from "../../codes/amo/CdcSvRuleApplyResult.js";
import type { Invoice } from "../../records/invoices/invoice/Invoice.js";
import type { CdcSvRuleException } from "../../records/ruleFailures/CdcSvRuleException.js";
import type { SchemaPhaseAmo } from "../../rules/amo/phase/SchemaPhaseAmo.js";

interface Run {
  invoices: Invoice[];
  end(result: CdcSvRuleApplyResult, returned?: Invoice[] | null, failure?: CdcSvRuleException): void;
}

/** Until the test ends, each AMO phase waits in this list for the test to end it. */
export function holdAmoPhases(): Run[] {
  const runs: Run[] = [];
  class HeldPhase {
    applyRules(invoices: Invoice[], callback: Parameters<SchemaPhaseAmo["applyRules"]>[1]): void {
      runs.push({
        invoices,
        // Without `returned` the phase's own list goes back, including what the test pushed into
        // it. An explicit null stays null, since a default replaces only undefined.
        end: (result, returned = invoices, failure) => callback(AmoPhaseStep.Finish, result, failure ?? null, returned),
      });
    }
  }
  stubEngine({ SchemaPhaseAmo: HeldPhase });
  return runs;
}
