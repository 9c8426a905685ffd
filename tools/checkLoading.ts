import { readFileSync } from "node:fs";
import { createContext, runInContext } from "node:vm";
import { configurationModules, engineModules, hostPageModules, simulationModules } from "../src/modules.js";

/**
 * Runs the built scripts in their order, as the page does. One that needs a later script at its top level fails
 * there, though not in the unit tests, which load file by file.
 */
const problems = new Set<string>();

for (const service of Object.keys(configurationModules)) {
  const page = createContext({ console: { log() {} }, crypto, Event });
  for (const { script } of [...hostPageModules, ...(engineModules(service) ?? []), ...simulationModules]) {
    const path = `dist/Scripts/kelm/${script}.js`;
    const code = readFileSync(path, "utf8");
    try {
      runInContext(code, page, { filename: path });
    } catch (error) {
      problems.add(describe(String((error as Error).stack), path, code));
    }
  }
}

/** Names the source file, which stands in a comment above its code. */
function describe(stack: string, path: string, code: string): string {
  const line = Number(stack.split(`${path}:`)[1]?.split(/\D/)[0]);
  const source = code
    .split("\n")
    .slice(0, line)
    .findLast((text) => text.startsWith("// src/"));
  return `${source?.slice(3) ?? path}: ${/^\w*Error: .*/m.exec(stack)?.[0] ?? stack}`;
}

for (const problem of problems) console.error(problem);
if (problems.size) process.exitCode = 1;
