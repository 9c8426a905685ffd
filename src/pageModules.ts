/**
 * The page's register of source files; it opens the first script of the host page. A script only defines its files
 * here. `start` puts those that have arrived in force, and each then runs when it is first imported.
 */
type Exports = Record<string, unknown>;
type Definition = (module: { exports: Exports }, require: (path: string) => Exports) => void;

const arrived = new Map<string, Definition>();
const definitions = new Map<string, Definition>();
const evaluated = new Map<string, Exports>();

function define(path: string, definition: Definition): void {
  arrived.set(path, definition);
}

/** Forgets the files of a load that won't end, so that the next load doesn't install them. */
function discard(): void {
  arrived.clear();
}

/** Publishes the indexes among the files that have arrived, and then installs them in the order of their scripts. */
function start(): void {
  const paths = [...arrived.keys()];
  for (const [path, definition] of arrived) {
    definitions.set(path, definition);
    evaluated.delete(path);
  }
  arrived.clear();
  const filesNamed = (name: string) => paths.filter((path) => path.endsWith(`/${name}`)).map(importFile);
  Object.assign(importFile("shared").engine as object, ...filesNamed("index"));
  for (const { install } of filesNamed("install")) (install as () => void)();
}

function importFile(path: string): Exports {
  const known = evaluated.get(path);
  if (known) return known;
  const definition = definitions.get(path);
  if (!definition) throw new Error(`The file ${path} is not loaded`);
  const module = { exports: {} };
  definition(module, (imported) => (definitions.has(imported) ? importFile(imported) : lateBound(imported)));
  evaluated.set(path, module.exports);
  return module.exports;
}

/**
 * The host page runs before the engine and outlives it, so it reads the engine's files at each use. The names are
 * inherited, because a namespace import keeps the prototype and copies only the own members that it finds.
 */
function lateBound(path: string): Exports {
  return Object.create(new Proxy({}, { get: (_, name: string) => name === "__esModule" || importFile(path)[name] }));
}

const daxoModules = { define, discard, start, importFile };

export type PageModules = typeof daxoModules;

Object.assign(globalThis, { daxoModules });
