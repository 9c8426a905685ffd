import { expect, test, vi } from "vitest";
import { getBrowserName } from "./Browser.js";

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
