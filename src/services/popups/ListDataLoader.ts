/** Gives the items of a list page by page. */
export interface ListDataLoader {
  /** The callback receives at most `count` items, or null when they can't be loaded; the user then knows why. */
  load(start: number, count: number, callback: (items: readonly object[] | null) => void): void;
}
