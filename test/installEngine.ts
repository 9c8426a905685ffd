import { engineModules, hostPageModules, type Module } from "../src/modules.js";
import { moduleOf } from "../tools/packageModules.js";

const installers = Object.entries(import.meta.glob<{ install(): void }>("../src/**/install.ts", { eager: true }));

/** Creates the shared singletons anew, in the order of the scripts as the page does. By default: the main app's. */
export function installEngine(
  modules: readonly Module[] = [...hostPageModules, ...(engineModules("TarvoOlvaMobile") ?? [])],
): void {
  for (const module of modules) {
    for (const [path, { install }] of installers) {
      if (moduleOf(path.slice("../src/".length, -".ts".length)) === module) install();
    }
  }
}
