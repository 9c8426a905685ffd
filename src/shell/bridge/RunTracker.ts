/**
 * Keeps what a run waits for out of the next one. A host leaves a run without a word, even while a reply is due, and
 * all runs share the host's screens: whatever the reply set off would be taken for the next patient's.
 */
export class RunTracker {
  private run = 0;
  private isApart = false;

  leaveRun(): void {
    this.run++;
    // A host may start a run from the callback of a card's reading.
    this.isApart = false;
  }

  /** Gives a function that tells whether the work now under way is still wanted. */
  watch(): () => boolean {
    const { run, isApart } = this;
    return () => isApart || run === this.run;
  }

  /** The callback does nothing once the run that waits for it has been left. */
  bind<Args extends unknown[]>(callback: (...args: Args) => void): (...args: Args) => void {
    const [isWanted, { isApart }] = [this.watch(), this];
    return (...args) => {
      if (isWanted()) this.perform(isApart, () => callback(...args));
    };
  }

  /** For work that belongs to no run. It gets its replies, and those that follow from them, whatever the host starts. */
  apart(work: () => void): void {
    this.perform(true, work);
  }

  private perform(isApart: boolean, work: () => void): void {
    const former = this.isApart;
    this.isApart = isApart;
    try {
      work();
    } finally {
      this.isApart = former;
    }
  }
}
