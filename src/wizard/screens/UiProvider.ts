import type { Engine2UiProvider } from "./Engine2UiProvider.js";

/** Through `UiProvider.singleton.engine2ui` the whole engine opens its screens. */
export class UiProvider {
  /** The shell sets it when the engine loads. */
  static singleton: UiProvider;

  constructor(readonly engine2ui: Engine2UiProvider) {}
}
