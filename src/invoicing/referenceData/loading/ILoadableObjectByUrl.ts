import type { Constructor } from "../../../foundation/model/CtorMapping.js";

/** A class of which the server produces the instance. It is asked when the request leaves. */
export interface ILoadableObjectByUrl<T extends object = object> extends Constructor<T> {
  getLoadingUrl(): string;
  getLoadingUrlParams?(): object;
  /** Null loads silently. */
  getLoadingWaitMessage(): string | null;
}

export type LoadingCallback<T> = (success: boolean, loaded: T | null) => void;
