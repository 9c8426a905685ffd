/** Answers for an item, like the callbacks of the platform's list methods. */
export type Selector<T, R> = (item: T, index: number, items: readonly T[]) => R;

/** Any truthy answer counts as yes. */
export type Predicate<T> = Selector<T, unknown>;
