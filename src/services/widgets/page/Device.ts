import { hasOrientation, readStorage } from "../../../platform/browserFacts.js";
import { pageBrowser } from "../../../platform/page.js";

const mobileBrowsers = /iphone|ipad|android|blackberry|nokia|opera mini|windows mobile|windows phone|iemobile/i;

/** What the user has chosen counts before what the browser says of itself. */
export function isMobile(): boolean {
  if (hasOrientation()) return true;
  if (readStorage("sessionStorage", "desktop")) return false;
  return Boolean(readStorage("localStorage", "mobile")) || mobileBrowsers.test(pageBrowser());
}
