/** What every web view gives a script besides the language itself. Pages and elements: see `page.ts`. */
declare const console: { log(...values: unknown[]): void; error(...values: unknown[]): void };
declare function setTimeout(callback: () => void, milliseconds?: number): number;
declare function clearTimeout(timer: number): void;
declare function setInterval(callback: () => void, milliseconds?: number): number;
declare function clearInterval(timer: number): void;
declare const crypto: { getRandomValues(bytes: Uint8Array): Uint8Array };
declare const Event: new (name: string, options?: { bubbles: boolean }) => object;
declare function btoa(bytes: string): string;
declare function atob(base64: string): string;

/** Of ES2023 the oldest web views have only these two: `toSorted` and its kin came later. */
interface LastFinder<T> {
  findLast<Found extends T>(
    predicate: (item: T, index: number, items: readonly T[]) => item is Found,
  ): Found | undefined;
  findLast(predicate: (item: T, index: number, items: readonly T[]) => unknown): T | undefined;
  findLastIndex(predicate: (item: T, index: number, items: readonly T[]) => unknown): number;
}
interface Array<T> extends LastFinder<T> {}
interface ReadonlyArray<T> extends LastFinder<T> {}
