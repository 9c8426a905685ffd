/*
 * Checks both ways of writing frames, a message whose "10:30" must not pass for a position, and a
 * text without frames, which gives an empty list.
 */
import { expect, test } from "vitest";
import { stackFrames } from "./stackFrames.js";

test.each([
  [
    "Error: Réessayer at 10:30\n\n    at run (app.js:3:7)\n    at async app.js:9:1",
    ["at run (app.js:3:7)", "at async app.js:9:1"],
  ],
  ["run@https://host/app.js:3:7\nforEach@[native code]", ["run@https://host/app.js:3:7", "forEach@[native code]"]],
  ["only a message", []],
])("only the frames of a stack text are kept: %j", (stack, frames) => {
  expect(stackFrames(stack)).toEqual(frames);
});
