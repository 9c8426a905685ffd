/*
 * Feeds user agent texts through a stubbed `navigator` and checks the name, version and PDF
 * plug-in derived from them. The first table goes on through `BrowserType` to the displayed name;
 * the second stops at the raw name and version.
 */
import { expect, test, vi } from "vitest";
import { getBrowserInfo, getBrowserName, getPdfPlugin } from "./Browser.js";

const chrome = "Mozilla/5.0 (Windows NT 10.0) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/126.0.0.0 Safari/537.36";

test.each([
  [chrome, "Google Chrome"],
  [`${chrome} Edge/18.17763`, "Edge"],
  [`${chrome} OPR/111.0.0.0`, "Opera"],
  ["Mozilla/5.0 (X11; Linux x86_64; rv:127.0) Gecko/20100101 Firefox/127.0", "Firefox"],
  ["Mozilla/5.0 (Macintosh) AppleWebKit/605.1.15 (KHTML, like Gecko) Version/17.5 Safari/605.1.15", "Safari"],
  ["Mozilla/5.0 (Windows NT 10.0; Trident/7.0; rv:11.0) like Gecko", "Internet Explorer"],
  ["", "votre navigateur internet"],
])("%s is %s", (userAgent, name) => {
  vi.stubGlobal("navigator", { userAgent });
  expect(getBrowserName()).toBe(name);
});

// A "Version/" number wins over the one behind the name, so "Version/14.0 Safari/605" gives 14.
// "Edg" isn't among the companions, which leaves Chrome with its own 126. Without a known name,
// `appName` and `appVersion` answer.
test.each([
  ["Mozilla/5.0 (Trident/7.0; rv:11.0)", "IE", "11"],
  ["Mozilla/5.0 (compatible; MSIE 10.0; Trident/6.0)", "MSIE", "10"],
  ["AppleWebKit/605 Version/14.0 Safari/605", "Safari", "14"],
  [`${chrome} OPR/76.0`, "Opera", "76"],
  [`${chrome} Edg/90.0`, "Chrome", "126"],
  ["Android Version/4.0 Chrome/90.0", "Chrome", "4"],
  ["Lynx", "Visionneuse", "5.0"],
])("%s describes %s %s", (userAgent, name, version) => {
  vi.stubGlobal("navigator", { userAgent, appName: "Visionneuse", appVersion: "5.0" });
  expect(getBrowserInfo()).toEqual({ name, version });
});

test("the PDF plug-in is the first of the known ones, or the first control that can be created", () => {
  const plugins = [{ name: "Other" }, { name: "WebKit built-in PDF" }, { name: "Chrome PDF Viewer" }];
  vi.stubGlobal("navigator", { userAgent: chrome, plugins });
  // The order of the known names decides, not that of `plugins`, where the WebKit entry stands
  // before this one.
  expect(getPdfPlugin()).toBe(plugins[2]);

  class Control {
    constructor(readonly name: string) {
      // A control that can't be created has to count as absent, so that the second name is tried.
      if (name === "AcroPDF.PDF") throw new Error("absent");
    }
  }
  vi.stubGlobal("navigator", { userAgent: "MSIE 10.0", plugins });
  vi.stubGlobal("ActiveXObject", Control);
  expect(getPdfPlugin()).toEqual({ name: "PDF.PdfCtrl" });
});
