/**
 * The page's register of source files. It opens the first script of the host page. Every later script
 * registers its files here under their own paths, and an import reads them at the time of use: files
 * may call each other across scripts, and a script that loads again replaces what it registered.
 */
type Exports = Record<string, unknown>;

const files = new Map<string, Exports>();

// Importers get an object that inherits the live exports, because a namespace import copies the own
// members that it finds when it runs, which is too early for a script that loads later.
function importFile(path: string): Exports {
  let file = files.get(path);
  if (!file) {
    file = Object.create({ __esModule: true }) as Exports;
    files.set(path, file);
  }
  return file;
}

function publish(target: object, exports: Exports): void {
  for (const name of Object.keys(exports)) {
    Object.defineProperty(target, name, { get: () => exports[name], enumerable: true, configurable: true });
  }
}

function registerFile(path: string, exports: Exports): void {
  publish(Object.getPrototypeOf(importFile(path)) as object, exports);
}

Object.assign(globalThis, { daxoModules: { importFile, publish, registerFile } });
