export interface Benchmark {
  readonly name: string;
  /** The highest ratio of the operation's time to that of its yardstick. */
  readonly limit: number;
  measure(): Promise<number>;
}

/** The ratio of the fastest runs, taken in turn so that a busy machine slows both down. */
export async function ratioOf(operation: () => unknown, yardstick: () => unknown, runs = 15): Promise<number> {
  const best = [Number.POSITIVE_INFINITY, Number.POSITIVE_INFINITY];
  for (let run = 0; run < runs; run++) {
    for (const [i, measured] of [operation, yardstick].entries()) {
      const start = performance.now();
      await measured();
      best[i] = Math.min(best[i] as number, performance.now() - start);
    }
  }
  return (best[0] as number) / (best[1] as number);
}
