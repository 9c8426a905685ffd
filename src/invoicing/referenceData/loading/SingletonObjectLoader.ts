import { logError } from "../../../foundation/exceptions/logError.js";
import type { ItemResult } from "../../../foundation/requests/ItemResult.js";
import { globals } from "../../../shared.js";
import type { ILoadableObjectByUrl, LoadingCallback } from "./ILoadableObjectByUrl.js";
import { requestObject } from "./requestObject.js";

/** What the callers of one request ask for together. */
interface PendingRequest<T> {
  readonly callbacks: LoadingCallback<T>[];
  /** One for each caller who is to be told of a failure: whether that caller still waits. */
  readonly listeners: (() => boolean)[];
  ownsWaitPopup: boolean;
}

/** Keeps the one instance of a class, and queues those who ask for it while its request runs. */
export class SingletonObjectLoader<T extends object> {
  private singleton: T | null = null;
  private pending: PendingRequest<T> | null = null;

  constructor(private readonly Class: ILoadableObjectByUrl<T>) {}

  isLoaded(): boolean {
    return this.singleton !== null;
  }

  getLoadedSingleton(): T | null {
    return this.singleton;
  }

  startLoading(showError = false): void {
    this.waitOnLoading(showError, null, () => {});
  }

  /** A user who was asked to wait is always told of a failure. */
  waitOnLoading(showError: boolean, waitText: string | null, callback: LoadingCallback<T>): void {
    if (this.singleton) {
      callback(true, this.singleton);
      return;
    }
    const request = this.pending ?? { callbacks: [], listeners: [], ownsWaitPopup: false };
    request.callbacks.push(globals.TheRunTracker.bind(callback));
    if (showError || waitText !== null) request.listeners.push(globals.TheRunTracker.watch());
    if (waitText !== null && !globals.TheWaitPopupManager.isOpen()) {
      request.ownsWaitPopup = true;
      globals.TheWaitPopupManager.openPopup();
    }
    if (!this.pending) this.send(request, waitText);
  }

  private send(request: PendingRequest<T>, waitText: string | null): void {
    this.pending = request;
    try {
      // The next run may queue behind this one's request.
      globals.TheRunTracker.apart(() => requestObject(this.Class, waitText, (result) => this.receive(request, result)));
    } catch (error) {
      // Later callers must not queue behind a request that never left.
      this.end(request);
      throw error;
    }
  }

  private receive(request: PendingRequest<T>, result: ItemResult<T>): void {
    this.end(request);
    this.singleton = result.Data;
    const answer = () => answerAll(request.callbacks, result.Data);
    if (!result.Data && request.listeners.some((waits) => waits())) result.showError(answer);
    else answer();
  }

  /** Whoever asks from now on, even while the error is on show, belongs to the next request. */
  private end(request: PendingRequest<T>): void {
    if (this.pending !== request) return;
    this.pending = null;
    if (request.ownsWaitPopup && globals.TheWaitPopupManager.isOpen()) globals.TheWaitPopupManager.closePopup();
  }
}

/** The callers are unrelated flows: one that throws must not leave the others waiting. */
function answerAll<T>(callbacks: readonly LoadingCallback<T>[], loaded: T | null): void {
  const errors: unknown[] = [];
  for (const callback of callbacks) {
    try {
      callback(loaded !== null, loaded);
    } catch (error) {
      errors.push(error);
    }
  }
  for (const error of errors.slice(1)) logError(error);
  if (errors.length) throw errors[0];
}
