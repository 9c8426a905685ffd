import { InvalidOperationException } from "../exceptions/InvalidOperationException.js";
import type { Predicate } from "./Selector.js";

/**
 * A predicate, or nothing, which means every item. An undefined predicate doesn't compile, because it would
 * silently find another item.
 */
type Filter<T> = [] | [predicate: Predicate<T>];

const everyItem = () => true;

/** The first item that matches; without one it fails. */
export function first<T>(items: readonly T[], ...[predicate = everyItem]: Filter<T>): T {
  return itemAt(items, items.findIndex(predicate), "first");
}

/** The first item that matches, or else the default: `firstOrDefault(patients, null, (patient) => isNew(patient))`. */
export function firstOrDefault<T, D>(
  items: readonly T[],
  defaultValue: D,
  ...[predicate = everyItem]: Filter<T>
): T | D {
  const i = items.findIndex(predicate);
  return i < 0 ? defaultValue : (items[i] as T);
}

export function last<T>(items: readonly T[], ...[predicate = everyItem]: Filter<T>): T {
  return itemAt(items, items.findLastIndex(predicate), "last");
}

export function lastOrDefault<T, D>(
  items: readonly T[],
  defaultValue: D,
  ...[predicate = everyItem]: Filter<T>
): T | D {
  const i = items.findLastIndex(predicate);
  return i < 0 ? defaultValue : (items[i] as T);
}

/** The only item that matches; it fails when there is none, or more than one. */
export function single<T>(items: readonly T[], ...filter: Filter<T>): T {
  const found = candidates(items, filter);
  if (found.length === 1) return found[0] as T;
  if (!items.length) throw emptyFailure("single");
  throw new InvalidOperationException(
    found.length
      ? `La méthode Single ne peut retourner que 1 élément alors que ${describe(filter)} en contient au moins ${found.length}.`
      : `La méthode Single doit retourner 1 élément alors que ${describe(filter)} en contient 0.`,
  );
}

/** The only item that matches, or else the default; more than one is a failure. */
export function singleOrDefault<T, D>(items: readonly T[], defaultValue: D, ...filter: Filter<T>): T | D {
  const found = candidates(items, filter);
  if (found.length > 1) {
    throw new InvalidOperationException(
      `La méthode SingleOrDefault ne peut retourner que 1 élément alors que ${describe(filter)} en contient ${found.length}.`,
    );
  }
  return found.length ? (found[0] as T) : defaultValue;
}

/** The matching items. The search ends at the second one, which is already too many. */
function candidates<T>(items: readonly T[], [predicate]: Filter<T>): readonly T[] {
  if (!predicate) return items;
  const found: T[] = [];
  items.some((item, i) => predicate(item, i, items) && found.push(item) === 2);
  return found;
}

function itemAt<T>(items: readonly T[], index: number, method: string): T {
  if (!items.length) throw emptyFailure(method);
  if (index >= 0) return items[index] as T;
  throw new InvalidOperationException(
    `La méthode ${method} doit retourner 1 élément alors que la séquence filtrée par la fonction n'en contient aucun.`,
  );
}

const emptyFailure = (method: string) =>
  new InvalidOperationException(`Aucun élément à retourner par la méthode ${method} : la séquence est vide.`);

const describe = (filter: Filter<never>) => (filter.length ? "la séquence filtrée par la fonction" : "la séquence");
