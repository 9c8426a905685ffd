export interface Benchmark {
  readonly name: string;
  /** The highest ratio of the operation's time to that of its yardstick. */
  readonly limit: number;
  measure(): Promise<number>;
}

type Operation = () => unknown;

/** The fastest run of each in milliseconds. They are taken in turn, so that a busy machine slows both down. */
export async function fastestTimes(operation: Operation, yardstick: Operation, runs = 15): Promise<[number, number]> {
  const best: [number, number] = [Number.POSITIVE_INFINITY, Number.POSITIVE_INFINITY];
  for (let run = 0; run < runs; run++) {
    for (const [i, measured] of [operation, yardstick].entries()) {
      const start = performance.now();
      await measured();
      best[i] = Math.min(best[i] as number, performance.now() - start);
    }
  }
  return best;
}

export async function ratioOf(operation: Operation, yardstick: Operation, runs?: number): Promise<number> {
  const [time, yardstickTime] = await fastestTimes(operation, yardstick, runs);
  return time / yardstickTime;
}
