import type { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import type { Constructor } from "../../../foundation/model/CtorMapping.js";
import type { ParameterBase } from "../ParameterBase.js";
import { GalssParameter } from "./GalssParameter.js";
import { ScanParameter } from "./ScanParameter.js";

/** Keeps one loaded record of a class. A failed load keeps nothing, so that the next one tries again. */
export class ParameterBuilder<P extends ParameterBase> {
  singleton: P | null = null;
  /** Who waits for the running load. */
  private waiters: ((failure: MessageBoxInfo | null) => void)[] = [];
  private loading: P | null = null;

  constructor(private readonly Class: Constructor<P>) {}

  getParameterType(): Constructor<P> {
    return this.Class;
  }

  isLoaded(): boolean {
    return this.singleton !== null;
  }

  /** A running load still answers those who wait for it, but its record isn't kept. */
  reset(): void {
    this.singleton = null;
    this.loading = null;
  }

  load(callback: (record: P, failure: MessageBoxInfo | null) => void): void {
    const { singleton, loading } = this;
    if (singleton) callback(singleton, null);
    else if (loading) this.waiters.push((failure) => callback(loading, failure));
    else this.start(new this.Class(), callback);
  }

  private start(record: P, callback: (record: P, failure: MessageBoxInfo | null) => void): void {
    const waiters = [(failure: MessageBoxInfo | null) => callback(record, failure)];
    this.waiters = waiters;
    this.loading = record;
    record.init((failure) => {
      if (this.loading === record) {
        this.loading = null;
        this.singleton = failure ? null : record;
      }
      answerAll(waiters, failure);
    });
  }
}

/** One caller's exception doesn't leave the others waiting. */
function answerAll<T>([first, ...others]: readonly ((answer: T) => void)[], answer: T): void {
  try {
    first?.(answer);
  } finally {
    if (others.length) answerAll(others, answer);
  }
}

export class GalssBuilder extends ParameterBuilder<GalssParameter> {
  constructor() {
    super(GalssParameter);
  }
}

export class ScanBuilder extends ParameterBuilder<ScanParameter> {
  constructor() {
    super(ScanParameter);
  }
}
