import * as Guid from "../identifiers/Guid.js";
import type { Constructor } from "./CtorMapping.js";
import { References } from "./References.js";

interface Received {
  readonly Id?: unknown;
  readonly TimeStampDatas?: unknown;
}

/** A stored record is known by its Id, anything else only by the received object itself. */
const identityOf = (source: Received): unknown =>
  typeof source.Id === "string" && !Guid.isNullOrEmpty(source.Id) ? source.Id : source;

const versionOf = (source: Received): unknown => source.TimeStampDatas || null;

/**
 * What has been built from what was received, so that a record that occurs several times is one instance.
 * Several builds can share a table, such as those of the items of one list.
 */
export class IdentityTable {
  readonly references = new References();
  private readonly built = new Map<unknown, { version: unknown; instance: object }[]>();

  /** The instance of one version in one class, since a support and its formula may share an Id. */
  find<T extends object>(source: object, Class: Constructor<T>): T | null {
    const version = versionOf(source);
    for (const built of this.built.get(identityOf(source)) ?? []) {
      if (built.version === version && built.instance instanceof Class) return built.instance;
    }
    return null;
  }

  add(source: object, instance: object): void {
    const identity = identityOf(source);
    const built = { version: versionOf(source), instance };
    const others = this.built.get(identity);
    if (others) others.push(built);
    else this.built.set(identity, [built]);
  }
}
