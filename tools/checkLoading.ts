/*
 * Runs the scripts under dist/ in a fresh VM context for each pair of service and mocking level,
 * and reports the pairs that throw. The package must have been built before.
 */
import { readFileSync } from "node:fs";
import { createContext, runInContext } from "node:vm";
import { configurationModules, engineModules, hostPageModules, simulationModules } from "../src/modules.js";

/** Proves that the built package starts, for both apps and at every mocking level. */
const levels = ["OFF", "ON", "MOCK", "ON_WHIT_NATIVE_PERFORM_POST"];

function start(service: string, level: string): void {
  const page = createContext({ console: { log() {} }, crypto, Event, MOCKING_MOBILE_LEVEL: level });
  // At OFF the simulation stays out, so a script that needs it while loading or starting throws
  // here.
  const simulation = level === "OFF" ? [] : simulationModules;
  for (const { script } of [...hostPageModules, ...(engineModules(service) ?? []), ...simulation]) {
    const filename = `dist/Scripts/kelm/${script}.js`;
    runInContext(readFileSync(filename, "utf8"), page, { filename });
  }
  runInContext("daxoModules.start()", page);
}

for (const service of Object.keys(configurationModules)) {
  for (const level of levels) {
    try {
      start(service, level);
    } catch (error) {
      console.error(`${service} does not start at the level ${level}: ${(error as Error).stack}`);
      // Only the exit code is set, so the remaining pairs still run.
      process.exitCode = 1;
    }
  }
}
