/*
 * Replaces the Ajax layer and the globals around it, so that requests end up in a list instead of
 * on a network. A test calls install first, lets the code under test send, then answers an entry
 * of that list through its reply function.
 */
import { vi } from "vitest";
import { AjaxBase, type ServerRequest, type TransportClient } from "../../foundation/ajax/AjaxBase.js";
import { buildParamJSon } from "../../foundation/objects/Json.js";
import { globals } from "../../shared.js";

const client: TransportClient = { status: 200, responseText: null, getResponseHeader: () => null };

/** Stands in for the server behind the real request layer: keeps what was sent, until the test replies. */
export class ServerDouble extends AjaxBase {
  readonly sent: { url: string; params: Record<string, unknown>; reply(data: object): void }[] = [];

  static install(): ServerDouble {
    const server = new ServerDouble();
    vi.stubGlobal("KelmTools", { ...globals.KelmTools, Ajax: server });
    vi.stubGlobal("ThePopupManager", { isReconnectionNeeded: () => false });
    vi.stubGlobal("tracer", { log: vi.fn(), error: vi.fn() });
    return server;
  }

  protected call({ url, params }: ServerRequest, onSuccess: Parameters<AjaxBase["call"]>[1]): void {
    const reply = (data: object) => onSuccess(data, null, client);
    // The trip through JSON takes a snapshot: a record that changes after the call leaves the
    // stored params as they were sent.
    this.sent.push({ url, params: JSON.parse(buildParamJSon(params)), reply });
  }
}
