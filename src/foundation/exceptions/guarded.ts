import { reportError } from "./reportError.js";

/** Wraps a callback with which an operation goes on after a question, a screen, a request or another operation. */
export type Resume = <Args extends unknown[]>(step: (...args: Args) => void) => (...args: Args) => void;

/** Ends with `done`. Any other callback with which it goes on after a wait is wrapped in `resume`. */
export type Work<Results extends unknown[]> = (done: (...results: Results) => void, resume: Resume) => void;

/**
 * Runs an operation that may wait, and calls back exactly once. What its first step or a resumed one throws is
 * shown, and the callback then gets the failure. The callback runs outside the guard: its errors are its own.
 *
 *     guarded(callback, [false], (done, resume) => openScreen(model, resume((amount) => done(apply(amount)))));
 *
 * A step that is resumed at once waits for the running one to return, so a walk over a list is a loop.
 * An operation whose errors aren't to be shown brings its own `report`, which must call `fail`.
 */
export function guarded<Results extends unknown[]>(
  callback: (...results: Results) => void,
  failure: NoInfer<Results>,
  work: Work<NoInfer<Results>>,
  report: (error: unknown, fail: () => void) => void = reportError,
): void {
  const waiting: (() => void)[] = [];
  let isRunning = false;
  let outcome: Results | null = null;

  const run = (step: () => void): void => {
    if (outcome) return;
    waiting.push(step);
    if (isRunning) return;
    isRunning = true;
    try {
      while (waiting.length && !outcome) waiting.shift()?.();
    } catch (error) {
      outcome = failure;
      report(error, () => callback(...failure));
      return;
    }
    isRunning = false;
    if (outcome) callback(...outcome);
  };
  const resume: Resume =
    (step) =>
    (...args) =>
      run(() => step(...args));
  const done = resume((...results: Results) => {
    outcome = results;
  });
  run(() => work(done, resume));
}

/** For steps whose errors are the caller's to handle. */
export const unguarded: Resume = (step) => step;

/** The promise form of an operation. It never rejects. */
export const promised = <T>(failure: T, work: (resolve: (value: T) => void) => void): Promise<T> =>
  new Promise((resolve) => guarded<[T]>(resolve, [failure], work));
