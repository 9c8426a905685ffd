/*
 * Recognises the browser from its user agent text and finds its PDF viewer. `getBrowserInfo`
 * extracts a raw name and version, and `getBrowserType` maps that name to the enumeration. The
 * displayed name and the search for a PDF plug-in both build on the type, so a change to the
 * patterns reaches them too.
 */
import { applicationName, type BrowserPlugin, browserPlugins, createControl } from "../../platform/browserFacts.js";
import { pageBrowser, pageSystem } from "../../platform/page.js";
import { BrowserType, BrowserTypeHelper } from "./BrowserType.js";

export { createControl as getActiveXObject } from "../../platform/browserFacts.js";

/** Most browsers also name those that they are compatible with, so the first name and its companions count. */
export function getBrowserInfo(): { name: string; version: string } {
  const browser = pageBrowser();
  const [, name, version] = /(opera|chrome|safari|firefox|msie|trident(?=\/))\/?\s*(\d+)/i.exec(browser) ?? [];
  // Trident's own number isn't the browser's version: "Trident/7.0; rv:11.0" gives 11, and without
  // "rv" the version stays empty.
  if (name?.toLowerCase() === "trident") return { name: "IE", version: /\brv[ :]+(\d+)/.exec(browser)?.[1] ?? "" };
  const [, companion, ownVersion = ""] = (name === "Chrome" && /\b(OPR|Edge)\/(\d+)/.exec(browser)) || [];
  if (companion) return { name: companion === "OPR" ? "Opera" : companion, version: ownVersion };
  // Safari puts its version behind "Version/", so "Version/17.5 Safari/605.1.15" gives 17 and not
  // 605.
  return { name: name ?? applicationName(), version: /version\/(\d+)/i.exec(browser)?.[1] ?? version ?? pageSystem() };
}

export function getBrowserType(): BrowserType {
  const { Chrome, Edge, Firefox, IE, Opera, Other, Safari } = BrowserType;
  const types: Readonly<Record<string, BrowserType>> = {
    chrome: Chrome,
    edge: Edge,
    firefox: Firefox,
    ie: IE,
    msie: IE,
    opera: Opera,
    safari: Safari,
  };
  // The raw name can also be an application name that the table lacks, which becomes `Other`.
  return types[getBrowserInfo().name.toLowerCase()] ?? Other;
}

/** The browser's name, as it completes sentences. */
export const getBrowserName = (): string => BrowserTypeHelper.toName(getBrowserType());

export const getBrowserVersion = (): string => getBrowserInfo().version;

export const getNavigatorPlugin = (name: string): BrowserPlugin | null =>
  browserPlugins().find((plugin) => plugin.name === name) ?? null;

export function getPdfPlugin(): object | null {
  if (getBrowserType() === BrowserType.IE) return createControl("AcroPDF.PDF") ?? createControl("PDF.PdfCtrl");
  // The names stand in order of preference, whatever the order in which the browser lists its
  // plug-ins.
  return ["Adobe Acrobat", "Chrome PDF Viewer", "WebKit built-in PDF"].map(getNavigatorPlugin).find(Boolean) ?? null;
}

export const hasPdfPluginEnabled = (): boolean => getPdfPlugin() !== null;
