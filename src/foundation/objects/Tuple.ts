/** A pair, which may also be filled after it was built. */
export class Tuple<A = unknown, B = unknown> {
  constructor(
    public Item1?: A,
    public Item2?: B,
  ) {}
}
