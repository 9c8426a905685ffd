import { guarded, type Work } from "../../foundation/exceptions/guarded.js";

interface Holder {
  readonly allowsCancel: boolean;
  fail(): void;
}

/** The operations that keep a wizard on its step. There are two when a cancel overtakes another. */
export class MoveLock {
  private readonly holders = new Set<Holder>();

  isFree(): boolean {
    return this.holders.size === 0;
  }

  allowsCancel(): boolean {
    return [...this.holders].every(({ allowsCancel }) => allowsCancel);
  }

  /** Runs an operation as `guarded` does, and holds the lock until just before its callback, however it ends. */
  hold<Results extends unknown[]>(
    { allowsCancel }: Pick<Holder, "allowsCancel">,
    callback: (...results: Results) => void,
    failure: Results,
    work: Work<Results>,
  ): void {
    const holder: Holder = { allowsCancel, fail: () => release(...failure) };
    const release = (...results: Results) => {
      if (this.holders.delete(holder)) callback(...results);
    };
    this.holders.add(holder);
    guarded(release, failure, (done, resume) => {
      holder.fail = () => done(...failure);
      work(done, resume);
    });
  }

  failAll(): void {
    for (const holder of [...this.holders]) holder.fail();
  }
}
