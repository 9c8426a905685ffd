/*
 * Checks, with stubbed browser globals, that a Macintosh app version sends the page to the
 * download address with system number 2.
 */
import { expect, test, vi } from "vitest";
import { downloadKelmServer } from "./installer.js";

test("the page asks for the installer of its own system", () => {
  const location = { href: "" };
  vi.stubGlobal("location", location);
  vi.stubGlobal("navigator", { appVersion: "5.0 (Macintosh)" });
  downloadKelmServer();
  expect(location.href).toBe("https://olva.example/v1//Installer/DownloadKelmServer?_os=2");
});
