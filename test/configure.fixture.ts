import { vi } from "vitest";
import { globals } from "../src/shared.js";
import type { KelmConfigCls } from "../src/shell/config/KelmConfigCls.js";

/** Changes the configuration until the test ends. */
export function configure(settings: Partial<KelmConfigCls>): void {
  vi.stubGlobal("KelmConfig", Object.assign(Object.create(globals.KelmConfig), settings));
}
