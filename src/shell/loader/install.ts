import { hostNames } from "./hostNames.js";

export function install(): void {
  for (const [path, get] of Object.entries(hostNames)) {
    const namespaces = path.split(".");
    const name = namespaces.pop() ?? path;
    Object.defineProperty(namespaces.reduce(namespaceIn, globalThis), name, { get, configurable: true });
  }
}

/** A page may have made the namespace already, with members of its own. */
function namespaceIn(holder: object, name: string): object {
  if (!Reflect.get(holder, name)) Reflect.set(holder, name, {});
  return Reflect.get(holder, name);
}
