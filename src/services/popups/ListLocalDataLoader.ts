import type { ListDataLoader } from "./ListDataLoader.js";

export class ListLocalDataLoader implements ListDataLoader {
  /** `allItems` also holds those that a filter has left out of the list. */
  constructor(
    readonly items: readonly object[],
    readonly allItems: readonly object[] | null = null,
  ) {}

  load(start: number, count: number, callback: (items: readonly object[]) => void): void {
    callback(this.items.slice(start, start + count));
  }
}
