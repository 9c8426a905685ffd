import type { Page } from "playwright-core";

/** What the engine sent to the host: a handler's name, the request as JSON text, and where to reply. */
export interface HostMessage {
  name: string;
  json: string;
  callbackId?: string;
}

/** Stands in for the native host: keeps what the engine sends, and replies when the test says so. */
export async function installHostDouble(page: Page): Promise<void> {
  await page.addInitScript(() => {
    const messages: unknown[] = [];
    const handle = (name: string, json: string, callbackId?: string) => messages.push({ name, json, callbackId });
    Object.assign(globalThis, { NativeHost: { handle }, hostMessages: messages });
  });
}

export const hostMessages = (page: Page): Promise<HostMessage[]> =>
  page.evaluate(() => (globalThis as unknown as { hostMessages: HostMessage[] }).hostMessages);

export const reply = (page: Page, callbackId: string, data: unknown): Promise<void> =>
  page.evaluate(
    ([id, value]) =>
      (
        globalThis as unknown as { WebViewBridge: { invokeCallback(id: string, data: unknown): void } }
      ).WebViewBridge.invokeCallback(id, value),
    [callbackId, data] as const,
  );
