import { vi } from "vitest";
import { globals } from "../../shared.js";
import { buildParamJSon } from "../objects/Json.js";
import { AjaxBase, type ServerRequest } from "./AjaxBase.js";

interface SentRequest {
  /** The request as the transport receives it. */
  request: ServerRequest;
  url: string;
  /** What the server reads. */
  params: Record<string, unknown>;
  reply(data: object | null): void;
  fail(status: number, responseText?: string): void;
}

/** Stands in for the server behind the real request layer: keeps what was sent, until the test replies. */
export class ServerDouble extends AjaxBase {
  readonly sent: SentRequest[] = [];

  static install(): ServerDouble {
    const server = new ServerDouble();
    vi.stubGlobal("KelmTools", { ...globals.KelmTools, Ajax: server });
    return server;
  }

  protected call(...[request, onSuccess, onError]: Parameters<AjaxBase["call"]>): void {
    const client = (status: number, responseText: string | null) => ({
      status,
      responseText,
      getResponseHeader: () => null,
    });
    this.sent.push({
      request,
      url: request.url,
      params: JSON.parse(buildParamJSon(request.params)),
      reply: (data) => onSuccess(data, null, client(200, null)),
      fail: (status, responseText = "") => onError(client(status, responseText)),
    });
  }
}
