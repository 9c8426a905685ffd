import { readFileSync } from "node:fs";
import { dirname, join } from "node:path";
import { buildSync, transformSync } from "esbuild";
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
const simulated = simulatedNames();
/** These two look first whether the simulation is loaded. */
const simulationStarters: Record<string, string> = {
  "shell/bridge/WebBridgeWrapper": "MobileMockBridge",
  "shell/factory/Factory": "MockFactory",
};
const problems: string[] = [];

for (const file of sourceFiles()) {
  if (!moduleOf(file)) problems.push(`${file}: no script of modules.ts carries it`);
  if (file.endsWith("/index")) checkIndex(file);
  checkImports(file);
  if (!file.startsWith("simulation/")) checkSimulationUses(file);
}

/** What the rooms of the simulation publish on `engine`. */
function simulatedNames(): string[] {
  const contents = published.replace(/^export (?!.*"\.\/simulation\/).*$/gm, "");
  const { metafile } = buildSync({
    stdin: { contents, resolveDir: "src", loader: "ts" },
    bundle: true,
    external: floors.filter((floor) => floor !== "simulation").map((floor) => `./src/${floor}/*`),
    format: "esm",
    outfile: "simulation.js",
    write: false,
    metafile: true,
  });
  return Object.values(metafile.outputs).flatMap((output) => output.exports);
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

/** With a real host the simulation isn't loaded, which neither the compiler nor a test would notice. */
function checkSimulationUses(file: string): void {
  const text = readFileSync(`src/${file}.ts`, "utf8");
  if (!simulated.some((name) => text.includes(name))) return;
  const used = engineUses(text);
  for (const name of simulated) {
    if (!used.has(name) || simulationStarters[file] === name) continue;
    problems.push(`${file}: uses \`${name}\` of the simulation, which isn't loaded with a real host`);
  }
}

/** The names that a file takes from `engine`, as a member or by destructuring, also under another name for it. */
function engineUses(text: string): Set<string> {
  // Without types and comments.
  const { code } = transformSync(text, { loader: "ts" });
  const others = [...code.matchAll(/\bengine as (\w+)|(\w+) = engine[,;)]/g)].map(([, one, other]) => one ?? other);
  const engine = `\\b(?:${["engine", ...others].join("|")})\\b`;
  const uses = code.matchAll(new RegExp(`${engine}[?.["]+\\w+|\\{[^;]*\\} = ${engine}`, "g"));
  return new Set([...uses].flatMap(([use]) => use.match(/\w+/g) ?? []));
}

/** The files beside the floors, such as shared.ts, lie below them all. */
function floorOf(file: string): number {
  return floors.indexOf(file.split("/")[0] ?? "");
}

for (const problem of problems) console.error(problem);
if (problems.length) process.exitCode = 1;
