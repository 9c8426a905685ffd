/*
 * Runs the scenario player in a child process and checks its exit status and output. The first
 * test holds the printout against the sample in the README. The table writes faulty scenarios to a
 * temporary folder and expects status 1 with a telling message; three of them are the example week
 * with one text altered.
 */
import { execFile } from "node:child_process";
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, onTestFinished, test } from "vitest";

/** Not synchronous: vitest fails a run whose worker hasn't read its messages for a minute, even over several tests. */
const play = (...script: string[]) =>
  new Promise<{ status: number | null; stdout: string; stderr: string }>((resolve) => {
    const args = ["--import", "tsx", "tools/play.ts", ...script];
    // A failing child resolves too, because its status and stderr are what the tests compare.
    const child = execFile(process.execPath, args, (_error, stdout, stderr) =>
      resolve({ status: child.exitCode, stdout, stderr }),
    );
  });

test("the example prints the steps and the amounts that the README shows", async () => {
  const shown = readFileSync("README.md", "utf8").split("```text\n")[1]?.split("```")[0] ?? "";
  // The sample leaves out its middle at the dots, so only its beginning and its end are compared.
  const [start, end] = shown.split("...\n");
  const { status, stdout, stderr } = await play();
  expect(status, stderr).toBe(0);
  expect(stdout.slice(0, start?.length)).toBe(start);
  expect(stdout.slice(-(end?.length ?? 0))).toBe(end);
});

const week = readFileSync("examples/ordinaryWeek.js", "utf8");

// A text that the week no longer held would leave the script unaltered, without the fault that the
// case is about.
test.each([
  ["saves nothing", "globalThis.playScenario = async () => [];", "No invoice was saved."],
  ["names an unknown act", week.replace('"IM"', '"XYZ"'), "pour XYZ"],
  ["leaves a screen unanswered", week.replace(/.*selectAmcFormula.*/, ""), "JumpToUiStep and input «SelectAmcFormula»"],
  [
    "leaves an alert unanswered",
    week.replace("SecureType.Paper", "SecureType.SV_Visite"),
    "«Appel du service ADR obligatoire\nUn appel du service ADR est obligatoire car",
  ],
])("a scenario that %s ends with an error", async (_, script, reason) => {
  const folder = mkdtempSync(join(tmpdir(), "scenario-"));
  // Registered before the write, so the folder goes even when a later step fails.
  onTestFinished(() => rmSync(folder, { recursive: true }));
  writeFileSync(join(folder, "scenario.js"), script);
  expect(await play(join(folder, "scenario.js"))).toMatchObject({ status: 1, stderr: expect.stringContaining(reason) });
});
