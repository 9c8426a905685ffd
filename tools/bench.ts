import * as everything from "../src/engine.js";
import { engine } from "../src/shared.js";
import { benchmarks } from "./benchmarks/index.js";

Object.assign(engine, everything);

/**
 * Prints how much slower each operation is than a plain yardstick that is measured in the same run, so
 * that the figures compare between machines. A ratio above its limit fails the command.
 */
for (const { name, limit, measure } of benchmarks) {
  const ratio = await measure();
  if (ratio > limit) process.exitCode = 1;
  console.log(`${ratio > limit ? "SLOW" : "ok  "} ${ratio.toFixed(2)} (limit ${limit}) ${name}`);
}
