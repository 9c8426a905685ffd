import { browserPath } from "../../tools/browser.js";

/** The test files run side by side: the browser must be unpacked before the first of them starts it. */
export async function setup(): Promise<void> {
  await browserPath();
}
