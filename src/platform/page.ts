/** The part of the page that the engine touches, so that no DOM type leaks into its own names. */
export interface PageElement {
  id: string;
  className: string;
  innerHTML: string;
  textContent: string | null;
  appendChild(child: PageElement): unknown;
}

interface ScriptElement extends PageElement {
  src: string;
  onload: (() => void) | null;
  onerror: (() => void) | null;
}

interface PageDocument {
  readonly head: PageElement;
  readonly body: PageElement;
  /** Reads as the page's cookies; writing adds or replaces one. */
  cookie: string;
  createElement(name: "script"): ScriptElement;
  createElement(name: string): PageElement;
  getElementById(id: string): PageElement | null;
  addEventListener(name: string, listener: (event: unknown) => void, isCapturing?: boolean): void;
  dispatchEvent(event: object): boolean;
}

/** The page's own answers to an alert and to an error that nothing caught. */
export interface PageHandlers {
  alert(message?: unknown): void;
  confirm(message: string): boolean;
  onerror(message: unknown, source?: string, line?: number, column?: number, error?: Error): void;
}

export const reloadPage = (): void => (globalThis as unknown as { location: { reload(): void } }).location.reload();

/** The page's document; there is none outside a web view. */
export const pageDocument = (): PageDocument => (globalThis as unknown as { document: PageDocument }).document;

export const pageHandlers = globalThis as unknown as PageHandlers;

/** The page's element, or null; outside a web view there is none. */
export const findElement = (id: string): PageElement | null => pageDocument()?.getElementById(id) ?? null;

interface Margins {
  readonly marginTop: string;
  readonly marginBottom: string;
}

/** The margins of an element as the page's styles give them, such as "12px". */
export const marginsOf = (element: PageElement): Margins =>
  (globalThis as unknown as { getComputedStyle(element: PageElement): Margins }).getComputedStyle(element);

/** Announces something to the scripts of the page. The event carries the given members. */
export function dispatchPageEvent(name: string, members: object): void {
  pageDocument()?.dispatchEvent(Object.assign(new Event(name), members));
}

/** Runs a script's text among the page's globals, and gives its value. The text must come from the host. */
export function runHostScript(text: string): unknown {
  // biome-ignore lint/security/noGlobalEval: the host drives the engine by evaluating scripts in its page.
  const evaluate = eval;
  return evaluate(text);
}

/** The web view's version text, which names the system that it runs on; empty outside a web view. */
export const pageSystem = (): string =>
  (globalThis as { navigator?: { readonly appVersion?: string } }).navigator?.appVersion ?? "";

/** How the web view's browser describes itself; empty outside a web view. */
export const pageBrowser = (): string =>
  (globalThis as { navigator?: { readonly userAgent?: string } }).navigator?.userAgent ?? "";

const pageLocation = () => (globalThis as { location?: { href: string; replace(url: string): void } }).location;

/** Empty outside a web view. */
export const pageAddress = (): string => pageLocation()?.href ?? "";

/** Leaves the page, unless the address is that of a download. */
export function goToAddress(url: string): void {
  const location = pageLocation();
  if (location) location.href = url;
}

/** Leaves the page so that going back doesn't return to it. */
export const replaceAddress = (url: string): void => pageLocation()?.replace(url);

export function openInNewTab(url: string): void {
  (globalThis as { open?(url: string, target: string, features: string): unknown }).open?.(url, "_blank", "noopener");
}
