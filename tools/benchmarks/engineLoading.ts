/*
 * Measures in a real browser how long the engine takes to load from its separate scripts. The
 * yardstick loads as many empty scripts and then one script with the whole code, so the ratio
 * leaves out what the number of files and the code itself cost anyway. It reads the built scripts
 * in dist/, which must exist beforehand.
 */
import { cpSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { Page } from "playwright-core";
import { engineModules } from "../../src/modules.js";
import { launchBrowser } from "../browser.js";
import { addressOf, serve } from "../serve.js";
import { type Benchmark, ratioOf } from "./Benchmark.js";

/**
 * Both functions exist only in the page, where the callbacks of `page.evaluate` run; Node sees
 * just their types.
 */
declare function DaxoEngineInit(serviceName: string, callback: () => void): void;
declare function loadScript(url: string, callback: () => void): void;

const serviceName = "TarvoOlvaMobile";
const emptyScript = "Scripts/kelm.empty.js";
const oneScript = "Scripts/kelm.all.js";

export const engineLoading: Benchmark = {
  name: "loading the engine in the browser, against as many empty scripts and one with all the code",
  limit: 1.3,
  async measure() {
    const modules = engineModules(serviceName) ?? [];
    const code = modules.map(({ script }) => readFileSync(`dist/Scripts/kelm/${script}.js`, "utf8")).join(";\n");
    // The yardsticks join a copy, since dist/ is what ships.
    const folder = mkdtempSync(join(tmpdir(), "daxo-bench-"));
    cpSync("dist", folder, { recursive: true });
    writeFileSync(join(folder, oneScript), `${code};daxoModules.start();`);
    writeFileSync(join(folder, emptyScript), "");
    const server = await serve(folder);
    const browser = await launchBrowser();
    try {
      const page = await browser.newPage();
      await page.goto(`${addressOf(server)}bridge/mob.index.html`);
      // The `await` matters: without it, `finally` would close the browser and the server while
      // the runs are still going on.
      return await ratioOf(
        () => loadEngine(page),
        () => loadScripts(page, [...modules.map(() => emptyScript), oneScript]),
      );
    } finally {
      await browser.close();
      server.close();
      rmSync(folder, { recursive: true });
    }
  },
};

const loadEngine = (page: Page) =>
  page.evaluate((name) => new Promise<void>((done) => DaxoEngineInit(name, done)), serviceName);

const loadScripts = (page: Page, urls: string[]) =>
  page.evaluate(async (urls) => {
    // Loads one script after another, and the random query keeps the browser from answering out of
    // its cache.
    for (const url of urls) await new Promise<void>((done) => loadScript(`${url}?_=${Math.random()}`, done));
  }, urls);
