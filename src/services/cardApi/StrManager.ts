import { globals } from "../../shared.js";
import { CoreManager, type SvCall, type SvEnvelope } from "./CoreManager.js";

/** Names the version of the SESAM-Vitale components (STR) that a call is made for. */
export class StrManager extends CoreManager {
  override _onBuildPostData(call: SvCall): SvEnvelope & { str: string } {
    return { ...super._onBuildPostData(call), str: globals.KelmConfig.STR };
  }
}
