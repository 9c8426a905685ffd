import { pageBrowser } from "../../platform/page.js";
import { BrowserType, BrowserTypeHelper } from "./BrowserType.js";

/** The browser's name, as it completes sentences. */
export function getBrowserName(): string {
  return BrowserTypeHelper.toName(getBrowserType());
}

/** Most browsers also name those that they are compatible with, so the first name and its companions count. */
function getBrowserType(): BrowserType {
  const { Chrome, Edge, Firefox, IE, Opera, Other, Safari } = BrowserType;
  const browser = pageBrowser();
  const [, name = ""] = /(opera|chrome|safari|firefox|msie|trident)\/?\s*\d/i.exec(browser) ?? [];
  if (name === "Chrome" && /\bOPR\/\d/.test(browser)) return Opera;
  if (name === "Chrome" && /\bEdge\/\d/.test(browser)) return Edge;
  const types: Readonly<Record<string, BrowserType>> = {
    chrome: Chrome,
    firefox: Firefox,
    msie: IE,
    trident: IE,
    opera: Opera,
    safari: Safari,
  };
  return types[name.toLowerCase()] ?? Other;
}
