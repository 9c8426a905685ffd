import { spawnSync } from "node:child_process";
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { dirname, join, resolve } from "node:path";
import { expect, onTestFinished, test } from "vitest";

/** What `npm run lint` says of these files, given by their paths below `src/`. */
function problemsOf(files: Readonly<Record<string, string>>): string[] {
  const root = mkdtempSync(join(tmpdir(), "floors-"));
  onTestFinished(() => rmSync(root, { recursive: true }));
  for (const [path, text] of Object.entries(files)) {
    mkdirSync(dirname(join(root, "src", path)), { recursive: true });
    writeFileSync(join(root, "src", path), text);
  }
  const script = ["node_modules/tsx/dist/cli.mjs", "tools/checkFloors.ts"].map((path) => resolve(path));
  const { stderr, status } = spawnSync(process.execPath, script, { cwd: root, encoding: "utf8" });
  expect(status).toBe(1);
  return stderr.trim().split("\n");
}

const using = (code: string) => `import { engine } from "../../shared.js";\nexport const use = () => {\n${code}\n};\n`;

// A process of its own takes its time on a busy machine.
test("the engine uses nothing of the simulation, which isn't loaded with a real host", { timeout: 60_000 }, () => {
  const uses = {
    member: "return engine.PrescriptionBuilder;",
    bracket: 'return engine["rows"];',
    service: "return engine.tables?.getRows();",
    destructured: "const {\n  Factory,\n  Mockers: All,\n} = engine;\nreturn [Factory, All];",
    alias: "const all = engine;\nall.Factory.build();\nreturn all.Mockers;",
    fine: 'const { rows } = page;\nconst { Factory } = engine;\n// engine.Mockers\nreturn (all: typeof engine.rows) => [Factory, rows, all, "Mockers"];',
  };
  const problems = problemsOf({
    "engine.ts": 'export * from "./shell/factory/index.js";\nexport * from "./simulation/user/index.js";\n',
    "shell/factory/index.ts": 'export * from "./Factory.js";\n',
    "shell/factory/Factory.ts": "export class Factory {}\n",
    "simulation/user/index.ts":
      'export * from "./builders.js";\nexport * as tables from "./tables.js";\nexport { Own as Mockers } from "./builders.js";\n',
    "simulation/user/builders.ts":
      'import { Factory } from "../../shell/factory/Factory.js";\nexport class PrescriptionBuilder extends Factory {}\nexport class Own {}\nexport const rows = [];\n',
    "simulation/user/tables.ts": "export const getRows = () => [];\n",
    ...Object.fromEntries(Object.entries(uses).map(([name, code]) => [`shell/popups/${name}.ts`, using(code)])),
  });
  expect(problems.map((problem) => problem.replace(/ of the simulation.*/, ""))).toEqual([
    "shell/popups/alias: uses `Mockers`",
    "shell/popups/bracket: uses `rows`",
    "shell/popups/destructured: uses `Mockers`",
    "shell/popups/member: uses `PrescriptionBuilder`",
    "shell/popups/service: uses `tables`",
  ]);
});
