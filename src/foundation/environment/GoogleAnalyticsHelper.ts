import { globals } from "../../shared.js";
import { TsRuntimeModeHelper } from "./TsRuntimeMode.js";

/** Counts the use of the web pages. The phone apps count nothing. */
export function sendEvent(category: string, action: string): void {
  if (TsRuntimeModeHelper.isRuntimeNativeEmbedded(globals.KelmConfig.tsRuntimeMode)) return;
  globals.TheAnalytics?.sendEvent(category, action);
}
