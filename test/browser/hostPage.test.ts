import type { Server } from "node:http";
import type { Browser, Page } from "playwright-core";
import { afterAll, beforeAll, beforeEach, expect, test } from "vitest";
import { engineModules, simulationModules } from "../../src/modules.js";
import { launchBrowser } from "../../tools/browser.js";
import { addressOf, serve } from "../../tools/serve.js";
import { hostMessages, installHostDouble, reply } from "./HostDouble.js";

let browser: Browser;
let server: Server;
let page: Page;
let requested: string[];
let errors: string[];

beforeAll(async () => {
  server = await serve("dist");
  browser = await launchBrowser();
});

afterAll(async () => {
  await browser?.close();
  server?.close();
});

beforeEach(async () => {
  page = await browser.newPage();
  await installHostDouble(page);
  errors = [];
  page.on("pageerror", (error) => errors.push(error.message));
  await page.goto(`${addressOf(server)}bridge/mob.index.html`);
  requested = [];
  page.on("request", (request) => requested.push(request.url()));
  return () => page.close();
});

const startEngine = (serviceName: string) =>
  page.evaluate((name) => new Promise<void>((done) => DaxoEngineInit(name, done)), serviceName);

declare function DaxoEngineInit(serviceName: string, callback: () => void): void;
declare function setMockingMobileLevelToMock(): void;
declare const WebViewBridge: { callHandler(name: string, request: unknown, callback: (reply: unknown) => void): void };

test("the engine's scripts load one after another, in order, none from the cache", async () => {
  await startEngine("QuinelOlvaMobile");

  expect(errors).toEqual([]);
  expect(requested).toHaveLength(109);
  const [paths, stamps] = [requested.map((url) => url.split("?_=")[0]), requested.map((url) => url.split("?_=")[1])];
  const expected = engineModules("QuinelOlvaMobile")?.map(
    ({ script }) => `${addressOf(server)}Scripts/kelm/${script}.js`,
  );
  expect(paths).toEqual(expected);
  expect(new Set(stamps).size).toBe(109);
  expect(stamps.every((stamp) => /^[0-9A-F]{8}(-[0-9A-F]{4}){3}-[0-9A-F]{12}$/.test(stamp ?? ""))).toBe(true);
});

test("the mocking level adds the simulation, and the engine can be loaded again", async () => {
  await startEngine("TarvoOlvaMobile");
  requested = [];
  await page.evaluate(() => setMockingMobileLevelToMock());
  await startEngine("TarvoOlvaMobile");

  expect(errors).toEqual([]);
  expect(requested).toHaveLength(109 + simulationModules.length);
  expect(requested.at(-1)).toContain("kelm.mock.bridge.js");
});

test("a request reaches the host as JSON text, and its reply reaches the sender once", async () => {
  await startEngine("TarvoOlvaMobile");
  await page.evaluate(() => {
    const replies: unknown[] = [];
    Object.assign(globalThis, { replies });
    WebViewBridge.callHandler("PerformPost", { url: "Invoice/SaveInvoices", params: { _invoices: [] } }, (data) =>
      replies.push(data),
    );
  });

  const message = (await hostMessages(page)).at(-1);
  expect(message).toMatchObject({
    name: "PerformPost",
    json: '{"url":"Invoice/SaveInvoices","params":{"_invoices":[]}}',
  });
  await reply(page, message?.callbackId ?? "", { status: "OK", data: "[]" });
  await reply(page, message?.callbackId ?? "", { status: "OK", data: "[]" });
  expect(await page.evaluate(() => (globalThis as unknown as { replies: unknown[] }).replies)).toEqual([
    { status: "OK", data: "[]" },
  ]);
});
