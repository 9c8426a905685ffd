import type { ItemStatus } from "../../codes/runtime/ItemStatus.js";
import { ResultBase } from "./ResultBase.js";

/** Brings the data that were asked for. */
export class ItemResult<T = unknown> extends ResultBase {
  Data: T | null = null;
  ItemStatus: ItemStatus | null = null;
}
