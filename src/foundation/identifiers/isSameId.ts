import * as Guid from "./Guid.js";

type Id = string | null | undefined;

/** Two records that have no identifier aren't the same for that. */
export const isSameId = (first: Id, second: Id): boolean => !Guid.isNullOrEmpty(first) && first === second;
