import { accessSync, constants } from "node:fs";
import { delimiter, join } from "node:path";
import packaged from "@sparticuz/chromium";
import { type Browser, chromium } from "playwright-core";

const names = ["chromium", "chromium-browser", "google-chrome"];

function installedBrowser(): string | null {
  const candidates = (process.env.PATH ?? "")
    .split(delimiter)
    .flatMap((folder) => names.map((name) => join(folder, name)));
  return candidates.find(isExecutable) ?? null;
}

function isExecutable(path: string): boolean {
  try {
    accessSync(path, constants.X_OK);
    return true;
  } catch {
    return false;
  }
}

/** The machine's own Chromium, or else the one that the npm package brings, which unpacks itself at first use. */
export const browserPath = async (): Promise<string> => installedBrowser() ?? (await packaged.executablePath());

export const launchBrowser = async (): Promise<Browser> => chromium.launch({ executablePath: await browserPath() });
