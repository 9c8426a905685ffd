import { vi } from "vitest";
import { globals } from "./shared.js";
import type { KelmConfigCls } from "./shell/config/KelmConfigCls.js";

/** Changes the configuration until the test ends. */
export function configure(settings: Partial<KelmConfigCls>): void {
  vi.stubGlobal("KelmConfig", Object.assign(Object.create(globals.KelmConfig), settings));
}
