/** One group of `groupBy`. */
export class GroupByItem<K = unknown, T = unknown> {
  constructor(
    public key: K,
    public items: T[] = [],
  ) {}
}
