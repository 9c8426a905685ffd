import { chooseBy } from "./chooseBy.js";
import { getValues } from "./Enum.js";

/**
 * A test for certain members of an enumeration: false for anything else, no value included.
 *
 *     const isPaid = isOneOf(FseDreState.Paid, FseDreState.PaidByUser);
 */
export const isOneOf =
  <V>(...members: readonly V[]) =>
  (value: V | null | undefined): boolean =>
    members.includes(value as V);

/** The same test, but it refuses what isn't in the enumeration, no value included. */
export const isOneOfOrRefuse = <E extends Record<keyof E, string | number>>(
  enumName: string,
  enumType: E,
  ...members: readonly E[keyof E][]
): ((value: E[keyof E] | null | undefined) => boolean) =>
  chooseBy<PropertyKey, boolean>(
    enumName,
    Object.fromEntries(getValues(enumType).map((value) => [value, members.includes(value)])),
  );

/** A test for flags: whether a value has any of these. */
export const hasSomeOf =
  <F>(flags: F) =>
  (value?: F | null): boolean =>
    (Number(value) & Number(flags)) !== 0;
