import { existsSync, readdirSync } from "node:fs";
import { copyFile, mkdir, readFile, rm, writeFile } from "node:fs/promises";
import { dirname, join, relative, resolve } from "node:path";
import { build, type Plugin, transform } from "esbuild";
import {
  configurationModules,
  engineModules,
  hostPageModules,
  type Module,
  simulationModules,
} from "../src/modules.js";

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

function entryOf({ folders }: Module, files: readonly string[]): string {
  const lines = files.flatMap((file, i) => [
    `import * as file${i} from "./${withoutEnding(file)}.js";`,
    `daxoModules.registerFile("${withoutEnding(file)}", file${i});`,
  ]);
  const has = (file: string) => files.includes(file);
  folders.forEach((folder, i) => {
    if (has(`${folder}/index.ts`)) {
      lines.push(`import * as index${i} from "./${folder}/index.js";`);
      lines.push(`import { engine as engine${i} } from "./shared.js";`, `daxoModules.publish(engine${i}, index${i});`);
    }
  });
  folders.forEach((folder, i) => {
    if (has(`${folder}/install.ts`)) lines.push(`import { install as install${i} } from "./${folder}/install.js";`);
  });
  folders.forEach((folder, i) => {
    if (has(`${folder}/install.ts`)) lines.push(`install${i}();`);
  });
  return lines.join("\n");
}

async function buildScript(module: Module, ownRootFiles: readonly string[] = []): Promise<string> {
  const files = [...ownRootFiles, ...module.folders.flatMap(filesOf)];
  if (!files.length) return "";
  const result = await build({
    stdin: { contents: entryOf(module, files), resolveDir: source, sourcefile: module.script },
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
  const [first, ...others] = hostPageModules as [Module, ...Module[]];
  const services = Object.keys(configurationModules);
  const engine = new Set(services.flatMap((service) => engineModules(service) ?? []));
  await rm(output, { recursive: true, force: true });

  const write = async (module: Module, text: string) => {
    const path = join(output, "Scripts/kelm", `${module.script}.js`);
    await mkdir(dirname(path), { recursive: true });
    await writeFile(path, text);
  };
  await write(first, (await pageModules()) + (await buildScript(first, rootFiles)));
  await Promise.all([...others, ...engine, ...simulationModules].map(async (m) => write(m, await buildScript(m))));

  await mkdir(join(output, "bridge"), { recursive: true });
  await copyFile(join(source, "shell/testing/mob.index.html"), join(output, "bridge/mob.index.html"));
}

await buildPackage("dist");
console.log("The host package is in dist/");
