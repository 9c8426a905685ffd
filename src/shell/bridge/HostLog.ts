import { findElement, pageDocument } from "../../platform/page.js";
import { globals } from "../../shared.js";

/** Log lines for the host, and the log area of a test page. */

const sendTo = (handler: string) => (message: string, data?: unknown) =>
  globals.WebViewBridge.callHandler(handler, data ? `${message}: ${JSON.stringify(data)}` : message);

export const logBridge = sendTo("LoggerJsBridge");
export const logErrorQir = sendTo("LoggerJsError");
export const logMessageQir = sendTo("LoggerJs");

/** The message is shown as text: it may quote a server or a patient's record, whose markup must not run. */
export function logHtml(message: string): void {
  const log = findElement("log");
  if (!log) return;
  const line = pageDocument().createElement("div");
  line.className = "logLine";
  line.textContent = message;
  log.appendChild(line);
}
