import { globals } from "../../shared.js";

/** What the host puts into the page to receive the engine's messages. */
export interface NativeHost {
  /** With an identifier, the host answers once through `invokeCallback`. */
  handle(name: string, json: string, callbackId?: string): void;
}

/** What senders use of the page's bridge object; the simulation has its own. */
export interface Bridge {
  /** True for a simulation that answers everything itself. */
  readonly isMock?: boolean;
  init(handler: (message: unknown, respond?: (answer: unknown) => void) => void): void;
  callHandler<R>(name: string, request: unknown, callback?: ((reply: R) => void) | null): void;
}

/** The engine's only channel to the host: named messages with a JSON text, and at most one reply to each. */
export class WebViewBridge implements Bridge {
  private readonly callbacks = new Map<string, (reply: never) => void>();
  private nextRequest = 1;

  /** The host pushes no message through this bridge: it evaluates calls in the page. */
  init(_handler: unknown): void {
    console.log("Android bridge ready!");
  }

  callHandler<R>(name: string, request: unknown, callback?: ((reply: R) => void) | null): void {
    const json = this.stringify(request);
    if (!callback) {
      globals.NativeHost.handle(name, json);
      return;
    }
    const id = `cb_${this.nextRequest++}_${Date.now()}`;
    this.callbacks.set(id, globals.TheRunTracker.bind(callback));
    globals.NativeHost.handle(name, json, id);
  }

  /** Called by the host. The callback is forgotten first: one that throws may already have sent its follow-up. */
  invokeCallback(callbackId: string, data: unknown): void {
    const callback = this.callbacks.get(callbackId);
    this.callbacks.delete(callbackId);
    if (typeof data === "string") {
      globals.tracer.error(`The reply to ${callbackId} is a text: invokeCallback takes the object, not its JSON text`);
    }
    callback?.(data as never);
  }

  stringify(value: unknown): string {
    return toBridgeJson(value);
  }
}

/** The text that the host reads. Unlike a request, it holds a shared object at each of its places. */
export const toBridgeJson = (value: unknown): string => JSON.stringify(value, toWire);

/** Objects under "context" lead back to the screens that hold them, so they stay in the engine. */
function toWire(name: string, value: unknown): unknown {
  if (typeof value !== "object" || value === null) return value;
  if (name === "context") return undefined;
  return "jsonReplacer" in value && typeof value.jsonReplacer === "function" ? value.jsonReplacer() : value;
}
