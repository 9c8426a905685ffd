import { addChangeListener, type ChangeListener, notifyChange } from "./changes.js";

/**
 * A list that tells its listeners of every call that changes its content, once a call. Assigning a position
 * or the length stays silent. What it filters, maps or cuts out is a plain list.
 */
export class ObservableArray<T> extends Array<T> {
  static override get [Symbol.species]() {
    return Array;
  }

  constructor(items: Iterable<T> = []) {
    super();
    for (const item of items) super.push(item);
  }

  bind(_event: "change", listener: ChangeListener): void {
    addChangeListener(this, listener);
  }

  override push(...items: T[]): number {
    return tell(this, super.push(...items));
  }

  override unshift(...items: T[]): number {
    return tell(this, super.unshift(...items));
  }

  override pop(): T | undefined {
    return tell(this, super.pop());
  }

  override shift(): T | undefined {
    return tell(this, super.shift());
  }

  override splice(...change: [start: number, deleteCount?: number, ...items: T[]]): T[] {
    return tell(this, super.splice(...(change as [number, number, ...T[]])));
  }

  override sort(compare?: (a: T, b: T) => number): this {
    return tell(this, super.sort(compare));
  }

  override reverse(): T[] {
    return tell(this, super.reverse());
  }

  override fill(value: T, start?: number, end?: number): this {
    return tell(this, super.fill(value, start, end));
  }

  override copyWithin(target: number, start: number, end?: number): this {
    return tell(this, super.copyWithin(target, start, end));
  }
}

function tell<R>(list: object, result: R): R {
  notifyChange(list);
  return result;
}
