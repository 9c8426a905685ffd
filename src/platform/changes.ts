/** Tells which member was written, by its name or by the path that was used. A list's change names no member. */
export interface Change {
  readonly field: string;
}

export type ChangeListener = (change: Change) => void;

/** Kept apart from the objects, so that nothing copies, compares or sends them. */
const listeners = new WeakMap<object, ChangeListener[]>();

/** Gives the function that takes the listener away again. */
export function addChangeListener(target: object, listener: ChangeListener): () => void {
  listeners.set(target, [...(listeners.get(target) ?? []), listener]);
  return () => listeners.set(target, listeners.get(target)?.filter((other) => other !== listener) ?? []);
}

/** Calls the listeners at once: a write inside a listener is told before the writer goes on. */
export function notifyChange(target: object, field = ""): void {
  for (const listener of listeners.get(target) ?? []) listener({ field });
}
