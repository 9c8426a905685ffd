import { addChangeListener } from "../../platform/changes.js";

/** The records and lists that a page's bindings read, each with the paths that lead to it from the page's model. */
export class RecordPaths extends Map<object, Set<string>> {
  /** Passes over a value that is neither. */
  note(record: unknown, path: string): void {
    if (typeof record !== "object" || record === null) return;
    this.set(record, (this.get(record) ?? new Set()).add(path));
  }
}

/** Hears every change of such records, and tells the paths to the changed member. */
export class BoundRecords {
  private paths = new RecordPaths();
  private readonly stops = new Map<object, () => void>();

  constructor(private readonly onChange: (changed: readonly string[]) => void) {}

  /** Those that are heard already keep their turn among the listeners of a change. */
  follow(paths: RecordPaths): void {
    this.paths = paths;
    for (const [record, stop] of this.stops) {
      if (paths.has(record)) continue;
      stop();
      this.stops.delete(record);
    }
    for (const record of paths.keys()) {
      if (!this.stops.has(record))
        this.stops.set(
          record,
          addChangeListener(record, ({ field }) => this.tell(record, field)),
        );
    }
  }

  /** A change that is being told still reaches the listeners that were taken away since. */
  private tell(record: object, field: string): void {
    const paths = this.paths.get(record);
    if (paths) this.onChange([...paths].map((path) => `${path}.${field}`));
  }
}
