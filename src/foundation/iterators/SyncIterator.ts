/** A cursor over a list. When a callback throws, the cursor stays on its item, and `iterate` can be called again. */
export class SyncIterator<T> {
  private index = 0;

  constructor(readonly items: T[]) {}

  reset(): void {
    this.index = 0;
  }

  increaseIndex(): void {
    this.index++;
  }

  getCurrentItem(): T | undefined {
    return this.items[this.index];
  }

  /** Also visits the items that are added meanwhile. */
  iterate(callback: (item: T) => void): void {
    for (; this.index < this.items.length; this.index++) callback(this.items[this.index] as T);
  }
}
