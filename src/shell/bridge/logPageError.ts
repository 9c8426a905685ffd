import type { PageHandlers } from "../../platform/page.js";
import { stackFrames } from "../../platform/stackFrames.js";
import { globals } from "../../shared.js";

/** Logs an error that nothing caught. The page reports it in its own way besides. */
export const logPageError: PageHandlers["onerror"] = (message, _source, _line, _column, error) => {
  if (!globals.WebViewBridge) return;
  globals.tracer.error(`Erreur :\n${message}`);
  // A script may throw anything, such as a text.
  const stack = error?.stack || error?.message || String(message);
  globals.tracer.error(`Backtrace:\n\n${stackFrames(stack).join("\n\n")}`);
};
