import type { Server } from "node:http";
import type { Browser, Page } from "playwright-core";
import { afterAll, beforeAll, beforeEach } from "vitest";
import { launchBrowser } from "../../tools/browser.js";
import { addressOf, serve } from "../../tools/serve.js";
import { installHostDouble } from "./HostDouble.js";

export interface HostPage {
  address: string;
  page: Page;
  /** The errors that nothing in the page caught, with the scripts that they come from. */
  errors: string[];
}

/** Opens the package's test page with a host double for each test of the file. The engine isn't loaded yet. */
export function useHostPage(): HostPage {
  const host = {} as HostPage;
  let browser: Browser;
  let server: Server;

  beforeAll(async () => {
    server = await serve("dist");
    browser = await launchBrowser();
  });

  afterAll(async () => {
    await browser?.close();
    server?.close();
  });

  beforeEach(async () => {
    const page = await browser.newPage({ timezoneId: "Europe/Paris" });
    const errors: string[] = [];
    Object.assign(host, { address: addressOf(server), page, errors });
    await installHostDouble(page);
    page.on("pageerror", (error) => errors.push(error.stack ?? error.message));
    await page.goto(`${host.address}bridge/mob.index.html`);
    return () => page.close();
  });
  return host;
}

declare function DaxoEngineInit(serviceName: string, callback: () => void): void;

export const startEngine = (page: Page, serviceName = "TarvoOlvaMobile"): Promise<void> =>
  page.evaluate((name) => new Promise<void>((done) => DaxoEngineInit(name, done)), serviceName);
