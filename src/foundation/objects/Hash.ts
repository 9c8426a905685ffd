/*
 * Keeps its pairs in a Map under a key that `identityOf` derives, next to the key as the caller
 * gave it. `add` needs a key that is absent, `set` and `get` one that is present; the other
 * methods take both. A null key is refused by whichever method receives it.
 */
import { ArgumentNullException } from "../exceptions/ArgumentNullException.js";
import { InvalidOperationException } from "../exceptions/InvalidOperationException.js";

/** A dictionary in the order of insertion. Objects are keys by identity, dates by their instant. */
export class Hash<K = unknown, V = unknown> {
  private readonly pairs = new Map<unknown, [key: K, value: V]>();

  get length(): number {
    return this.pairs.size;
  }

  getKeys(): K[] {
    // The keys come from the pairs because the Map's own key for a date is a text.
    return Array.from(this.pairs.values(), ([key]) => key);
  }

  getValues(): V[] {
    return Array.from(this.pairs.values(), ([, value]) => value);
  }

  containsKey(key: K): boolean {
    return this.pairs.has(identityOf(key));
  }

  add(key: K, value: V): void {
    if (this.containsKey(key)) throw failure("La clé existe déjà dans le dictionnaire", key);
    this.pairs.set(identityOf(key), [key, value]);
  }

  set(key: K, value: V): void {
    const pair = this.pairs.get(identityOf(key));
    if (!pair) throw failure("La clé n'existe pas dans le dictionnaire", key);
    // Changing the pair in place keeps its position and the first key instance.
    pair[1] = value;
  }

  setOrAdd(key: K, value: V): void {
    if (this.containsKey(key)) this.set(key, value);
    else this.add(key, value);
  }

  get(key: K): V {
    const pair = this.pairs.get(identityOf(key));
    if (!pair) throw failure("La clé n'a pas été trouvée", key);
    return pair[1];
  }

  getOrDefault<D>(key: K, defaultValue: D): V | D {
    const pair = this.pairs.get(identityOf(key));
    // Tests the pair, not the value, so a stored null is returned as it is.
    return pair ? pair[1] : defaultValue;
  }

  /** Null for a missing key, and for a key whose value is null. */
  getOrNull(key: K): V | null {
    return this.getOrDefault(key, null);
  }

  remove(key: K): void {
    this.pairs.delete(identityOf(key));
  }
}

function identityOf(key: unknown): unknown {
  if (key == null) throw new ArgumentNullException("key");
  // new Date(0) becomes "date 0", which two instances of the same instant share.
  return key instanceof Date ? `date ${key.getTime()}` : key;
}

const failure = (text: string, key: unknown) => new InvalidOperationException(`${text} (clé : ${key})`);
