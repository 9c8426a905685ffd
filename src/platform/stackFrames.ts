/**
 * The frames of a stack text, one a line. The web views write them differently, "at run (app.js:3:7)" or
 * "run@app.js:3:7", and some put the error's message before them.
 */
export const stackFrames = (stack: string): string[] =>
  stack
    .split("\n")
    .map((line) => line.trim())
    .filter((line) => /^at |@\[native code\]$|:\d+:\d+\)?$/.test(line));
