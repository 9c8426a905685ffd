import { readdirSync } from "node:fs";
import {
  configurationModules,
  engineModules,
  hostPageModules,
  type Module,
  simulationModules,
} from "../src/modules.js";

const engine = Object.keys(configurationModules).flatMap((service) => engineModules(service) ?? []);

/** Every script of the host package once, those of both apps included; the first opens the host page. */
export const packageModules = [...new Set([...hostPageModules, ...engine, ...simulationModules])];

const longestFirst = packageModules
  .flatMap((module) => module.carries.map((start) => ({ start, module })))
  .sort((a, b) => b.start.length - a.start.length);

/** The script that carries a file, given by its path below `src/` without the ending. */
export const moduleOf = (file: string): Module | undefined =>
  longestFirst.find(({ start }) => `${file}/`.startsWith(`${start}/`))?.module;

/** The files of all floors that go into the package, as paths below `src/` without their endings. */
export const sourceFiles = (): string[] =>
  readdirSync("src", { recursive: true, encoding: "utf8" })
    .filter((file) => file.includes("/") && file.endsWith(".ts") && !/\.(test|fixture|d)\.ts$/.test(file))
    .map((file) => file.slice(0, -".ts".length))
    .sort();
