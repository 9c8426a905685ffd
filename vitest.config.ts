import { defineConfig } from "vitest/config";

export default defineConfig({
  test: {
    silent: "passed-only",
    // One load of the engine a worker; setup.ts builds its shared singletons anew for each file.
    isolate: false,
    projects: [
      {
        test: {
          name: "unit",
          include: ["src/**/*.test.ts", "tools/**/*.test.ts"],
          setupFiles: ["test/setup.ts"],
        },
      },
      {
        test: {
          name: "browser",
          include: ["test/browser/**/*.test.ts"],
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
