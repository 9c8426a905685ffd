/*
 * Drives a browser page through the EnginePage interface. Opening it installs the watcher, which
 * counts pending timers and scripts; each run then waits for that count to reach zero and takes
 * the messages sent so far.
 */
import type { HostMessage } from "../browser/HostDouble.js";
import type { HostPage } from "../browser/useHostPage.js";
import type { EnginePage } from "./EnginePage.js";

/** The engine rests when no script is loading and no timer of its own is due. */
const watchEngine = `{
  const start = setTimeout;
  const due = new Set();
  setTimeout = (action, delay) => {
    const timer = start(() => (due.delete(timer), action()), delay);
    due.add(timer);
    return timer;
  };
  const append = document.head.appendChild.bind(document.head);
  document.head.appendChild = (script) => {
    due.add(script);
    for (const end of ["load", "error"]) script.addEventListener(end, () => due.delete(script));
    return append(script);
  };
  globalThis.takeMessages = async () => {
    do await new Promise((done) => start(done));
    while (due.size);
    return hostMessages.splice(0);
  };
}`;

export async function openBrowserPage({ page, errors }: HostPage): Promise<EnginePage> {
  // Only timers and scripts that start after this are counted, so it must come before the first
  // run.
  await page.evaluate(watchEngine);
  return {
    errors,
    // The last expression is a promise, which Playwright awaits before it hands over the messages.
    run: (script) => page.evaluate<HostMessage[]>(`${script}; takeMessages()`),
    // Without the null, an undefined value would give no JSON text at all.
    read: (expression) => page.evaluate<string>(`JSON.stringify((${expression}) ?? null)`),
  };
}
