import { readFileSync } from "node:fs";
import { copyFile, mkdir, rm, writeFile } from "node:fs/promises";
import { dirname, join } from "node:path";
import { type TransformOptions, transform } from "esbuild";
import { hostPageModules, type Module } from "../src/modules.js";
import { moduleOf, packageModules, sourceFiles } from "./packageModules.js";

const options = {
  loader: "ts",
  // The oldest web views, as the README names them. The `lib` of tsconfig.json holds no more than they have.
  target: ["chrome97", "ios15.4"],
  // A record's class name is its request path.
  keepNames: true,
  // It decides which fields an object has.
  tsconfigRaw: readFileSync("tsconfig.json", "utf8"),
} satisfies TransformOptions;

/** Source files that belong to no floor; they go into the first script. */
const rootFiles = ["shared", "modules"];

const packagedFiles = new Set([...rootFiles, ...sourceFiles().filter(moduleOf)].map((file) => `${file}.js`));

const sourceOf = (file: string) => readFileSync(`src/${file}.ts`, "utf8");

/** esbuild opens each file with the helper functions that it needs; the package holds each of them once. */
const helpers = new Map<string, string>();
const leadingHelper = /^var (__\w+) = [\s\S]*?;\n(?![ })])/;

function withoutHelpers(code: string): string {
  const helper = leadingHelper.exec(code);
  if (!helper?.[1]) return code;
  helpers.set(helper[1], helper[0]);
  return withoutHelpers(code.slice(helper[0].length));
}

async function definitionOf(file: string): Promise<string> {
  const { code } = await transform(sourceOf(file), { ...options, format: "cjs", sourcefile: `src/${file}.ts` });
  const body = withoutHelpers(code.replace(/^"use strict";\n/, "")).replace(
    /(?<!\.)\brequire\("([^"]*)"\)/g,
    (_, path: string) => `require("${findImported(file, path)}")`,
  );
  return `daxoModules.define("${file}", (module, require) => {\n${body}});\n`;
}

/** Without this check, a missing file would only be noticed in the page, when something first uses it. */
function findImported(file: string, path: string): string {
  const imported = join(dirname(file), path);
  if (!packagedFiles.has(imported)) throw new Error(`src/${file}.ts imports "${path}", which isn't in the package`);
  return imported.slice(0, -".js".length);
}

function scriptOf(module: Module, definitions: readonly string[]): string {
  if (!definitions.length) return "";
  const start = hostPageModules.includes(module) ? "daxoModules.start();\n" : "";
  const names = [...helpers.keys()].join(", ");
  return `(() => {\n"use strict";\nconst { ${names} } = daxoModules.helpers;\n${definitions.join("")}})();\n${start}`;
}

async function register(): Promise<string> {
  const { code } = await transform(sourceOf("pageModules"), { ...options, format: "iife" });
  const names = [...helpers.keys()].join(", ");
  return `${code}daxoModules.helpers = (() => {\n${[...helpers.values()].join("")}return { ${names} };\n})();\n`;
}

/** Writes the host package: every script at its own path, and the test page. */
async function buildPackage(output: string): Promise<void> {
  const files = sourceFiles();
  const filesOf = (module: Module, i: number) => [
    ...(i ? [] : rootFiles),
    ...files.filter((file) => moduleOf(file) === module),
  ];
  const definitions = await Promise.all(
    packageModules.map((module, i) => Promise.all(filesOf(module, i).map(definitionOf))),
  );
  await rm(output, { recursive: true, force: true });
  for (const [i, module] of packageModules.entries()) {
    const path = join(output, "Scripts/kelm", `${module.script}.js`);
    await mkdir(dirname(path), { recursive: true });
    await writeFile(path, (i ? "" : await register()) + scriptOf(module, definitions[i] ?? []));
  }
  await mkdir(join(output, "bridge"), { recursive: true });
  await copyFile("src/shell/testPage/mob.index.html", join(output, "bridge/mob.index.html"));
}

await buildPackage("dist");
console.log("The host package is in dist/");
