/*
 * Checks how the two iterators walk a list whose steps report through a `next` callback, at once
 * or later. A report without a box, or with a success, leads to the next item. A box, a failure or
 * an exception ends the run, and `terminate` gets the result. Most tests count the calls of
 * `terminate`, because a step that reports twice, or an end that throws, could easily cause one
 * too many. The two classes differ in what they hand over: a message box or a `Success`.
 */
import { expect, test, vi } from "vitest";
import { DialogResult } from "../messages/DialogResult.js";
import { MessageBoxInfo } from "../messages/MessageBoxInfo.js";
import type { AsyncStep } from "./AsyncIteratorBase.js";
import { MBIAsyncIterator } from "./MBIAsyncIterator.js";
import { Success } from "./Success.js";
import { SuccessAsyncIterator } from "./SuccessAsyncIterator.js";

const box = new MessageBoxInfo("Carte illisible", "Lecture");

// The items show how far the run came. After a box or an exception at item 2, item 3 must not be
// started. An exception arrives as a box built from it, so the caller handles both in the same
// way.
test.each<[string, AsyncStep<number, MessageBoxInfo>, number[], unknown]>([
  ["goes on without a box", (_item, next) => next(), [1, 2, 3], null],
  ["ends at the first box", (item, next) => next(item === 2 ? box : null), [1, 2], box],
  [
    "ends at the first exception, with its box",
    (item, next) => {
      if (item === 2) throw new TypeError("panne");
      next();
    },
    [1, 2],
    expect.objectContaining({ title: "Erreur « TypeError »", message: expect.stringContaining("panne") }),
  ],
])("a run %s", (_case, step, expectedItems, expectedEnd) => {
  const action = vi.fn(step);
  const terminate = vi.fn();
  new MBIAsyncIterator().iterate([1, 2, 3], action, terminate);
  expect(action.mock.calls.map(([item]) => item)).toEqual(expectedItems);
  expect(terminate).toHaveBeenCalledExactlyOnceWith(expectedEnd);
});

// The reports are kept and called by hand, as an answer of the user would come. The failure ends
// the run for the moment, and a later success from the same step resumes it with "b".
test("a step waits for the one before; after a failure, the user's second answer can let the run go on", () => {
  const reports: ((result: Success) => void)[] = [];
  const terminate = vi.fn();
  new SuccessAsyncIterator<Success>().iterate(["a", "b"], (_item, next) => reports.push(next), terminate);
  // The second step must not start before the first has reported.
  expect(reports).toHaveLength(1);

  const failure = new Success(false);
  reports[0]?.(failure);
  expect(terminate).toHaveBeenLastCalledWith(failure);
  reports[0]?.(new Success(true));
  const last = new Success(true);
  reports[1]?.(last);
  expect(terminate).toHaveBeenLastCalledWith(last);
  // One call for the failure and one for the end of the resumed run.
  expect(terminate).toHaveBeenCalledTimes(2);
});

// This iterator can't pass a bare box, so the exception is wrapped in a result with `success`
// false.
test("an exception ends a validation as a failure that carries its message box", () => {
  const terminate = vi.fn();
  const fail = () => {
    throw new Error("panne");
  };
  new SuccessAsyncIterator().iterate([1], fail, terminate);
  expect(terminate).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({
      success: false,
      invalidMsgBoxInfo: expect.objectContaining({ title: "Erreur « Error »" }),
    }),
  );
});

// The step cancels the run and then reports a success. Item 2 isn't started, and `terminate` still
// gets the result of the current step.
test("a cancelled run ends when its current step reports", () => {
  const iterator = new SuccessAsyncIterator<Success>();
  const action = vi.fn((_item: number, next: (result: Success) => void) => {
    iterator.cancelIterate();
    next(new Success(true));
  });
  const terminate = vi.fn();
  iterator.iterate([1, 2], action, terminate);
  expect(action).toHaveBeenCalledOnce();
  expect(terminate).toHaveBeenCalledExactlyOnceWith(new Success(true));
});

// With steps that report at once, the end runs while the last step is still on the stack. Its
// exception must reach the caller of `iterate` and not be taken for one of the step, which would
// call `terminate` again with a box.
test.each([new MBIAsyncIterator(), new SuccessAsyncIterator()])("%#: an end that throws is called once", (iterator) => {
  const terminate = vi.fn(() => {
    throw new Error("panne");
  });
  expect(() => iterator.iterate([1, 2, 3], (_item: number, next: () => void) => next(), terminate)).toThrow("panne");
  expect(terminate).toHaveBeenCalledExactlyOnceWith(null);
});

// If the second report counted, a box would be followed by another item, or an item would be
// started twice. The cases cover a box and a plain report, given during the step or after it has
// returned.
test.each([
  ["at once", box, [1], false],
  ["later", box, [1], true],
  ["later", null, [1, 2], true],
])("of a step that reports twice %s, the first report holds (%#)", (_when, first, expectedItems, isLate) => {
  const late: (() => void)[] = [];
  const action = vi.fn<AsyncStep<number, MessageBoxInfo>>((_item, next) => {
    const report = () => {
      next(first);
      next();
    };
    if (isLate) late.push(report);
    else report();
  });
  const terminate = vi.fn();
  new MBIAsyncIterator().iterate([1, 2], action, terminate);
  // The loop also reaches reports added while it runs: in the last case the first report starts
  // item 2, which appends its own.
  for (const report of late) report();
  expect(action.mock.calls.map(([item]) => item)).toEqual(expectedItems);
  expect(terminate).toHaveBeenCalledExactlyOnceWith(first);
});

// Here a second `next` does count, since it comes from the callback of the box that the step
// reported. `terminate` is therefore called twice, first with the question and then with null for
// the completed run.
test("the answer to a step's question lets the run go on", () => {
  const question = new MessageBoxInfo("Continuer ?", "Lecture");
  const ask: AsyncStep<number, MessageBoxInfo> = (_item, next) => {
    question.dialogResultCallback = () => next();
    next(question);
  };
  const terminate = vi.fn();
  new MBIAsyncIterator().iterate([1], ask, terminate);
  question.dialogResultCallback?.(DialogResult.Ok);
  expect(terminate.mock.calls).toEqual([[question], [null]]);
});

// The same rule once `iterate` has returned: the exception goes to whoever makes the late report.
test("an end that throws once a late step has reported isn't called again", () => {
  const terminate = vi.fn(() => {
    throw new Error("panne");
  });
  let report = () => {};
  const keep = (_item: number, next: () => void) => {
    report = next;
  };
  new MBIAsyncIterator().iterate([1], keep, terminate);
  expect(report).toThrow("panne");
  expect(terminate).toHaveBeenCalledOnce();
});

// The steps report at once, so a call nested for each of the 100,000 items would overflow the
// stack.
test("a long list doesn't exhaust the stack", () => {
  const terminate = vi.fn();
  new MBIAsyncIterator().iterate(Array(100_000).fill(0), (_item, next) => next(), terminate);
  expect(terminate).toHaveBeenCalledOnce();
});
