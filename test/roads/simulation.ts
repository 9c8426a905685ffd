/*
 * Starts the simulation in a NodePage of its own, with its clock set to a fixed day, and hands out
 * its reference tables and functions for the tests' server. Modules are fetched through that
 * page's own loader, and `toPlain` turns its objects into plain JSON data. Calls that answer later
 * pass through `settled`, which reports the page's errors. The page is built once, at the first
 * call of `loadSimulation`.
 */
import type { Globals } from "../../src/shared.js";
import type { Json } from "./json.js";
import { NodePage } from "./NodePage.js";

/**
 * Maps each module path to the type of its exports, so that `file` returns a typed module for a
 * path. These are types alone and load nothing into the test's own realm.
 */
interface Files {
  shared: typeof import("../../src/shared.js");
  "simulation/bridge/toServerJson": typeof import("../../src/simulation/bridge/toServerJson.js");
  "simulation/practice/NavigationObjects": typeof import("../../src/simulation/practice/NavigationObjects.js");
  "simulation/referenceData/amcFormulas": typeof import("../../src/simulation/referenceData/amcFormulas.js");
  "simulation/referenceData/invoiceMockOptionsBig": typeof import("../../src/simulation/referenceData/invoiceMockOptionsBig.js");
  "simulation/referenceData/ngapMockOptionsBig": typeof import("../../src/simulation/referenceData/ngapMockOptionsBig.js");
}

export type Simulation = Awaited<ReturnType<typeof build>>;

/** The day on which the roads are played. */
export const today = "2021-04-15";

/**
 * Holds the promise and not its result, so callers that come while the page is still being built
 * share that one build.
 */
let loading: Promise<Simulation> | undefined;

/** The simulation's builders, in a page of their own: the server shares no object with the engine under test. */
export const loadSimulation = (): Promise<Simulation> => (loading ??= build());

async function build() {
  const page = new NodePage("ON");
  await page.run(
    `DaxoEngineInit("TarvoOlvaMobile", () => MobileUiProvider.singleton.ui2engine.initParams({ dateNow: "${today}" }))`,
  );
  const file = <Path extends keyof Files>(path: Path) =>
    (page.globals as Globals).daxoModules.importFile(path) as Files[Path];
  const { engine, globals } = file("shared");
  const { toServerJson } = file("simulation/bridge/toServerJson");
  const references = file("simulation/referenceData/invoiceMockOptionsBig");
  const formulas = file("simulation/referenceData/amcFormulas");
  // The trip through JSON text drops the page's prototypes and leaves data that belongs to the
  // caller.
  const toPlain = (value: unknown): Json => JSON.parse(toServerJson(value));
  const editingTables = references.getTreatmentEditingContextServerData_IF();

  /** The simulation may answer on a timer. */
  async function settled<T>(answer: Promise<T>): Promise<T> {
    await page.run("");
    // The errors are checked before the answer is awaited, because a call that failed may leave
    // its promise pending for good. `splice(0)` also empties the list, so the next call does not
    // report the same error again.
    if (page.errors.length) throw new Error(page.errors.splice(0).join("\n"));
    return answer;
  }

  // `ngaps` is converted to plain data here, while the nurses and the other tables are handed out
  // as the page's own objects.
  return {
    toPlain,
    ngaps: toPlain(file("simulation/referenceData/ngapMockOptionsBig").getNgaps()) as Json[],
    nurses: editingTables.hpExecutes,
    normedTables: references.getAmcNormedTablesManagerServerData_IF(),
    billingTables: {
      ...editingTables,
      pmsses: formulas.getPmssReadDatas(),
      amcFormulas: formulas.getAmcFormulasReadDatas(),
    },

    // The bridge replies through a callback, which is wrapped in a promise that yields only the
    // `data` text of the reply.
    answer: (url: string, params: unknown): Promise<string> =>
      settled(
        new Promise((done) =>
          globals.WebViewBridge.callHandler<Json>("PerformPost", { url, params }, ({ data }) => done(data)),
        ),
      ),

    /** Gives a record and its children the identifiers that they lack. */
    identify(data: Json, name: "Patient" | "Prescription"): Json {
      // The identifiers are set on an engine record built from the plain data, in place, so it is
      // the record that is converted back and returned.
      const record = engine.Prototype.buildWithProperties<object>(data, engine[name]);
      file("simulation/practice/NavigationObjects").initNavigationObjectId(record);
      return toPlain(record);
    },

    // Takes plain prescriptions and rebuilds each as an engine object for the builder. The context
    // comes back as the builder made it, without `toPlain`.
    invoice: (prescriptions: Json[]) =>
      settled(
        new engine.InvoiceContextBuilder().buildContext(
          prescriptions.map((prescription) => engine.Prototype.buildWithProperties(prescription, engine.Prescription)),
        ),
      ),
  };
}
