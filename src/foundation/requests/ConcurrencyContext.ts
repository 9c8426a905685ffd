import type { EntityState } from "./EntityState.js";

/** The server's description of a record that someone else changed meanwhile. */
export class ConcurrencyContext {
  /** The record's class. */
  EntityName: string | null = null;
  EntityState: EntityState | null = null;
  /** The server's copy of what was to be saved: a record or a list of them. */
  ServerItem: unknown = null;
  /** Tells this object apart from a saved record. */
  ConcurrencyStamp: unknown = null;
}
