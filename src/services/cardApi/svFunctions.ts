import { globals } from "../../shared.js";
import type { FsvServer } from "../../shell/config/FsvServer.js";
import type { SvCall } from "./CoreManager.js";

type Timed<Key> = Key extends `${infer Name}Timeout` ? Name : never;

/** Each function has a time-out of its name in the configuration, but for one whose key is spelt otherwise. */
export type SvFunction = Exclude<Timed<keyof FsvServer>, "SSV_DechargerFSEPdT"> | "SSV_DechargerFacturesPdT";

export function toSvCall(action: SvFunction, data: SvCall["data"]): SvCall {
  const key = action === "SSV_DechargerFacturesPdT" ? "SSV_DechargerFSEPdT" : action;
  const library = action.startsWith("STS_") ? "STS" : "SSV";
  return { library, action, data, timeout: globals.KelmConfig.fsvServer[`${key}Timeout`] };
}
