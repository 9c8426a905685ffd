import { setPropertyValue } from "../../foundation/model/Observable.js";

/** An option that a scenario leaves out is entered as absent, over the model's default. */
type Entries<T> = { [Name in keyof T]?: T[Name] | null };

/** Fills fields in their order, as a form does: the model reacts to each before the next is set. */
export function enter<T extends object>(target: T, entries: Entries<NoInfer<T>>): void {
  for (const [name, value] of Object.entries(entries)) setPropertyValue(target as Record<string, unknown>, name, value);
}

/** Nobody hears of these. */
export const enterSilently = <T extends object>(target: T, entries: Entries<NoInfer<T>>): T =>
  Object.assign(target, entries);
