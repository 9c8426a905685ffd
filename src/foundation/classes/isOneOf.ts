/**
 * A test for certain members of an enumeration: false for anything else, no value included.
 *
 *     const isPaid = isOneOf(FseDreState.Paid, FseDreState.PaidByUser);
 */
export const isOneOf =
  <V>(...members: readonly V[]) =>
  (value: V | null | undefined): boolean =>
    members.includes(value as V);
