import { CdcSvRuleApplyResult } from "../../../codes/amo/CdcSvRuleApplyResult.js";
import type { CdcSvRuleException } from "../../../records/ruleFailures/CdcSvRuleException.js";
import type { SchemaPhaseAmo } from "./SchemaPhaseAmo.js";

const { Success, Stopped } = CdcSvRuleApplyResult;

export type StepCallback = (result: CdcSvRuleApplyResult, failure?: CdcSvRuleException | null) => void;

/** Throws, or reports once. What it does itself after a wait goes through `_guarded` of the phase. */
export type Step = (phase: SchemaPhaseAmo, done: StepCallback) => void;

export type CheckCallback = (success: boolean) => void;

/** A check that answers false has told the user why. */
export const reportTo =
  (done: StepCallback): CheckCallback =>
  (success) =>
    done(success ? Success : Stopped);

export const inSequence =
  (first: Step, ...later: Step[]): Step =>
  (phase, done) => {
    const [second, ...others] = later;
    const goOn: StepCallback = (result, failure) =>
      result === Success && second ? inSequence(second, ...others)(phase, done) : done(result, failure);
    first(phase, phase._guarded(goOn));
  };

/** A step that waits for nothing, and fails by throwing. */
export const atOnce =
  (work: (phase: SchemaPhaseAmo) => void): Step =>
  (phase, done) => {
    work(phase);
    done(Success);
  };
