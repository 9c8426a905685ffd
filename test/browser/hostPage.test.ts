/*
 * Checks how the host page loads the engine's scripts and how messages cross the bridge between
 * page and host. The loading tests record the page's requests and compare their number, order and
 * stamps with the module lists. The others load the engine first, then call the bridge's globals
 * inside the page and read what reached the host double or came back. A recorder or a listener has
 * to be in place before the load that it observes.
 */
import { expect, test } from "vitest";
import { engineModules, simulationModules } from "../../src/modules.js";
import { hostMessages, reply } from "./HostDouble.js";
import type { SourceFiles } from "./SourceFiles.js";
import { startEngine, useHostPage } from "./useHostPage.js";

const host = useHostPage();

/** The addresses that the page asks for from now on. */
function recordRequests(): string[] {
  // The array goes on filling after it is returned, so a test reads it once its load is done.
  const urls: string[] = [];
  host.page.on("request", (request) => urls.push(request.url()));
  return urls;
}

/**
 * These names exist in the page only. A function given to evaluate runs there, so the declarations
 * serve the type checker and the test's own variables are out of its reach.
 */
declare function setMockingMobileLevelToMock(): void;
declare function DaxoEngineInit(serviceName: string, callback: () => void): void;
declare const daxoModules: SourceFiles;
declare const WebViewBridge: { callHandler(name: string, request: unknown, callback: (reply: unknown) => void): void };
declare function connectWebViewBridge(callback: (bridge: object) => void): void;
declare function bridgeInitCallback(message: unknown, respond?: (answer: unknown) => void): void;

test("the engine's scripts load one after another, in order, none from the cache", async () => {
  const requested = recordRequests();
  await startEngine(host.page, "QuinelOlvaMobile");

  expect(host.errors).toEqual([]);
  expect(requested).toHaveLength(109);
  // Splits an address such as "….js?_=1A2B…" into the script's path, compared in order with the
  // module list, and its stamp.
  const [paths, stamps] = [requested.map((url) => url.split("?_=")[0]), requested.map((url) => url.split("?_=")[1])];
  const expected = engineModules("QuinelOlvaMobile")?.map(({ script }) => `${host.address}Scripts/kelm/${script}.js`);
  expect(paths).toEqual(expected);
  // As many different stamps as requests: no two scripts share one, so an address from an earlier
  // load can't be met in the cache.
  expect(new Set(stamps).size).toBe(109);
  expect(stamps.every((stamp) => /^[0-9A-F]{8}(-[0-9A-F]{4}){3}-[0-9A-F]{12}$/.test(stamp ?? ""))).toBe(true);
});

test("the mocking level adds the simulation, and the engine can be loaded again", async () => {
  const { page } = host;
  await startEngine(page);
  const requested = recordRequests();
  // Set after the first load, so the simulation's scripts can only come from the second one.
  await page.evaluate(() => setMockingMobileLevelToMock());
  await startEngine(page);

  expect(host.errors).toEqual([]);
  expect(requested).toHaveLength(109 + simulationModules.length);
  // The simulation comes after the engine's own scripts, with the bridge at the very end.
  expect(requested.at(-1)).toContain("kelm.mock.bridge.js");
});

test("calls made during a load wait for it: the same app shares it, and another app loads after it", async () => {
  const requested = recordRequests();
  const names = await host.page.evaluate(() => {
    const { globals } = daxoModules.importFile("shared");
    // All three calls are made before any load can finish. Each callback reads the software name
    // at the moment it is told that the engine is ready, so the second call would see "Quinel
    // Olva" if the third load didn't wait.
    const loads = ["TarvoOlvaMobile", "TarvoOlvaMobile", "QuinelOlvaMobile"].map(
      (name) => new Promise((done) => DaxoEngineInit(name, () => done(globals.KelmConfig.softwareName))),
    );
    return Promise.all(loads);
  });
  expect(names).toEqual(["Tarvo Olva", "Tarvo Olva", "Quinel Olva"]);
  // Three calls but two loads: the repeated name fetched nothing of its own.
  expect(requested).toHaveLength(2 * 109);
});

test("an install that throws is logged, its caller isn't told that the engine is ready, and a new load works", async () => {
  const { page } = host;
  // Takes the place of one engine script. It defines a module whose install throws a plain string,
  // so the logged line ends with that string and not with an Error's text.
  const body = 'daxoModules.define("x/install", (module) => { module.exports.install = () => { throw "broken"; }; });';
  let isBroken = true;
  // The route stays: the next script, if on its way while an interception ends, never arrives.
  await page.route("**/kelm.dates.js*", (route) =>
    isBroken ? route.fulfill({ contentType: "text/javascript", body }) : route.continue(),
  );
  // The wait begins before the load, otherwise the line could be logged before anyone listens.
  const logged = page.waitForEvent("console", (line) => line.text() === "The engine can't start: broken");
  await page.evaluate(() => DaxoEngineInit("TarvoOlvaMobile", () => Object.assign(globalThis, { isReady: true })));
  await logged;
  // From here on the same route lets the real script through, which is what the second load needs.
  isBroken = false;
  await startEngine(page);
  // Still false after the good load: the callback of the failed one was dropped, not kept for
  // later.
  expect(await page.evaluate(() => "isReady" in globalThis)).toBe(false);
});

test("a request reaches the host as JSON text, and its reply reaches the sender once", async () => {
  const { page } = host;
  await startEngine(page);
  await page.evaluate(() => {
    const replies: unknown[] = [];
    // Put on the global object because a later evaluation, which shares no variables with this
    // one, has to read it.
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
  // The same answer with the same callback id once more. The list below holds one entry, so the
  // sender's callback was given up after its first use.
  await reply(page, message?.callbackId ?? "", { status: "OK", data: "[]" });
  expect(await page.evaluate(() => (globalThis as unknown as { replies: unknown[] }).replies)).toEqual([
    { status: "OK", data: "[]" },
  ]);
});

test("a page's own script connects to the bridge, pushes a message and shows the engine's log", async () => {
  const { page } = host;
  await startEngine(page);
  const answers = await page.evaluate(() => {
    const seen: unknown[] = [];
    connectWebViewBridge((bridge) => seen.push(bridge === WebViewBridge));
    // The message is run as a script and the value of its last expression is the answer, here 6 *
    // 7 = 42. The tracer it creates is a global, which the next message uses.
    bridgeInitCallback("tracer = new QirConsoleTracer(); 6 * 7", (answer) => seen.push(answer));
    bridgeInitCallback("tracer.log('<b>prêt</b>')");
    return seen;
  });
  // The tags come back as text: had the log inserted the line as markup, textContent would give
  // "prêt" alone.
  expect([answers, await page.textContent("#log .logLine")]).toEqual([[true, 42], "<b>prêt</b>"]);
});

test("a field that is only declared isn't there before it is set, just as in the unit tests", async () => {
  await startEngine(host.page);
  const names = await host.page.evaluate(() => {
    const { PopupSavePageContext } = daxoModules.importFile("services/popups/PopupSavePageContext");
    // Object.keys lists a declared field as soon as the class creates it, even with the value
    // undefined, so "title" would show up if the scripts were built that way.
    return Object.keys(new PopupSavePageContext());
  });
  expect(names).toContain("model");
  expect(names).not.toContain("title");
});
