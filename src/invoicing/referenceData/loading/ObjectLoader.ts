import type { ILoadableObjectByUrl, LoadingCallback } from "./ILoadableObjectByUrl.js";
import { requestObject } from "./requestObject.js";
import { SingletonObjectLoader } from "./SingletonObjectLoader.js";

/** Reference data are requested once, and every caller shares the instance until the host re-initialises the engine. */
const loaders = new Map<ILoadableObjectByUrl, unknown>();

function loaderOf<T extends object>(Class: ILoadableObjectByUrl<T>): SingletonObjectLoader<T> {
  if (!loaders.has(Class)) loaders.set(Class, new SingletonObjectLoader(Class));
  return loaders.get(Class) as SingletonObjectLoader<T>;
}

/** Loads in the background. With both a flag and a callback, it is a wait like any other. */
export function startSingletonLoading<T extends object>(
  Class: ILoadableObjectByUrl<T>,
  ...[option, callback]: [showError?: boolean, callback?: LoadingCallback<T>] | [callback: LoadingCallback<T>]
): void {
  if (typeof option === "function") waitOnSingletonLoading(Class, null, option);
  else if (callback) waitOnSingletonLoading(Class, option ?? null, callback);
  else loaderOf(Class).startLoading(option);
}

/** Answers at once where the instance is there. A wait text replaces that of the class, and null waits silently. */
export function waitOnSingletonLoading<T extends object>(
  Class: ILoadableObjectByUrl<T>,
  ...args: [callback: LoadingCallback<T>] | [showErrorOrWaitText: boolean | string | null, callback: LoadingCallback<T>]
): void {
  const [option, callback] = args.length === 1 ? [false, args[0]] : args;
  const waitText = typeof option === "boolean" ? Class.getLoadingWaitMessage() : option;
  loaderOf(Class).waitOnLoading(option === true, waitText, callback);
}

export const isSingletonLoaded = (Class: ILoadableObjectByUrl): boolean => loaderOf(Class).isLoaded();

export const getLoadedSingleton = <T extends object>(Class: ILoadableObjectByUrl<T>): T | null =>
  loaderOf(Class).getLoadedSingleton();

/** A request that is under way still answers those who wait for it, but its instance isn't kept. */
export function removeLoadedSingleton(Class: ILoadableObjectByUrl): void {
  loaders.delete(Class);
}

export function resetSingletons(): void {
  loaders.clear();
}

/** One request of its own: nothing is kept, queued or shown. */
export function load<T extends object>(Class: ILoadableObjectByUrl<T>, callback: LoadingCallback<T>): void {
  requestObject(Class, Class.getLoadingWaitMessage(), (result) => callback(result.isSuccess(), result.Data));
}
