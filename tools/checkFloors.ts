import { readFileSync } from "node:fs";
import { dirname, join } from "node:path";
import { moduleOf, sourceFiles } from "./packageModules.js";

/** From the ground up. A file may import from its own floor and from those below. */
const floors = [
  "platform",
  "foundation",
  "codes",
  "records",
  "services",
  "invoicing",
  "rules",
  "wizard",
  "pages",
  "shell",
  "simulation",
];

const published = readFileSync("src/engine.ts", "utf8");
const problems: string[] = [];

for (const file of sourceFiles()) {
  if (!moduleOf(file)) problems.push(`${file}: no script of modules.ts carries it`);
  if (file.endsWith("/index")) checkIndex(file);
  checkImports(file);
}

function checkIndex(file: string): void {
  if (file.split("/").length !== 3) problems.push(`${file}: only a room has an index, which names its sub-folders too`);
  else if (!published.includes(`"./${file}.js"`)) problems.push(`${file}: engine.ts does not publish it`);
}

function checkImports(file: string): void {
  const text = readFileSync(`src/${file}.ts`, "utf8");
  for (const [, service] of text.matchAll(/^import \{[^}]*\} from "[^"]*\/(Strings|Dates|Guid)\.js";/gm)) {
    problems.push(`${file}: services share names, so write \`import * as ${service}\``);
  }
  for (const [, path] of text.matchAll(/^(?:import|export) (?!type )[^;]*?from "([^"]+)";/gm)) {
    if (!path?.startsWith(".")) {
      problems.push(`${file}: imports the package "${path}", but the engine has no run-time dependency`);
      continue;
    }
    const imported = join(dirname(file), path);
    if (imported === "engine.js") problems.push(`${file}: imports the whole engine; use \`engine\` of shared.ts`);
    if (floorOf(imported) > floorOf(file)) problems.push(`${file}: imports ${imported} from a floor above`);
  }
}

/** The files beside the floors, such as shared.ts, lie below them all. */
function floorOf(file: string): number {
  return floors.indexOf(file.split("/")[0] ?? "");
}

for (const problem of problems) console.error(problem);
if (problems.length) process.exitCode = 1;
