import { hostNames } from "./hostNames.js";

export function install(): void {
  for (const [name, get] of Object.entries(hostNames)) {
    Object.defineProperty(globalThis, name, { get, configurable: true });
  }
}
