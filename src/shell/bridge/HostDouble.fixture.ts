import { vi } from "vitest";
import { last } from "../../foundation/lists/elements.js";
import { WebViewBridge } from "./WebViewBridge.js";

interface SentMessage {
  name: string;
  /** What the host reads. */
  request: unknown;
  reply(data: unknown): void;
}

export interface Alert {
  title: string;
  message: string;
  buttonsText: string[];
}

/** Stands in for the host behind the real bridge: keeps what was sent, until the test replies. */
export class HostDouble {
  readonly sent: SentMessage[] = [];

  static install(): HostDouble {
    const host = new HostDouble();
    const bridge = new WebViewBridge();
    const handle = (name: string, json: string, id = "") =>
      host.sent.push({ name, request: JSON.parse(json), reply: (data) => bridge.invokeCallback(id, data) });
    vi.stubGlobal("WebViewBridge", bridge);
    vi.stubGlobal("NativeHost", { handle });
    return host;
  }

  sentTo(handler: string): SentMessage[] {
    return this.sent.filter(({ name }) => name === handler);
  }

  /** The alerts that the host was asked to show, the oldest first. */
  alerts(): Alert[] {
    return this.sentTo("AlertOpen").map(({ request }) => request as Alert);
  }

  /** Presses a button of the newest alert. */
  press(button: string): void {
    const { request, reply } = last(this.sentTo("AlertOpen"));
    const { buttonsText } = request as Alert;
    if (!buttonsText.includes(button)) throw new Error(`The alert has no button "${button}", but ${buttonsText}`);
    reply({ selectedIndex: buttonsText.indexOf(button) });
  }
}
