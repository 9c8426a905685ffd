export interface BrowserPlugin {
  readonly name: string;
}

const page = globalThis as {
  readonly navigator?: { readonly appName?: string; readonly plugins?: ArrayLike<BrowserPlugin> };
  readonly orientation?: number;
  readonly sessionStorage?: { getItem(key: string): string | null };
  readonly localStorage?: { getItem(key: string): string | null };
  readonly ActiveXObject?: new (name: string) => object;
};

export const applicationName = (): string => page.navigator?.appName ?? "";

export const browserPlugins = (): BrowserPlugin[] => Array.from(page.navigator?.plugins ?? []);

/** Only the window of a device that can be turned has one. */
export const hasOrientation = (): boolean => page.orientation !== undefined;

/** A browser that refuses its storage throws, which counts as no entry. */
export function readStorage(storage: "sessionStorage" | "localStorage", key: string): string | null {
  try {
    return page[storage]?.getItem(key) ?? null;
  } catch {
    return null;
  }
}

/** Null where the control isn't installed, or the browser has none. */
export function createControl(name: string): object | null {
  try {
    return page.ActiveXObject ? new page.ActiveXObject(name) : null;
  } catch {
    return null;
  }
}
