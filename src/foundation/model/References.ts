import { RefNotFoundException } from "../exceptions/RefNotFoundException.js";

interface Received {
  readonly $id?: unknown;
  readonly $ref?: unknown;
}

/** Web pages receive an object once, under an "$id"; wherever else it belongs, a "$ref" names it. */
export class References {
  private readonly objects = new Map<unknown, object>();
  private readonly indexed = new Set<object>();
  private readonly sources: object[] = [];

  /** The source is only searched once a reference asks for it: phones receive none. */
  addSource(source: object): void {
    this.sources.push(source);
  }

  /** The object that a reference names; any other object is itself. */
  resolve(received: object): object {
    const { $ref }: Received = received;
    if ($ref === undefined) return received;
    for (const source of this.sources.splice(0)) this.index(source);
    const object = this.objects.get($ref);
    if (!object) throw new RefNotFoundException(String($ref));
    return object;
  }

  private index(value: unknown): void {
    if (typeof value !== "object" || value === null || this.indexed.has(value)) return;
    this.indexed.add(value);
    const { $id }: Received = value;
    if ($id !== undefined) this.objects.set($id, value);
    for (const member of Object.values(value)) this.index(member);
  }
}
