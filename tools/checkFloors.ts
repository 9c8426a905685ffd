import { readdirSync, readFileSync } from "node:fs";
import { dirname, join, relative } from "node:path";
import { packageModules } from "./packageModules.js";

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
  "shell",
  "simulation",
];

const folders = new Set(packageModules.flatMap((module) => module.folders));
const published = readFileSync("src/engine.ts", "utf8");
const problems: string[] = [];

const files = readdirSync("src", { recursive: true, encoding: "utf8" }).filter((file) => file.endsWith(".ts"));
for (const file of files) {
  const folder = dirname(file);
  if (folder === ".") continue;
  const isTest = /\.(test|fixture)\.ts$/.test(file);
  if (!isTest && !folders.has(folder)) problems.push(`${file}: modules.ts has no script for this folder`);
  if (file.endsWith("/index.ts") && !published.includes(`"./${folder}/index.js"`)) {
    problems.push(`${file}: engine.ts does not publish it`);
  }
  if (!isTest) checkImports(file);
}

function checkImports(file: string): void {
  const text = readFileSync(join("src", file), "utf8");
  for (const [, path] of text.matchAll(/^(?:import|export) (?!type )[^;]*?from "([^"]+)";/gm)) {
    if (!path?.startsWith(".")) {
      problems.push(`${file}: imports the package "${path}", but the engine has no run-time dependency`);
      continue;
    }
    const imported = relative("src", join("src", dirname(file), path));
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
