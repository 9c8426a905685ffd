import { readFileSync, writeFileSync } from "node:fs";
import type { Page } from "playwright-core";
import { engineModules } from "../../src/modules.js";
import { launchBrowser } from "../browser.js";
import { addressOf, serve } from "../serve.js";
import { type Benchmark, ratioOf } from "./Benchmark.js";

declare function DaxoEngineInit(serviceName: string, callback: () => void): void;
declare function loadScript(url: string, callback: () => void): void;

const serviceName = "TarvoOlvaMobile";
const oneScript = "Scripts/kelm.all.js";

export const engineLoading: Benchmark = {
  name: "loading the engine in the browser, against one script with the same code",
  limit: 25,
  async measure() {
    const modules = engineModules(serviceName) ?? [];
    const code = modules.map(({ script }) => readFileSync(`dist/Scripts/kelm/${script}.js`, "utf8")).join(";\n");
    writeFileSync(`dist/${oneScript}`, code);
    const server = await serve("dist");
    const browser = await launchBrowser();
    try {
      const page = await browser.newPage();
      await page.goto(`${addressOf(server)}bridge/mob.index.html`);
      return await ratioOf(
        () => loadEngine(page),
        () => loadOneScript(page),
      );
    } finally {
      await browser.close();
      server.close();
    }
  },
};

const loadEngine = (page: Page) =>
  page.evaluate((name) => new Promise<void>((done) => DaxoEngineInit(name, done)), serviceName);

const loadOneScript = (page: Page) =>
  page.evaluate((url) => new Promise<void>((done) => loadScript(`${url}?_=${Math.random()}`, done)), oneScript);
