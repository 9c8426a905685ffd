import { guarded } from "./guarded.js";

/**
 * Runs one stage of a longer flow. What the stage throws is shown, and `onError` follows. `then` runs outside
 * that guard, so that the error of a later stage isn't taken for this one's.
 */
export function guardedStage<Results extends unknown[]>(
  stage: (done: (...results: Results) => void) => void,
  then: (...results: Results) => void,
  onError: () => void,
): void {
  guarded<[Results | null]>(
    (results) => (results ? then(...results) : onError()),
    [null],
    (done) => stage((...results) => done(results)),
  );
}
