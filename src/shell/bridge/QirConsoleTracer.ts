import { logHtml } from "./HostLog.js";

/** A log that can also be read in the page. A page that wants it sets `tracer = new QirConsoleTracer()`. */
export class QirConsoleTracer {
  log(text: string): void {
    console.log(text);
    logHtml(text);
  }

  error(text: string): void {
    console.error(text);
  }
}
