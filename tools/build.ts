import { existsSync, readdirSync } from "node:fs";
import { copyFile, mkdir, readFile, rm, writeFile } from "node:fs/promises";
import { dirname, join, relative, resolve } from "node:path";
import { build, type Plugin, transform } from "esbuild";
import type { Module } from "../src/modules.js";
import { packageModules } from "./packageModules.js";

const source = resolve("src");
const target = "es2022";

/** Source files that belong to no folder; they go into the first script. */
const rootFiles = ["shared.ts", "modules.ts"];

const filesOf = (folder: string): string[] => {
  const path = join(source, folder);
  if (!existsSync(path)) return [];
  return readdirSync(path)
    .filter((name) => name.endsWith(".ts") && !/\.(test|fixture|d)\.ts$/.test(name))
    .map((name) => `${folder}/${name}`);
};

const withoutEnding = (file: string) => file.replace(/\.(ts|js)$/, "");

/** Files of other scripts stay imports, which the page answers from its register. */
function otherScriptsOutside(files: readonly string[]): Plugin {
  const own = new Set(files.map(withoutEnding));
  return {
    name: "other-scripts-outside",
    setup(context) {
      context.onResolve({ filter: /^\./ }, ({ path, resolveDir }) => {
        const file = withoutEnding(relative(source, join(resolveDir, path)));
        return own.has(file) ? { path: join(source, `${file}.ts`) } : { path: file, external: true };
      });
    },
  };
}

/** Registers the files, publishes the folders' indexes on `engine`, and only then installs the folders. */
function entryOf(files: readonly string[]): string {
  const linesFor = (ending: string, toLine: (file: string, path: string) => string) =>
    files.flatMap((file, i) => (file.endsWith(ending) ? [toLine(`file${i}`, withoutEnding(file))] : []));
  return [
    'import { engine } from "./shared.js";',
    ...linesFor(".ts", (file, path) => `import * as ${file} from "./${path}.js";`),
    ...linesFor(".ts", (file, path) => `daxoModules.registerFile("${path}", ${file});`),
    ...linesFor("/index.ts", (file) => `daxoModules.publish(engine, ${file});`),
    ...linesFor("/install.ts", (file) => `${file}.install();`),
  ].join("\n");
}

async function buildScript(module: Module, ownRootFiles: readonly string[] = []): Promise<string> {
  const files = [...ownRootFiles, ...module.folders.flatMap(filesOf)];
  if (!files.length) return "";
  const result = await build({
    stdin: { contents: entryOf(files), resolveDir: source, sourcefile: module.script },
    bundle: true,
    write: false,
    format: "cjs",
    target,
    // A record's class name is its request path.
    keepNames: true,
    // The files that a plugin finds don't bring it along, and it decides which fields an object has.
    tsconfig: "tsconfig.json",
    plugins: [otherScriptsOutside(files)],
    banner: { js: "(function (require) {" },
    footer: { js: "})(daxoModules.importFile);" },
  });
  return result.outputFiles[0]?.text ?? "";
}

async function pageModules(): Promise<string> {
  const text = await readFile(join(source, "pageModules.ts"), "utf8");
  return (await transform(text, { loader: "ts", format: "iife", target })).code;
}

/** Writes the host package: every script at its own path, and the test page. */
async function buildPackage(output: string): Promise<void> {
  await rm(output, { recursive: true, force: true });
  await Promise.all(
    packageModules.map(async (module, i) => {
      const path = join(output, "Scripts/kelm", `${module.script}.js`);
      const text = i ? await buildScript(module) : (await pageModules()) + (await buildScript(module, rootFiles));
      await mkdir(dirname(path), { recursive: true });
      await writeFile(path, text);
    }),
  );
  await mkdir(join(output, "bridge"), { recursive: true });
  await copyFile(join(source, "shell/testing/mob.index.html"), join(output, "bridge/mob.index.html"));
}

await buildPackage("dist");
console.log("The host package is in dist/");
