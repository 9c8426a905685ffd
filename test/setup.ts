import { afterEach, vi } from "vitest";
import * as everything from "../src/engine.js";
import { engineModules, hostPageModules } from "../src/modules.js";
import { engine } from "../src/shared.js";

/** Loads the main app's engine as the host page does, so that every test file starts with new singletons. */
const installers = import.meta.glob<{ install(): void }>("../src/*/*/install.ts", { eager: true });

Object.assign(engine, everything);
for (const { folders } of [...hostPageModules, ...(engineModules("TarvoOlvaMobile") ?? [])]) {
  for (const folder of folders) installers[`../src/${folder}/install.ts`]?.install();
}

afterEach(() => {
  vi.unstubAllGlobals();
});
