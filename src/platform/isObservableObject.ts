import { ObservableArray } from "./ObservableArray.js";
import type { ObservableObject } from "./ObservableObject.js";

/** Whether an object or list tells its listeners of its changes. */
export const isObservableObject = (value: unknown): value is ObservableObject | ObservableArray<unknown> =>
  value instanceof ObservableArray || (typeof value === "object" && value !== null && "notifyChange" in value);
