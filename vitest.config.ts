import { defineConfig } from "vitest/config";

// All users are in France. Dates leave as UTC and are read as local time, so a run in UTC hides faults of a whole day.
const unit = (name: string, TZ: string, include: string[]) => ({
  test: {
    name,
    include,
    env: { TZ },
    setupFiles: ["test/setup.ts"],
    // The engine's own files are left to test/loadSources.ts.
    server: { deps: { external: [/\/src\/(?!.*(\b(test|tools)\/|\.(test|fixture)\.ts$))/] } },
  },
});

const dateTests = ["src/foundation/dates/**/*.test.ts"];

export default defineConfig({
  test: {
    silent: "passed-only",
    // One load of the engine a worker; setup.ts builds its shared singletons anew for each file.
    isolate: false,
    poolOptions: { forks: { isolate: false } },
    projects: [
      unit("unit", "Europe/Paris", ["src/**/*.test.ts", "tools/**/*.test.ts"]),
      unit("guadeloupe", "America/Guadeloupe", dateTests),
      unit("reunion", "Indian/Reunion", dateTests),
      {
        test: {
          name: "browser",
          include: ["test/browser/**/*.test.ts", "test/roads/**/*.test.ts"],
          env: { TZ: "Europe/Paris" },
          globalSetup: ["test/browser/unpackBrowser.ts"],
          testTimeout: 60_000,
          hookTimeout: 60_000,
          // A click may first load the whole engine.
          expect: { poll: { timeout: 30_000 } },
        },
      },
    ],
  },
});
