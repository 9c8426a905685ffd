import { runHostScript } from "../../../platform/page.js";
import { engine } from "../../../shared.js";

/** The tools that the host's code may name without a prefix. */
const shortNames = [
  "Enum",
  "Help",
  "Checker",
  "Values",
  "Dates",
  "Functions",
  "Guid",
  "Strings",
  "Forms",
  "MessageBox",
  "Buttons",
  "Browser",
  "Device",
  "GoogleAnalyticsHelper",
  "CookieHelper",
  "Messenger",
  "NameOf",
] as const;

/** Runs code of the host, and of nobody else, that no entry function covers. What it throws goes back to the host. */
export function jsEval(code: string): void {
  const run = runHostScript(`(function (jsEval, ${shortNames.join(", ")}) {\n${code}\n})`);
  if (typeof run === "function") run(jsEval, ...shortNames.map((name) => engine[name]));
}
