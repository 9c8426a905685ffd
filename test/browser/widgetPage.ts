import { afterEach, beforeEach, expect } from "vitest";
import type { HtmlElement } from "../../src/platform/elements.js";
import { hostMessages, reply } from "./HostDouble.js";
import type { SourceFiles } from "./SourceFiles.js";
import { type HostPage, startEngine, useHostPage } from "./useHostPage.js";

declare const daxoModules: SourceFiles;
declare const document: { body: HtmlElement };

/** What the scripts of a widget test find in the page, as `tools`. */
export interface PageTools {
  engine: typeof import("../../src/engine.js");
  /** Fills the page. */
  show(markup: string): HtmlElement;
  find(selector: string): HtmlElement;
  /** What a test notes on the way. */
  seen: unknown[];
}

/** A host page whose engine is loaded. A test fails on any error that the page doesn't catch. */
export function useWidgetPage(): HostPage {
  const host = useHostPage();
  beforeEach(async () => {
    await startEngine(host.page);
    await host.page.evaluate(() => {
      const { engine } = daxoModules.importFile("shared");
      const tools = {
        engine,
        show: (innerHTML: string) => Object.assign(document.body, { innerHTML }),
        find: (selector: string) => document.body.querySelector(selector),
        seen: [],
      };
      Object.assign(globalThis, { tools });
    });
  });
  afterEach(() => expect(host.errors).toEqual([]));
  return host;
}

/** Answers the newest message box with its first button, and gives its title and message. */
export async function closeBox({ page }: HostPage): Promise<string> {
  const box = (await hostMessages(page)).findLast(({ name }) => name === "AlertOpen");
  const { title, message } = JSON.parse(box?.json ?? "{}");
  await reply(page, box?.callbackId ?? "", { selectedIndex: 0 });
  return `${title}: ${message.replace(/^<p>|<\/p>$/g, "")}`;
}
